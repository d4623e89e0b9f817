/*
 * Shows one measurement as a table row whose depths are typed freely and stored together by the
 * Save button. Typed values lie over the stored ones until a save succeeds. The save goes through
 * useMergedWrite, which gets the depths known before typing began, the edited ones and a way to
 * read the current ones, so that changes by others can be taken into account.
 */
import { omitBy } from 'es-toolkit';
import { useRef, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetTyreWearsForTyrePageDocument } from '../../api/generated/operations/GetTyreWearsForTyrePage.ts';
import { useRemoveTyreWearMutation } from '../../api/generated/operations/RemoveTyreWear.ts';
import { useUpdateTyreWearMutation } from '../../api/generated/operations/UpdateTyreWear.ts';
import type { TyreWearItemsForTyreWearListVars, UpdateTyreWearMutationVariables } from '../../api/generated/types.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { Save, Trash2 } from '../../ui/icons.ts';
import { BaseFieldErrorBoundary } from '../../ui/live-field/BaseFieldErrorBoundary.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import { mapWearMarkers, type WearMarkers, wearMarkerNames } from '../wear-markers.ts';

type TyreWear = TyreWearItemsForTyreWearListVars;

const thou: TypedUnit = { type: 'LENGTH', unit: 'THOU' };
/**
 * Wear is also read for run sheets, so a saved or deleted measurement has to refresh both queries.
 */
const refresh = ['GetTyreWearsForTyrePage', 'GetTyreWearForRunSheet'] as const;

const DeleteWear = deleteConfirmation<TyreWear>({
  title: 'Delete Tyre Wear',
  button: 'Delete',
  question: () => 'Are you sure you wish to delete this measurement?',
  useMutation: useRemoveTyreWearMutation,
  failed: 'Unable to delete the measurement',
  refresh,
});

/** One measurement of a tyre's tread, in a row of its table. */
export function TyreWearFields({ tyreID, wear }: { tyreID: string; wear: TyreWear }) {
  // Holds just the markers typed since the last save. An emptied field stays in here as null, so
  // it counts as unsaved too.
  const [typed, setTyped] = useState<WearMarkers>({});
  // Typed values win, null included: 100 and 90 stored with null typed for the second show 100 and
  // an empty field.
  const depths: WearMarkers = { ...wear.wearMarkers, ...typed };
  useUnsavedChanges(Object.keys(typed).length > 0);
  // Others may correct the same measurement meanwhile.
  const known = useRef<WearMarkers>({});
  // Follows the stored depths only while nothing is typed. If 100 was stored when 95 was typed and
  // somebody else saves 98 meanwhile, this stays 100, so the save can still tell both changes
  // apart.
  if (!Object.keys(typed).length) known.current = wear.wearMarkers ?? {};
  const { save, isPending, question } = useMergedWrite<WearMarkers, UpdateTyreWearMutationVariables>({
    // Asks the server anew instead of using the row's props, which may be out of date. The result
    // is undefined if the measurement is gone.
    read: async () => {
      const { tyreWears } = await fetcher(GetTyreWearsForTyrePageDocument, { filter: { tyreID } })();
      return tyreWears?.items?.find((one) => one?._id === wear._id)?.wearMarkers;
    },
    useMutation: useUpdateTyreWearMutation,
    // The record carries the full set of depths, not just the changes. A measurement without a
    // date gets the present time.
    variables: (_changes, depths) => ({
      id: wear._id,
      record: { date: wear.date ?? new Date().toISOString(), wearMarkers: mapWearMarkers(depths) },
    }),
    done: 'Tyre wear saved',
    failed: 'Unable to save the tyre wear',
    refresh,
  });
  // Compares with the values at the time of the click: if 95 was saved and 97 typed meanwhile, 97
  // stays as unsaved, while an untouched marker is dropped. A save that fails or isn't carried out
  // leaves everything typed in place.
  const saveTyped = () =>
    save(known.current, { ...known.current, ...typed }).then(
      // What was typed meanwhile isn't saved yet.
      (isSaved) => isSaved && setTyped((now) => omitBy(now, (depth, marker) => depth === typed[marker])),
      () => {},
    );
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
            updateValueOnServer={(depth, { onSuccess, onError }) => {
              // An emptied field passes, since Number(null) is 0.
              if (Number(depth) < 0) return onError(new Error('Less than 0'));
              // Nothing is sent here: the value waits in the state for Save, and the field is told
              // of success right away.
              setTyped((typed) => ({ ...typed, [marker]: depth as number | null }));
              onSuccess();
            }}
          />
        </td>
      ))}
      <td className="px-1 whitespace-nowrap">
        <IconButton icon={Save} label="Save" disabled={isPending} onClick={saveTyped} />
        <IconButton
          icon={Trash2}
          label="Delete"
          className="enabled:hover:text-error"
          onClick={() => onDelete?.(wear)}
        />
        {dialogs}
        {question}
      </td>
    </tr>
  );
}
