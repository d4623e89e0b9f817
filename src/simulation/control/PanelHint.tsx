/*
 * Shows an info icon whose tooltip and accessible label share one text, so both always say the
 * same.
 */
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { Info } from '../../ui/icons.ts';

const text = 'Right click a run to access control panel';

export const PanelHint = () => (
  <CustomTooltipWrapper content={text} className="grid size-6 place-items-center">
    <Info size={14} className="text-muted" aria-label={text} />
  </CustomTooltipWrapper>
);
