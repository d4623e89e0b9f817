import { useState } from 'react';
import type { PartForPartEditPageVars } from '../../api/generated/types.ts';
import { ButtonDisclose } from '../frame/ButtonDisclose.tsx';
import { Panel } from '../frame/Panel.tsx';
import type { PartMileageFormat } from '../tracking/TrackingHistoryPanel.tsx';
import { PartUsageTree } from './PartUsageTree.tsx';

export interface PartUsageProps extends PartMileageFormat {
  part: PartForPartEditPageVars;
}

/** Where a part has run and how far. Nothing of it is read before somebody wants to know. */
export function PartUsageHistoryPanel(usage: PartUsageProps) {
  const [open, setOpen] = useState(false);
  return (
    <Panel
      title="Part Usage History"
      header={<ButtonDisclose open={open} setOpen={setOpen} sectionTitle="Part Usage History" />}
    >
      {open && <PartUsageTree {...usage} />}
    </Panel>
  );
}
