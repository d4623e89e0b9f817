/*
 * The form with the settings of the weather plot. It holds no state: each control shows a value
 * from the properties and calls the setter that came with it, and the gap time and time range
 * fields get the whole of the options spread on them. The handlers also keep apart what can't be
 * shown together, so a tick in one box may clear others.
 */
import { Button } from '../../ui/Button.tsx';
import { CustomForm } from '../../ui/form/CustomForm.tsx';
import { ownOptions } from '../../ui/form/ownOptions.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { weatherPlotUnitsFor, weatherUnitSystems } from '../plot/plot-units.ts';
import { eventRange } from './event-range.ts';
import { GapTimeField } from './GapTimeField.tsx';
import type { ListedWeather } from './returnDocLabel.ts';
import { TimeRangeFields } from './TimeRangeFields.tsx';
import type { PageOptions } from './usePageOptions.ts';

/**
 * Made once, outside the component, so that the select gets the same options at each drawing.
 */
const unitOptions = ownOptions(weatherUnitSystems);

type PlottingOptionsProps = {
  options: PageOptions;
  showSessions: boolean;
  setShowSessions: (isShown: boolean) => void;
  /** Those of the chosen events */
  documents: readonly ListedWeather[];
  timeZone: string;
};

export function PlottingOptions({ documents, options, setShowSessions, showSessions, timeZone }: PlottingOptionsProps) {
  // The units are set as a whole system, but which one is chosen is read from the temperature
  // alone: CELSIUS shows as Metric, and anything else as Imperial.
  const { autoUpdate, resetDays, setAutoUpdate, setRange, setResetDays, setShowRunSheets, setUnits, units } = options;
  const box = (label: string, checked: boolean, change: (checked: boolean) => void, tooltip?: string) => (
    <StyledCheckBox
      label={label}
      tooltip={tooltip}
      checked={checked}
      onChange={({ currentTarget }) => change(currentTarget.checked)}
    />
  );
  const setEventRange = () => {
    const range = eventRange(documents, timeZone);
    // Where the documents give no range, the one that is set stays; only Clear sets both ends to
    // null.
    if (range) setRange(...range);
  };
  return (
    <CustomForm
      size="sm"
      spacing="tight"
      onSubmit={(event) => event.preventDefault()}
      className="flex flex-col gap-1 [--field-text:var(--text-base)]"
    >
      {box('Show Sessions', showSessions, (isShown) => {
        setShowSessions(isShown);
        // Sessions and overlaid days exclude each other, so either handler switches the other off.
        // Sessions and run sheets may be on together.
        setResetDays(false);
      })}
      {box('Overlay Days', resetDays, (isOn) => {
        // Overlaid days rule out both sessions and run sheets. Taking the tick away again doesn't
        // bring them back, since both are set to false either way.
        setResetDays(isOn);
        setShowSessions(false);
        setShowRunSheets(false);
      })}
      {box('Show RunSheets', options.showRunSheets, (isShown) => {
        setShowRunSheets(isShown);
        setResetDays(false);
      })}
      {box(
        'Auto Follow',
        autoUpdate,
        setAutoUpdate,
        'Automatically scale the x-axis if new weather data is received. If enabled, the x-axis will be not linked.',
      )}
      <GapTimeField {...options} />
      <PlainCustomSelect
        label="Units"
        labelPosition="before"
        select="single"
        options={unitOptions}
        value={units.temperature === 'CELSIUS' ? 'Metric' : 'Imperial'}
        onChoose={(system) => setUnits(weatherPlotUnitsFor(system))}
      />
      <span className="mt-1">Time range</span>
      <div className="grid grid-cols-2 gap-1">
        <Button condensed onClick={setEventRange}>
          Event Range
        </Button>
        <Button condensed onClick={() => setRange(null, null)}>
          Clear
        </Button>
      </div>
      <TimeRangeFields {...options} timeZone={timeZone} />
    </CustomForm>
  );
}
