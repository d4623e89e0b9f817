/*
 * Draws the basic fields of a track: name, acronym, time zone and altitude. The zone names come
 * from the tzdb package, and the form around it must provide the react-hook-form context.
 */
import timeZones from '@vvo/tzdb/time-zones-names.json';
import { useWatch } from 'react-hook-form';
import { besideField } from '../../ui/besideField.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';

const listOfZones = 'https://en.wikipedia.org/wiki/List_of_tz_database_time_zones';

export function TrackFormFields() {
  // Watched so that the options follow the form's value. A stored name that the package lacks is
  // put in front of the list; without its own option the select could not show it.
  const zone = useWatch({ name: 'timeZone' });
  // A track may still have a zone under a name that has been replaced since.
  const zones = !zone || timeZones.includes(zone) ? timeZones : [zone, ...timeZones];
  return (
    <>
      <InputFormField name="name" label="Name" required />
      <InputFormField name="acronym" label="Acronym" required />
      <InputFormField
        name="timeZone"
        as="select"
        required
        label={
          <>
            Time Zone (
            <a
              href={listOfZones}
              target="_blank"
              rel="noreferrer"
              {...besideField}
              className="text-accent hover:underline"
            >
              list of names
            </a>
            )
          </>
        }
      >
        <option value="">{'\u00a0'}</option>
        {zones.map((name) => (
          <option key={name}>{name}</option>
        ))}
      </InputFormField>
      <InputFormField name="altitude" label="Altitude (m)" unit="m" as="number" step="any" />
    </>
  );
}
