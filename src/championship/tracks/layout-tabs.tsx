// What stands on the tabs of the layout editor, inside its one form.
import { useWatch } from 'react-hook-form';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { TrackLayoutFormFields } from './TrackLayoutFormFields.tsx';
import { TrackLayoutMap } from './TrackLayoutMap.tsx';

export const OverviewTab = () => (
  <div className="pt-3">
    <TrackLayoutFormFields />
  </div>
);

/**
 * Fields listed here step by 1; the others accept any fraction.
 */
const wholeNumbers = new Set(['expectedRaceLaps']);
/**
 * These are entered as times, with their value in seconds, and get no suffix from `units`.
 */
const lapTimes = new Set(['trackRecordRace', 'trackRecordQuali']);
const seconds = { type: 'TIME', unit: 'SECONDS' } as const;
/**
 * A name that is missing here simply has no suffix.
 */
const units: Record<string, string> = { ATKModePenalty: 's', pitDistance: 'm', pitLength: 'm', pitLoss: 's' };

/**
 * Makes a component from field names and labels, in the order given. Call it once at module level:
 * a call during rendering would give a new component type each time, and React would mount the
 * inputs anew.
 */
const numbersTab = (fields: Record<string, string>) => () => (
  <div className="grid max-w-144 grid-cols-2 gap-x-4 gap-y-2 pt-3">
    {Object.entries(fields).map(([name, label]) => (
      <InputFormField
        key={name}
        name={name}
        label={label}
        as="number"
        step={wholeNumbers.has(name) ? 1 : 'any'}
        typedUnit={lapTimes.has(name) ? seconds : undefined}
        suffix={units[name]}
      />
    ))}
  </div>
);

export const FeInformationTab = numbersTab({
  ATKModeGain: 'Attack Mode Gain',
  ATKModeLocation: 'Attack Mode Location',
  ATKModePenalty: 'Attack Mode Penalty',
  lapsUntilFullRegen: 'Laps Until Full Regen',
  expectedRaceLaps: 'Expected Race Laps',
});

export const TrackInformationTab = numbersTab({
  pitDistance: 'Pit Distance',
  pitLength: 'Pit Length',
  pitLoss: 'Pit Loss',
  trackRecordRace: 'Track Record (Race)',
  trackRecordQuali: 'Track Record (Quali)',
});

export function MapXyTab() {
  // Watches the form and not the stored record, so a map that was picked but not saved is still
  // there after a change of tab.
  const [mapCsv, name] = useWatch({ name: ['mapTrackXyCsv', 'name'] });
  return <TrackLayoutMap mapCsv={mapCsv} expectedType="xy" trackName={name} />;
}

export function MapLatLongTab() {
  const [mapCsv, name] = useWatch({ name: ['mapTrackLatLonCsv', 'name'] });
  return <TrackLayoutMap mapCsv={mapCsv} expectedType="latlong" trackName={name} />;
}
