import type { ReactNode } from 'react';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { Info } from '../../ui/icons.ts';
import type { TreeInfo } from './classifySimResults.ts';

/** As wide as one icon button */
export const TreeRowSpacer = () => <span aria-hidden className="w-6 shrink-0" />;

/** Results begin under the name of their run. Where results take the colours of runs, those have one icon more. */
export const simResultRowIndent = 4;

export const SpacedTreeRow = ({ spacers = 1, children }: { spacers?: number; children: ReactNode }) => (
  <div className="flex min-h-6 min-w-0 items-center">
    {Array.from({ length: spacers }, (_, index) => (
      <TreeRowSpacer key={index} />
    ))}
    {children}
  </div>
);

/** Why something isn't in the tree */
export const TreeInfoEntry = ({ label, tooltip }: TreeInfo) => (
  <SpacedTreeRow>
    <CustomTooltipWrapper content={tooltip} className="flex min-w-0 items-center gap-1 text-muted">
      <Info size={14} aria-hidden className="mx-1 shrink-0 text-accent" />
      <span className="truncate">{label}</span>
    </CustomTooltipWrapper>
  </SpacedTreeRow>
);
