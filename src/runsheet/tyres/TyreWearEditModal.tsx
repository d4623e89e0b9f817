import { fetcher } from '../../api/fetcher.ts';
import { AddTyreWearDocument } from '../../api/generated/operations/AddTyreWear.ts';
import { GetTyreWearForRunSheetDocument } from '../../api/generated/operations/GetTyreWearForRunSheet.ts';
import { UpdateTyreWearDocument } from '../../api/generated/operations/UpdateTyreWear.ts';
import type { GetTyreWearForRunSheetQuery } from '../../api/generated/types.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { mapWearMarkers, type WearMarker, type WearMarkers } from '../../tyres/wear-markers.ts';
import { useLegacyField } from '../../ui/older-form/LegacyForm.tsx';
import { ModalForm } from '../../ui/older-form/ModalForm.tsx';
import { ValueInput } from '../../ui/older-form/ValueInput.tsx';
import { markersOf, wearAtRun, wearsByTyre } from './tyre-wear.ts';
import { useMountedTyres } from './useMountedTyres.ts';

/** An emptied field holds an empty text. */
type Depths = Record<WearMarker, number | null | ''>;
type Values = Record<Corner, Depths>;

interface Measurement {
  tyreID: string;
  /** Those that were changed, m. */
  depths: WearMarkers;
}

/** Stores what was measured at this run. Between opening and saving a colleague may have measured, too. */
async function saveWear(runSheetID: string, measurements: readonly Measurement[]) {
  const tyreIDs = measurements.map(({ tyreID }) => tyreID);
  const wears = wearsByTyre(await fetcher(GetTyreWearForRunSheetDocument, { tyreIDs })());
  await Promise.all(
    measurements.map(({ tyreID, depths }) => {
      const known = wearAtRun(wears[tyreID], runSheetID);
      const wearMarkers = mapWearMarkers({ ...known?.wearMarkers, ...depths });
      // A correction keeps the day of the measurement, which says what was measured before and after it.
      const record = { tyreID, runSheetID, wearMarkers, date: known?.date ?? new Date().toISOString() };
      return known
        ? fetcher(UpdateTyreWearDocument, { id: known._id, record })()
        : fetcher(AddTyreWearDocument, { record })();
    }),
  );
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
  const wears = wearsByTyre(answer);
  const initialValues = Object.fromEntries(
    corners.map((corner, place) => [
      corner,
      Object.fromEntries(mapWearMarkers(wearAtRun(wears[tyreIDs[place]], runSheetID)?.wearMarkers)),
    ]),
  ) as Values;
  const save = useWrite({
    useMutation: inSteps((measurements: readonly Measurement[]) => saveWear(runSheetID, measurements)),
    failed: 'Unable to save the tyre wear',
    refresh: ['GetTyreWearForRunSheet', 'GetTyreWearsForTyrePage'],
  });
  return (
    <ModalForm
      title={title}
      open={open}
      setOpen={setOpen}
      modalGrowHorizontal
      initialValues={initialValues}
      onSubmit={async (values) => {
        await save(changesIn(values, initialValues, tyreIDs));
        setOpen(false);
      }}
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
  );
}

function changesIn(values: Values, initialValues: Values, tyreIDs: readonly string[]): Measurement[] {
  return corners.flatMap((corner, place) => {
    const depths = mapWearMarkers(
      Object.fromEntries(Object.entries(values[corner]).map(([name, depth]) => [name, depth === '' ? null : depth])),
    ).filter(([name, depth]) => depth !== initialValues[corner][name]);
    return depths.length && tyreIDs[place] ? [{ tyreID: tyreIDs[place], depths: Object.fromEntries(depths) }] : [];
  });
}

interface DepthFieldProps {
  corner: Corner;
  marker: WearMarker;
  typedUnit: TypedUnit;
}

function DepthField({ corner, marker, typedUnit }: DepthFieldProps) {
  const { value, error, ref, onChange, onBlur } = useLegacyField(`${corner}.${marker}`);
  return (
    <ValueInput<number | null>
      label={marker}
      aria-label={`${corner} ${marker}`}
      inputSize="condensed"
      suffix=""
      step="any"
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
