/*
 * Lets a person tick the runs whose setups are to receive the source's values, then writes them in
 * at most two rounds. The ticked runs are split by car, because the package items for the source's
 * own car may differ from those for another. Everything but the ticked ids is derived anew on each
 * render: candidates, then offered, then targets, then copies. Apply stays disabled while no copy
 * is left to send.
 */
import { partition } from 'es-toolkit';
import { useState } from 'react';
import { useApplyPackageItemsForCopyConfirmMutation } from '../../api/generated/operations/ApplyPackageItemsForCopyConfirm.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { runSheetName } from '../../domain/names.ts';
import { sessionNames } from '../../domain/session-names.ts';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import { type CompareTreeNode, packageItemsOf, setupCopyEligibility } from './compare-tree.ts';

type CopyDialogProps = {
  source: LoadedRunSheet;
  tree: readonly CompareTreeNode[];
  /** The runs in sight, the source among them */
  runs: readonly LoadedRunSheet[];
  /**
   * Runs after the last copy, and is also what the modal gets as its setOpen.
   */
  close: () => void;
};

/** Takes the values of one run's setup over into the setups of others. */
export function ModelCompareCopyDialog({ source, tree, runs, close }: CopyDialogProps) {
  // Holds run sheet ids, not setup ids. An id may outlast its run here, so read targets rather
  // than this list.
  const [chosen, setChosen] = useState<readonly string[]>([]);
  const copy = useWrite({
    useMutation: useApplyPackageItemsForCopyConfirmMutation,
    failed: 'Unable to copy the setup data',
  });
  const names = sessionNames(runs.map(({ runSheet }) => runSheet.session));
  // Runs that may not receive the values stay among the candidates, so that the list can show them
  // disabled with their reason.
  const candidates = runs
    .filter(({ runSheet }) => runSheet._id !== source.runSheet._id)
    .map(({ runSheet }) => ({ ...setupCopyEligibility(runSheet, source.runSheet.setup), runSheet }));
  const offered = candidates.filter(({ disabled }) => !disabled).map(({ runSheet }) => runSheet);
  // Filtering the offered runs drops a ticked id whose run has since gone from sight or become
  // ineligible.
  const targets = offered.filter(({ _id }) => chosen.includes(_id));
  const [ofCar, ofOthers] = partition(targets, ({ contestantID }) => contestantID === source.runSheet.contestantID);
  // The same tree is read twice: first the items for the same car, then those for others. If the
  // second list is shorter and another car is ticked, the warning below appears.
  const [items, itemsForOthers] = [true, false].map((isSameCar) => packageItemsOf(tree, source, isSameCar));
  // A group without runs or without items is left out. With only another car ticked and no items
  // for others, nothing remains and Apply is disabled.
  const copies = [
    { runs: ofCar, packageItems: items },
    { runs: ofOthers, packageItems: itemsForOthers },
  ].filter(({ runs, packageItems }) => runs.length > 0 && packageItems.length > 0);

  const apply = async () => {
    // A second try sends all again, which changes nothing where it was stored.
    for (const { runs, packageItems } of copies) {
      // Several runs can share one setup, which should be sent once: setup ids 7, 7 and null
      // become just 7.
      const carSetupIDs = [...new Set(runs.map(({ setupID }) => setupID))].filter(notNullish);
      await copy({ packageItems, carSetupIDs });
    }
    // Reached only when each awaited copy has resolved; a rejection would leave the dialog open.
    close();
  };
  return (
    <ModalConfirm
      title={`Copy setup data of ${runSheetName(source.runSheet, names)}`}
      open
      setOpen={close}
      confirmButtonLabel="Apply"
      primaryButton
      disableSaveButton={copies.length === 0}
      onConfirm={apply}
    >
      <p>Are you sure to copy this setups data into {targets.length} setups?</p>
      <div className="my-2 flex justify-center gap-2">
        <Button condensed onClick={() => setChosen(offered.map(({ _id }) => _id))}>
          Select All
        </Button>
        <Button condensed onClick={() => setChosen([])}>
          Deselect All
        </Button>
      </div>
      <ul className="mx-auto w-fit text-left">
        {candidates.map(({ runSheet, disabled, reason }) => (
          <li key={runSheet._id}>
            <StyledCheckBox
              label={`${runSheetName(runSheet, names)} ${reason}`}
              disabled={disabled}
              checked={targets.includes(runSheet)}
              onChange={({ target }) =>
                setChosen((before) =>
                  target.checked ? [...before, runSheet._id] : before.filter((id) => id !== runSheet._id),
                )
              }
            />
          </li>
        ))}
      </ul>
      {ofOthers.length > 0 && itemsForOthers.length < items.length && (
        <WarningMessage
          level="yellow"
          condensed
          classNames="mt-2"
          text={`Parts and weights stay on their car. ${itemsForOthers.length ? 'Setups of other cars get only the rest.' : 'There is nothing else to copy into setups of other cars.'}`}
        />
      )}
    </ModalConfirm>
  );
}
