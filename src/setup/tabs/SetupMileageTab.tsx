/*
 * Shows the distance run with the setup, one line for each value that the tracking source offers,
 * with the one that counts in bold. If the layout asks for it, inputs for a manual start and end
 * stand above. Both parts use the same tracking source, found in the chassis specification, while
 * the recorded values come from the chassis assembly. A query beside them keeps the setup up to
 * date without handing its result to this tab.
 */
import { distanceBetween } from '../../api/edits/distance-between.ts';
import { useGetCarSetupForSetupSheetFlexQuery } from '../../api/generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { trackedFormat } from '../../domain/tracked-value.ts';
import { cn } from '../../ui/cn.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { CarComponentItemLabel } from '../CarComponent.tsx';
import { FieldNote } from '../flex/FieldHint.tsx';
import { FlexSetupSheetField } from '../flex/FlexSetupSheetField.tsx';
import type { LayoutTab } from '../flex/layout-field.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { distanceLines, runDistanceOf, type TrackingSource } from './run-distance.ts';

/** How far the car ran with the setup. */
export function SetupMileageTab({ config }: { config: LayoutTab['mileageConfig'] }) {
  // Has to stand before the early return, as hooks must run at each render, with or without an
  // assembly.
  useSetupReadAgain();
  const hasAssembly = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisAssemblyID);
  // This is the tracking source named 'RunDistance'; it is undefined if the specification has
  // none.
  const source = useSetupFlexContext(({ carSetup }) => runDistanceOf(carSetup));
  const assembly = useSetupFlexContext(({ carSetup }) => carSetup?.chassisAssembly) ?? null;
  if (!hasAssembly) return <FieldNote>No chassis assembly found</FieldNote>;
  // Without a source the format is asked of an empty object, so the lines below still get a unit
  // and decimals from one place.
  const { typedUnit, decimals } = trackedFormat(source ?? {});
  return (
    <div className="flex flex-col gap-0.5 px-1">
      {config?.showManualInput && <ManualMileage source={source} />}
      {distanceLines(source, assembly).map(({ id, name, value, isInForce }) => (
        <div key={id} className={cn('grid grid-cols-2 items-center gap-1', isInForce ? 'font-semibold' : 'text-muted')}>
          <span className="truncate">Source {name}:</span>
          <NonEditableValueField
            value={value}
            typedUnit={typedUnit}
            limitDecimals={decimals}
            textAlign="right"
            className={isInForce ? undefined : 'text-muted'}
          />
        </div>
      ))}
    </div>
  );
}

/** Nothing tells the sheet that its car is driven. */
function useSetupReadAgain() {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id) ?? '';
  // The return value is dropped on purpose: whoever reads the same query shares its cache and gets
  // the new data there. Since enabled asks for data that is already present, this call doesn't
  // start the first read. The infinite staleTime keeps data from going stale by age, and the empty
  // notifyOnChangeProps spares this tab a render at each change of the query.
  useGetCarSetupForSetupSheetFlexQuery(
    { id },
    {
      ...whileInSight,
      // Only with the sheet that has read it, and which shows what comes.
      enabled: ({ state }) => !!state.data,
      staleTime: Number.POSITIVE_INFINITY,
      notifyOnChangeProps: [],
    },
  );
}

function ManualMileage({ source }: { source: TrackingSource | undefined }) {
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  const start = useSetupFlexContext(({ carSetup }) => carSetup?.manualStartMileage);
  const end = useSetupFlexContext(({ carSetup }) => carSetup?.manualEndMileage);
  // Comparing with null lets a start of 0 count as a reading. Only when both are there can a null
  // from distanceBetween mean that they are reversed, and then both fields carry the message.
  const isReversed = start != null && end != null && distanceBetween(start, end) === null;
  // Passing this check also tells the compiler that source is defined, which the fields below rely
  // on.
  if (!source?.sources?.some((alias) => alias?.aliasType === 'Manual'))
    return <FieldNote>Please define a manual tracking source alias for mileage</FieldNote>;
  // The name is both the key and the field in the setup. The spoken label drops the colon,
  // 'Start:' to 'Start'. A source with 0 decimals keeps them, as ?? falls back to 2 only for null
  // or undefined.
  return [
    { label: 'Start:', name: 'manualStartMileage' },
    { label: 'End:', name: 'manualEndMileage' },
  ].map(({ label, name }) => (
    <div key={name} className="grid grid-cols-2 items-center gap-1">
      <CarComponentItemLabel textAlign="left">{label}</CarComponentItemLabel>
      <FlexSetupSheetField
        name={name}
        type="text"
        typedUnit={trackedFormat(source).typedUnit}
        limitDecimals={source.NDecimals ?? 2}
        textAlign="right"
        aria-label={label.slice(0, -1)}
        min={0}
        mistake={isReversed ? 'The end is less than the start, so the run counts by its laps' : undefined}
        userCanEdit={userCanEdit}
        isForwarded={false}
      />
    </div>
  ));
}
