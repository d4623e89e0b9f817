/*
 * Lets a person choose the time zone and the date format, with a live preview. Each choice is
 * written twice: to the local settings and to the profile form's field, from where the form's save
 * sends it. The preview reads the form fields, so it follows a choice before anything is saved.
 */
import { config_default } from '../frame/base/settings.ts';
import { ChoiceButtons } from '../ui/ChoiceButtons.tsx';
import { DisplayTime } from '../ui/domain/DisplayTime.tsx';
import { type TimeZoneSelect, useClock } from '../ui/domain/useClock.ts';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../ui/stateful-form/StatefulForm.tsx';

/**
 * `value` is what gets stored and sent, while `label` is only display: `LAPTOP` reads
 * "Laptop/User".
 */
const zones: { value: TimeZoneSelect; label: string; toolTip: string }[] = [
  { value: 'UTC', label: 'UTC', toolTip: 'Shows the current date and time in Coordinated Universal Time (UTC)' },
  { value: 'TRACK', label: 'TRACK', toolTip: 'Shows the time based on the track location' },
  { value: 'LAPTOP', label: 'Laptop/User', toolTip: "Shows times in your device's local timezone." },
];
/**
 * Each option shows today's date in its own format: 31 March starts with 31/03 under `en-GB` and
 * with 3/31 under `en-US`.
 */
const timeLocaleOptions = ['en-GB', 'en-US', 'de-DE', 'fr-FR', 'it-IT'];

/** Both choices hold at once on this machine, and with the next save on the others. */
export function TimeZonePreference() {
  const zone = useStatefulField('behaviour.timezoneSelect');
  const locale = useStatefulField('behaviour.timeLocale');
  const { preference } = useClock();
  // Taken anew on each render and shared by the options and the preview, so both show the same
  // moment.
  const now = new Date();
  // No track is at hand here, so the preview passes UTC as the track's zone.
  return (
    <>
      <h3 className="text-xs text-muted">Time Zone</h3>
      <ChoiceButtons
        label="Choose a time zone preference"
        choices={zones}
        // Who has chosen none sees which one holds.
        value={zone.value || preference}
        onChange={(value) => {
          config_default.set('timezone.preference', value);
          // Without this the choice would stay on this machine, since the save reads only the
          // form's values.
          zone.onChange(value);
        }}
      />
      <div className="grid grid-cols-2 items-start gap-4">
        <InputFormField
          as="select"
          name="behaviour.timeLocale"
          label="Time Locale"
          toolTip="Controls how dates and times are formatted (day/month order, 24h vs 12h). Leave empty to use the default (de-DE)."
          onChange={(event) => {
            // The empty option stores an empty text here. In the save it also stays an empty text,
            // as `profileUpdate` turns only `timezoneSelect` of `behaviour` into `null`.
            config_default.set('timezone.timeLocale', event.target.value);
            locale.onChange(event.target.value);
          }}
        >
          <option value="" />
          {timeLocaleOptions.map((option) => (
            <option key={option} value={option}>
              {option} ({now.toLocaleDateString(option)})
            </option>
          ))}
        </InputFormField>
        <div>
          <h3 className="mb-1 text-xs text-muted">Preview:</h3>
          <div className="flex h-7 items-center">
            <DisplayTime
              dateTime={now}
              useUserPreference
              userTimeZoneSelect={zone.value}
              userTimeLocale={locale.value}
              trackTimeZone="UTC"
              showSeconds
            />
          </div>
        </div>
      </div>
    </>
  );
}
