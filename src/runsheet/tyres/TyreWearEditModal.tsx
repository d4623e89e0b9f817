/*
 * Edits the tread depths measured at a run for the mounted tyres, by corner and marker. The form
 * opens with the answer it was given. On submit the stored wear is read again and merged with the
 * edits, and just the corners that then differ from what is stored are saved, each as a correction
 * of its record or as a new one. Tyres, corners and fieldsets are matched by their place in
 * corners, so these orders have to stay the same.
 */
import { mapValues } from 'es-toolkit';
import { useRef } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { AddTyreWearDocument } from '../../api/generated/operations/AddTyreWear.ts';
import { GetTyreWearForRunSheetDocument } from '../../api/generated/operations/GetTyreWearForRunSheet.ts';
import { UpdateTyreWearDocument } from '../../api/generated/operations/UpdateTyreWear.ts';
import type { GetTyreWearForRunSheetQuery } from '../../api/generated/types.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { useMerge } from '../../records/useMerge.tsx';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { mapWearMarkers, type WearMarker } from '../../tyres/wear-markers.ts';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { ValueInput } from '../../ui/stateful-form/ValueInput.tsx';
import { markersOf, type TyreWear, wearAtRun, wearsByTyre } from './tyre-wear.ts';
import { useMountedTyres } from './useMountedTyres.ts';

/** An emptied field holds an empty text. */
type Depths = Record<WearMarker, number | null | ''>;
type Values = Record<Corner, Depths>;

/**
 * One tyre's depths on their way to the server. Whether known is there decides between correcting
 * and adding.
 */
interface Measurement {
  tyreID: string;
  depths: Depths;
  /** What is stored of this run already. */
  known?: TyreWear;
}

/**
 * Turns emptied fields into null before they are sent. A new record gets the present time as its
 * date.
 */
function saveWear(runSheetID: string, { tyreID, depths, known }: Measurement): Promise<unknown> {
  const wearMarkers = mapWearMarkers(mapValues(depths, (depth) => (depth === '' ? null : depth)));
  // A correction keeps the day of the measurement, which says what was measured before and after it.
  const record = { tyreID, runSheetID, wearMarkers, date: known?.date ?? new Date().toISOString() };
  return known
    ? fetcher(UpdateTyreWearDocument, { id: known._id, record })()
    : fetcher(AddTyreWearDocument, { record })();
}

interface TyreWearEditModalProps {
  title: string;
  open: boolean;
  setOpen: (open: boolean) => void;
  answer: GetTyreWearForRunSheetQuery;
  typedUnit: TypedUnit;
}

/** Records or corrects what was measured at this run. */
export function TyreWearEditModal({ title, open, setOpen, answer, typedUnit }: TyreWearEditModalProps) {
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id) ?? '';
  const tyreIDs = useMountedTyres();
  // Holds the answer that was read last: the given one at first, then the one fetched during the
  // merge. A ref, because submit needs it directly after the merge, in the same call, where new
  // state wouldn't be visible yet.
  const newest = useRef(answer);
  // Finds this run's record for the tyre at a corner's place; there is none if the tyre hasn't
  // been measured at this run.
  const knownOf = (answer: GetTyreWearForRunSheetQuery, place: number) =>
    wearAtRun(wearsByTyre(answer)[tyreIDs[place]], runSheetID);
  // Brings an answer into the shape of the form, so that the opened, the edited and the stored
  // values can be compared field by field.
  const valuesOf = (answer: GetTyreWearForRunSheetQuery) =>
    Object.fromEntries(
      corners.map((corner, place) => [corner, Object.fromEntries(mapWearMarkers(knownOf(answer, place)?.wearMarkers))]),
    ) as Values;
  // Reads afresh, as someone else may have saved since the dialog was opened. Empty places are
  // left out of the request only; tyreIDs itself keeps them, or the later tyres would move to the
  // wrong corners.
  const { merge, question } = useMerge<Values>({
    read: async () => {
      newest.current = await fetcher(GetTyreWearForRunSheetDocument, { tyreIDs: tyreIDs.filter(Boolean) })();
      return valuesOf(newest.current);
    },
  });
  // The wears are sent side by side. If one fails the whole save counts as failed, though others
  // may be stored by then.
  const save = useWrite({
    useMutation: inSteps((wears: readonly Measurement[]) =>
      Promise.all(wears.map((wear) => saveWear(runSheetID, wear))),
    ),
    failed: 'Unable to save the tyre wear',
    refresh: ['GetTyreWearForRunSheet', 'GetTyreWearsForTyrePage'],
  });
  // Returns false if the merge yields nothing, before any wear is sent.
  async function submit(values: Values, opened: Values) {
    const merged = await merge(opened, values);
    if (!merged) return false;
    // Compared with what is stored now and not with what was opened, so a value that someone else
    // has already saved alike isn't sent again.
    const { changes } = mergeRecord({ opened: merged.stored, edited: merged.record });
    // A corner without a tyre or without a change adds nothing: if FL alone was edited, one
    // measurement is sent. The known record comes from the newest answer, so a record added since
    // the opening is corrected and not doubled.
    const wears = corners.flatMap((corner, place): Measurement[] => {
      const [tyreID, depths] = [tyreIDs[place], changes[corner]];
      return tyreID && depths ? [{ tyreID, depths, known: knownOf(newest.current, place) }] : [];
    });
    // With no difference left there is no request.
    if (wears.length) await save(wears);
  }
  return (
    <>
      <ModalForm
        title={title}
        open={open}
        setOpen={setOpen}
        modalGrowHorizontal
        initialValues={valuesOf(answer)}
        onSubmit={(values, _form, opened) => submit(values, opened)}
        onSaved={() => setOpen(false)}
      >
        <div className="grid grid-cols-2 gap-x-6 gap-y-3">
          {corners.map((corner, place) => (
            <fieldset key={corner} disabled={!tyreIDs[place]} className="min-w-0">
              <legend className="font-medium text-strong">{corner}</legend>
              <div className="flex gap-1">
                {markersOf(corner).map((marker) => (
                  <DepthField key={marker} corner={corner} marker={marker} typedUnit={typedUnit} />
                ))}
              </div>
            </fieldset>
          ))}
        </div>
      </ModalForm>
      {question}
    </>
  );
}

interface DepthFieldProps {
  corner: Corner;
  marker: WearMarker;
  typedUnit: TypedUnit;
}

function DepthField({ corner, marker, typedUnit }: DepthFieldProps) {
  // The name is the path into the form's values, corner first and then marker. An emptied input is
  // kept as an empty text, which saveWear turns back into null.
  const { value, error, ref, onChange, onBlur } = useStatefulField(`${corner}.${marker}`);
  return (
    <ValueInput<number | null>
      label={marker}
      aria-label={`${corner} ${marker}`}
      inputSize="condensed"
      suffix=""
      step="any"
      min={0}
      typedUnit={typedUnit}
      maxDecimals={2}
      textAlign="center"
      containerClassName="w-14"
      errorMessage={error}
      ref={ref}
      value={value as number | null}
      onChange={(depth) => onChange(depth ?? '')}
      onBlur={onBlur}
    />
  );
}
