/*
 * Lists the runs that are loaded on the overview for this layout and, on a click, builds the
 * channel tree from the chosen one. The tree goes to the caller through setTreeData; the caller
 * also owns whether the dialog is open, so nothing is kept here. A build that succeeds closes the
 * dialog, and one that fails leaves it open with a message, so that another run can be tried.
 */
import { useShallow } from 'zustand/react/shallow';
import { reasonOf } from '../../api/reasonOf.ts';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import { runSheetLinkLabel } from '../../runs/runSheetLinkLabel.ts';
import { InfoModal } from '../../ui/dialog/InfoModal.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { TriangleAlert } from '../../ui/icons.ts';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import { useOverviewDataByIntention } from '../useOverviewDataByIntention.ts';
import { buildChannelKeyTree, type ChannelTarget } from './buildChannelKeyTree.ts';

type Props = {
  target?: ChannelTarget;
  open: boolean;
  setOpen: (open: boolean) => void;
  setTreeData: (tree: TreeEntry[]) => void;
};

/** Which channels there are, one of the loaded runs tells. */
export function FindChannelsModal({ target, open, setOpen, setTreeData }: Props) {
  useClock();
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  // Object.values makes a new array at each call. useShallow compares the entries and hands back
  // the earlier array when they are the same runs; without it the store would seem changed at each
  // look.
  const runs = useOverviewDataByIntention(
    intendedFor,
    useShallow(({ loadedRunSheets }) => Object.values(loadedRunSheets)),
  );
  const update = async (run: LoadedRunSheet) => {
    try {
      // The await has to stay inside the try, or a rejected build would slip past the catch.
      // Closing comes after it, so a failure skips setOpen.
      setTreeData(await buildChannelKeyTree(run, target));
      setOpen(false);
    } catch (error) {
      showFailure('Unable to find the channels of the run', reasonOf(error));
    }
  };
  // Without a loaded run there is a hint in place of the list. A run without a setup can still be
  // chosen: its button just carries a warning, as the tree then lacks the setup keys.
  return (
    <InfoModal title="Find channels" open={open} setOpen={setOpen} modalGrowHorizontal>
      {runs.length === 0 && <p>Please select runs before you can pick a run to update the available channels.</p>}
      {runs.length > 0 && (
        <>
          <p className="mb-2">Choose a runSheet to update the dropdown with the channels which are available:</p>
          <ul className="flex max-h-[60vh] flex-col gap-1 overflow-y-auto text-left">
            {runs.map((run) => (
              <li key={run.runSheet._id} className="flex items-center gap-4">
                <span className="flex-1">
                  {runSheetLinkLabel({ ...run.runSheet, lapCount: run.runSheet.laps?.length ?? 0 })}
                </span>
                <PlainButton
                  skipBase
                  className="w-fit"
                  faIcon={run.runSheet.setup ? undefined : TriangleAlert}
                  toolTipText={
                    run.runSheet.setup
                      ? undefined
                      : 'This run has no setup attached.\nKeys for setup entries will not be created.'
                  }
                  onClick={() => update(run)}
                >
                  Update Dropdown
                </PlainButton>
              </li>
            ))}
          </ul>
        </>
      )}
    </InfoModal>
  );
}
