/*
 * Lays out the weather values of a run sheet in a grid: the measured ones, the air density and, if
 * asked for, the official temperatures and the two conditions. The field definitions for both unit
 * systems are built once when the module loads, and the component just picks a set by its
 * unitSystem prop. Editable fields are bound to the run sheet by a path made of "weather." and
 * their name, while the air density is read from the context and only displayed.
 */
import type { EnumUnitSystem } from '../../../api/generated/enumerations/EnumUnitSystem.ts';
import type { TypedUnit } from '../../../domain/units.ts';
import { useRunSheetContext } from '../../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../../runs/data/RunSheetField.tsx';
import { Labelled } from '../../../ui/Labelled.tsx';
import { NonEditableValueField } from '../../../ui/NonEditableValueField.tsx';
import { CopyPreviousWeatherIcon } from './CopyPreviousWeatherIcon.tsx';

interface WeatherField {
  /**
   * These are keys of the run sheet's weather. One name serves twice: TAir becomes the form path
   * weather.TAir, and it is also the key that the copy button looks up in the previous run sheet.
   */
  name: 'TAir' | 'TTrack' | 'rHumidity' | 'pAmbient' | 'TAirOfficial' | 'TTrackOfficial';
  label: string;
  typedUnit: TypedUnit;
  limitDecimals?: number;
  tooltip?: string;
}

const percent: TypedUnit = { type: 'RATIO', unit: 'PERCENT' };

/**
 * Takes as parameters what differs between the unit systems. Humidity is in percent in both, so it
 * is fixed inside.
 */
function fieldsIn(temperature: TypedUnit, pressure: TypedUnit, pressureDecimals: number) {
  const measured: WeatherField[] = [
    { name: 'TAir', label: 'Air', typedUnit: temperature, limitDecimals: 1 },
    { name: 'TTrack', label: 'Track', typedUnit: temperature, limitDecimals: 1 },
    {
      name: 'rHumidity',
      label: 'Humidity',
      typedUnit: percent,
      limitDecimals: 1,
      tooltip: 'Max value that can be entered is 100%',
    },
    { name: 'pAmbient', label: 'Pressure', typedUnit: pressure, limitDecimals: pressureDecimals },
  ];
  // Kept apart from the measured fields because the air density stands between the two groups, and
  // because these are drawn without a copy button.
  const official: WeatherField[] = [
    { name: 'TAirOfficial', label: 'Air Official', typedUnit: temperature, limitDecimals: 1 },
    { name: 'TTrackOfficial', label: 'Track Official', typedUnit: temperature },
  ];
  return { measured, official };
}

/**
 * Typed as a Record over the enum, so a unit system without an entry is a type error and the
 * lookup in the component can't miss. An inch of mercury is about 34 millibar, which is why
 * pressure gets three decimals there and none in millibar.
 */
const fields: Record<EnumUnitSystem, ReturnType<typeof fieldsIn>> = {
  METRIC: fieldsIn({ type: 'TEMPERATURE', unit: 'CELSIUS' }, { type: 'PRESSURE', unit: 'MILLIBAR' }, 0),
  IMPERIAL: fieldsIn({ type: 'TEMPERATURE', unit: 'FAHRENHEIT' }, { type: 'PRESSURE', unit: 'INCHES_OF_MERCURY' }, 3),
};

/** kg/m³ between which air can be. */
const isPossible = (density: number) => density >= 0.5 && density <= 1.5;

interface WeatherBoxFieldsProps {
  showOfficial: boolean;
  showConditions: boolean;
  unitSystem: EnumUnitSystem;
}

export function WeatherBoxFields({ showOfficial, showConditions, unitSystem }: WeatherBoxFieldsProps) {
  const { measured, official } = fields[unitSystem];
  return (
    <div className="@container px-2 pb-2">
      <div className="grid grid-cols-[repeat(auto-fill,minmax(88px,1fr))] gap-x-2 gap-y-1">
        {measured.map(({ label, ...field }) => (
          <Labelled key={label} label={`${label}:`} action={<CopyPreviousWeatherIcon name={field.name} />}>
            <RunSheetField {...field} name={`weather.${field.name}`} aria-label={label} />
          </Labelled>
        ))}
        <AirDensity />
        {showOfficial &&
          official.map(({ label, ...field }) => (
            <Labelled key={label} label={`${label}:`}>
              <RunSheetField {...field} name={`weather.${field.name}`} aria-label={label} />
            </Labelled>
          ))}
        {showConditions && (
          <>
            <Labelled label="Ambient Condition:" className="@min-[184px]:col-span-2">
              <RunSheetField name="weather.ambientCondition" aria-label="Ambient Condition" />
            </Labelled>
            <Labelled label="Track Condition:">
              <RunSheetField name="weather.trackCondition" aria-label="Track Condition" />
            </Labelled>
          </>
        )}
      </div>
    </div>
  );
}

/**
 * Marks a density outside 0.5 to 1.5 in the error colour, with both limits still accepted: 1.184
 * looks normal, 1.6 does not. A missing or zero density keeps the normal colour, as there is
 * nothing to judge.
 */
function AirDensity() {
  const density = useRunSheetContext(({ runSheet }) => runSheet?.weather?.DAir);
  return (
    <Labelled label="Air Density:">
      <NonEditableValueField
        value={density}
        fixedDecimals={3}
        suffix="kg/m³"
        textColour={!density || isPossible(density) ? undefined : 'var(--color-error)'}
        testID="air-density"
      />
    </Labelled>
  );
}
