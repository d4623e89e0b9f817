import { omitBy } from 'es-toolkit';
import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetTyreWearsForTyrePageDocument } from '../../api/generated/operations/GetTyreWearsForTyrePage.ts';
import { useRemoveTyreWearMutation } from '../../api/generated/operations/RemoveTyreWear.ts';
import { UpdateTyreWearDocument } from '../../api/generated/operations/UpdateTyreWear.ts';
import type { TyreWearItemsForTyreWearListVars } from '../../api/generated/types.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { Save, Trash2 } from '../../ui/icons.ts';
import { BaseFieldErrorBoundary } from '../../ui/live-field/BaseFieldErrorBoundary.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import { mapWearMarkers, type WearMarkers, wearMarkerNames } from '../wear-markers.ts';

type TyreWear = TyreWearItemsForTyreWearListVars;

const thou: TypedUnit = { type: 'LENGTH', unit: 'THOU' };
const refresh = ['GetTyreWearsForTyrePage', 'GetTyreWearForRunSheet'];

const DeleteWear = deleteConfirmation<TyreWear>({
  title: 'Delete Tyre Wear',
  button: 'Delete',
  question: () => 'Are you sure you wish to delete this measurement?',
  useMutation: useRemoveTyreWearMutation,
  failed: 'Unable to delete the measurement',
  refresh,
});

interface Corrected {
  tyreID: string;
  wear: TyreWear;
  /** Those that were typed, m. */
  depths: WearMarkers;
}

/** Others may have corrected another depth of the same measurement meanwhile. */
async function saveWear({ tyreID, wear, depths }: Corrected) {
  const { tyreWears } = await fetcher(GetTyreWearsForTyrePageDocument, { filter: { tyreID } })();
  const stored = tyreWears?.items?.find((one) => one?._id === wear._id) ?? wear;
  const record = {
    date: new Date().toISOString(),
    wearMarkers: mapWearMarkers({ ...stored.wearMarkers, ...depths }),
  };
  await fetcher(UpdateTyreWearDocument, { id: wear._id, record })();
}

/** One measurement of a tyre's tread, in a row of its table. */
export function TyreWearFields({ tyreID, wear }: { tyreID: string; wear: TyreWear }) {
  const [typed, setTyped] = useState<WearMarkers>({});
  const depths: WearMarkers = { ...wear.wearMarkers, ...typed };
  useUnsavedChanges(Object.keys(typed).length > 0);
  const save = useWrite({
    useMutation: inSteps(saveWear),
    done: 'Tyre wear saved',
    failed: 'Unable to save the tyre wear',
    refresh,
  });
  const { onDelete, dialogs } = useRowDialogs({ DeleteConfirmation: DeleteWear });
  return (
    <tr>
      <td className="px-2 whitespace-nowrap">
        <DisplayTime dateTime={wear.date} showSeconds />
      </td>
      <td className="px-2">{wear.runSheetID ? 'yes' : 'no'}</td>
      {wearMarkerNames.map((marker) => (
        <td key={marker} className="w-18 px-1 py-0.5">
          <BaseFieldErrorBoundary
            type="number"
            aria-label={marker}
            typedUnit={thou}
            maxDecimals={6}
            hideUnits
            textAlign="right"
            currentServerValue={depths[marker] ?? null}
            valueSourceId={wear._id}
            updateValueOnServer={(depth, { onSuccess }) => {
              setTyped((typed) => ({ ...typed, [marker]: depth as number | null }));
              onSuccess();
            }}
          />
        </td>
      ))}
      <td className="px-1 whitespace-nowrap">
        <IconButton
          icon={Save}
          label="Save"
          disabled={save.isPending}
          onClick={() =>
            save({ tyreID, wear, depths: typed }).then(
              // What was typed meanwhile isn't saved yet.
              () => setTyped((now) => omitBy(now, (depth, marker) => depth === typed[marker])),
              () => {},
            )
          }
        />
        <IconButton
          icon={Trash2}
          label="Delete"
          className="enabled:hover:text-error"
          onClick={() => onDelete?.(wear)}
        />
        {dialogs}
      </td>
    </tr>
  );
}
