/*
 * Shows the form in which the weather of a dashboard is chosen: the data sets and how they are
 * plotted. The form works on its own copy of the shared settings, and nothing reaches the plots
 * until Apply validates the copy and hands it to the context. While the form is mounted it also
 * tells the context that the list of documents is needed.
 */
import { useEffect } from 'react';
import { useForm } from 'react-hook-form';
import { ConfigSection } from '../../analysis/plots/ConfigSection.tsx';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { CheckboxField } from '../../ui/form/CheckboxField.tsx';
import { CustomForm } from '../../ui/form/CustomForm.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { ownOptions } from '../../ui/form/ownOptions.ts';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { SelectFieldMultiple, SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { useFollowedRecord } from '../../ui/form/useFollowedRecord.ts';
import { weatherUnitSystems } from '../plot/plot-units.ts';
import { chooseEventNotice } from './chooseEventNotice.tsx';
import { useWeatherDataSelectorContext } from './WeatherDataSelectorContext.tsx';
import { type WeatherDataSelectorSettings, weatherDataSelectorSchema } from './weather-settings.ts';

const unitOptions = ownOptions(weatherUnitSystems);

/**
 * Without an event the form isn't mounted at all, so its effect doesn't run and no list is asked
 * for on its behalf.
 */
export const WeatherDataSelector = () =>
  useWeatherDataSelectorContext((weather) => !!weather.eventID) ? <SelectorForm /> : chooseEventNotice;

/** Which weather the plots of the dashboard show, and how */
function SelectorForm() {
  const settings = useWeatherDataSelectorContext((weather) => weather.settings);
  const setSettings = useWeatherDataSelectorContext((weather) => weather.setSettings);
  const options = useWeatherDataSelectorContext((weather) => weather.weatherOptions);
  const openSelector = useWeatherDataSelectorContext((weather) => weather.openSelector);
  // openSelector returns the function that ends it, and the effect returns that as its cleanup.
  // The arrow body must keep returning it, or the context would count this list as open after the
  // form has gone.
  useEffect(() => openSelector(), [openSelector]);
  // defaultValues are taken at the first render. Settings that change later come in through
  // useFollowedRecord below.
  const form = useForm<WeatherDataSelectorSettings>({ defaultValues: settings, mode: 'onChange' });
  // What is ticked and not yet applied stays.
  const { keepSaved } = useFollowedRecord(form, settings);
  const { control, handleSubmit, watch } = form;
  // handleSubmit calls this with the edited values once the form's own validation has passed.
  const submit = handleSubmit((edited) => {
    // The schema's result, not the raw form values, is stored and put back into the form, because
    // parsing can fill in what was left empty. Otherwise the form would go on showing an empty gap
    // while the plots use the usual one.
    const applied = weatherDataSelectorSchema.parse(edited);
    setSettings(applied);
    // An emptied gap is the usual one.
    form.reset(applied);
    // Told what was just saved, so that the hook's record and the reset form agree on the same
    // values.
    keepSaved(applied);
    showSuccessNotification('Weather data selection updated');
  });
  // The names are limited to the four settings that are on or off, so a call with another setting
  // doesn't compile.
  const box = (
    name: 'showSessions' | 'resetDays' | 'showRunSheets' | 'autoUpdate',
    label: string,
    disabled?: boolean,
  ) => (
    <CheckboxField
      control={control}
      name={name}
      label={label}
      labelPosition="before"
      disabled={disabled}
      className="w-auto"
    />
  );
  // Watched rather than read from the settings: ticking Overlay Days greys out sessions and run
  // sheets at once, before anything is applied.
  const isOverlaid = watch('resetDays');
  return (
    <CustomForm size="sm" spacing="tight" onSubmit={submit} className="flex h-full flex-col gap-1 overflow-y-auto p-2">
      <ConfigSection title="Weather datasets">
        <SelectFieldMultiple
          control={control}
          name="selectedWeatherIDs"
          label="Datasets"
          options={options}
          enableSearch
          multipleBadgesLayout="multi-line"
          emptyMessage="No weather data found"
        />
      </ConfigSection>
      <ConfigSection title="Plotting options">
        <div className="flex flex-wrap gap-x-6 gap-y-1">
          {box('showSessions', 'Show Sessions', isOverlaid)}
          {box('resetDays', 'Overlay Days')}
          {box('showRunSheets', 'Show RunSheets', isOverlaid)}
          {box('autoUpdate', 'Auto Follow')}
        </div>
        <div className="grid max-w-100 grid-cols-2 gap-2">
          <SelectFieldSingle control={control} name="units" label="Units" options={unitOptions} />
          <NumberField
            control={control}
            name="gapTimeMinutes"
            label="Gap Time (min)"
            unit="min"
            min={0}
            step={1}
            toolTipText="Gap after which the constant line of weather data should be interrupted (minutes)"
          />
        </div>
      </ConfigSection>
      <PlainButton type="submit" variant="primary" skipBase className="w-fit">
        Apply
      </PlainButton>
    </CustomForm>
  );
}
