import type { ReactNode } from 'react';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { lazily } from '../../ui/lazily.tsx';
import { useVisibleOnce } from '../../ui/useVisibleOnce.ts';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import { type BlockOf, isOpenAtFirst } from '../blocks/run-sheet-style.ts';
import { CopyPreviousSetupButton } from './CopyPreviousSetupButton.tsx';
import { RunSetupProvider } from './RunSetupProvider.tsx';
import { SetupChangesList } from './SetupChangesList.tsx';
import { UncountedDistance, useUncountedDistance } from './UncountedDistance.tsx';

/** px around the visible area */
const NEAR = 250;

/** Most run sheets are read without their setup, whose fields are as much code as all other blocks. */
const RunSetup = lazily(() => import('./RunSetup.tsx'), 'RunSetup', null);

/** The setup of the run: its sheet, and all that is done with it. Folded, it says what is different. */
export function SetupSheetBlockView({ block }: { block: BlockOf<'SetupSheetBlock'> }) {
  const hasSetup = useRunSheetContext(({ runSheet }) => !!runSheet?.setupID);
  const isUncounted = !!useUncountedDistance();
  const folded = hasSetup ? <SetupChangesList /> : isUncounted && <FoldedWarning />;
  return (
    <RunSheetBlockContainer title="Setup Sheet" defaultOpenState={isOpenAtFirst(block)} testId="setup-sheet-block">
      {(isOpen) => (isOpen || folded) && <Content isOpen={isOpen}>{isOpen ? <RunSetup /> : folded}</Content>}
    </RunSheetBlockContainer>
  );
}

const FoldedWarning = () => (
  <div className="flex flex-wrap items-center gap-1">
    <UncountedDistance />
    <CopyPreviousSetupButton />
  </div>
);

/** It is read and drawn when it comes near: a card is often higher than the window. */
function Content({ isOpen, children }: { isOpen: boolean; children: ReactNode }) {
  const [isNear, ref] = useVisibleOnce(NEAR, NEAR);
  return (
    <div ref={ref} className={isOpen && !isNear ? 'min-h-40' : undefined}>
      {isNear && <RunSetupProvider>{children}</RunSetupProvider>}
    </div>
  );
}
