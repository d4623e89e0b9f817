/*
 * Lists the differences between the run's setup and that of the run before. The provider supplies
 * both to SetupChangesList, which therefore has to stay inside it. The list is drawn in the folded
 * block too, where it shows its first changes without a link to the rest.
 */
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import { type BlockOf, isOpenAtFirst } from '../blocks/run-sheet-style.ts';
import { RunSetupProvider } from './RunSetupProvider.tsx';
import { SetupChangesList } from './SetupChangesList.tsx';

/** What has changed on the car since the run before. */
export function SetupChangesBlockView({ block }: { block: BlockOf<'SetupChangesBlock'> }) {
  // A run without a setup gets no provider, and its message appears only in the open block.
  const hasSetup = useRunSheetContext(({ runSheet }) => !!runSheet?.setupID);
  return (
    <RunSheetBlockContainer title="Setup Changes" defaultOpenState={isOpenAtFirst(block)}>
      {(isOpen) =>
        hasSetup ? (
          <RunSetupProvider>
            <SetupChangesList isOpen={isOpen} showMoreLink={false} />
          </RunSetupProvider>
        ) : (
          isOpen && <p className="px-2 pb-2 text-xs text-muted">No setup assigned to this runsheet.</p>
        )
      }
    </RunSheetBlockContainer>
  );
}
