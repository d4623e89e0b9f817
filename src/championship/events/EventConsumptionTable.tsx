/*
 * Draws an editable table for one track layout, with a row per configured lap type and a column
 * per kind of need. Each cell is bound to its own path in the surrounding event form, so the table
 * keeps no state and must be rendered inside a form provider. Where the older fields hold a value
 * for the same lap type, it is shown above the input as a hint and is not copied into it.
 */
import { useFormContext } from 'react-hook-form';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import type { AllRunEnergyVars } from '../../api/generated/types.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import { useLapTypeConfig } from '../../runs/lap-types/useLapTypeConfig.ts';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { UnitNumberField } from '../../ui/form/UnitNumberField.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { type EventFormValues, layoutKey } from './event-form.ts';

/** Where events of earlier versions hold a lap type's value; those of PITLANE and SHAKEDOWN are not read. */
const legacyRunEnergyFields: { [L in EnumLapType]?: keyof AllRunEnergyVars } = {
  ATTACK: 'attackLap',
  COOL: 'coolLap',
  FCY: 'fullCourseYellowLap',
  IN: 'inLap',
  OUT: 'outLap',
  OUTIN: 'outInLap',
  PREP: 'prepLap',
  PUSH: 'pushLap',
  QUALI: 'qualiLap',
  SAFETYCAR: 'safetyCarLap',
  SLOW: 'slowLap',
  TARGET: 'targetLap',
  TOGRID: 'toGridLap',
  TOPADDOCK: 'toPitsLap',
  TOPITS: 'toPitsLap',
  UNFINISHED: 'unfinishedLap',
};

const percent = { type: 'RATIO', unit: 'PERCENT' } as const;
const seconds = { type: 'TIME', unit: 'SECONDS' } as const;
/**
 * The first of each pair is the key in the form, the second the heading. as const keeps the keys
 * as literals, from which the types of the functions below are taken.
 */
const columns = [
  ['fuelRequired', 'Fuel Req.'],
  ['SoCRequired', 'SoC Req.'],
  ['energyRequired', 'Energy Req.'],
  ['laptimes', 'Reference Lap\u00a0Times'],
] as const;

type EventConsumptionTableProps = { layoutID: string; raceSeriesID?: string };

/** What each lap type needs on one layout, and its reference lap time in seconds. */
export function EventConsumptionTable({ layoutID, raceSeriesID }: EventConsumptionTableProps) {
  const { control, getValues } = useFormContext<EventFormValues>();
  const { lapTypeConfig } = useLapTypeConfig(raceSeriesID);
  // A cell's full path adds the column and the lap type, such as fuelRequired and PUSH. as const
  // keeps the template's literal type, so the form can check the names built from it.
  const path = `references.${layoutKey(layoutID)}` as const;
  // getValues reads without subscribing, so typing in a cell does not render the whole table again
  // on this account.
  const references = getValues(path);

  // Lap times are excluded by type, as they have no older value to show; cell checks for them
  // before calling.
  function previous(column: Exclude<(typeof columns)[number][0], 'laptimes'>, lapType: EnumLapType) {
    const legacy = legacyRunEnergyFields[lapType];
    // PUSH is looked up as pushLap, while TOPADDOCK and TOPITS share toPitsLap. A lap type without
    // an entry ends here with undefined, and a falsy value shows no hint.
    const value = legacy && references?.[column]?.[legacy];
    if (!value) return null;
    const isRatio = column === 'SoCRequired';
    // Only the SoC column is converted to percent, to match the unit of its input; the others show
    // the value as it is stored.
    const text = isRatio ? `${convertServerValueToDisplayString({ value, typedUnit: percent })} %` : value;
    return <span className="block text-2xs text-muted">Previous: {text}</span>;
  }

  const cell = (column: (typeof columns)[number][0], label: string, lapType: EnumLapType) => {
    // The inputs have no visible label of their own, so heading and lap type are joined into one,
    // as in 'Fuel Req. PUSH'.
    const field = {
      control,
      name: `${path}.${column}.${lapType}` as const,
      'aria-label': `${label} ${lapType}`,
      textAlign: 'right',
    } as const;
    return (
      <>
        {column !== 'laptimes' && previous(column, lapType)}
        {column === 'SoCRequired' ? (
          <UnitNumberField {...field} typedUnit={percent} maxDecimals={2} />
        ) : (
          <NumberField
            {...field}
            typedUnit={column === 'laptimes' ? seconds : undefined}
            suffix={column === 'fuelRequired' ? 'kg' : undefined}
          />
        )}
      </>
    );
  };

  // Keys and rows are both taken from lapTypeConfig in its own order, so they match by position.
  // Each row starts with the icon, which is why the headings have one more entry than columns.
  return (
    <GridStyledTable
      tableStyle="mt-2"
      headerItems={[{ label: 'Lap Type' }, ...columns.map(([, label]) => ({ label }))]}
      rowKeys={[...lapTypeConfig.keys()]}
      rowItems={[...lapTypeConfig].map(([lapType, lapConfig]) => [
        { value: <LapTypeIcon lapType={lapType} lapConfig={lapConfig} showToolTip size="md" /> },
        ...columns.map(([column, label]) => ({ value: cell(column, label, lapType), cellStyle: 'py-0.5' })),
      ])}
    />
  );
}
