/*
 * Lists weather documents under the name of their event, each with a tick box and a delete button.
 * The documents come in flat and are grouped here; the ticked ids belong to the parent, which gets
 * a whole new array on each change.
 */
import { useMemo } from 'react';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { RemoveWeatherButton } from './RemoveWeatherButton.tsx';
import { ReturnDocName } from './ReturnDocName.tsx';
import type { ListedWeather } from './returnDocLabel.ts';
import { weatherGroups } from './weather-groups.ts';

type WeatherDataSetListProps = {
  documents: readonly ListedWeather[];
  selectedWeatherIDs: readonly string[];
  setSelectedWeatherIDs: (ids: string[]) => void;
  timeZone: string;
};

/** The weather documents of the chosen events, event by event, to be ticked for the plots */
export function WeatherDataSetList({
  documents,
  selectedWeatherIDs,
  setSelectedWeatherIDs,
  timeZone,
}: WeatherDataSetListProps) {
  // This hook has to stay above the early return below, because React needs the same hooks in the
  // same order when the list turns empty.
  const groups = useMemo(() => weatherGroups(documents), [documents]);
  if (!documents.length) return <WarningMessage level="neutral" condensed text="No weather data found" />;
  // Builds a new array and leaves the given one alone. With a and b chosen, ticking c gives a, b,
  // c; unticking a after that gives b, c.
  const toggle = (id: string, isChosen: boolean) =>
    setSelectedWeatherIDs(
      isChosen ? [...selectedWeatherIDs, id] : selectedWeatherIDs.filter((chosen) => chosen !== id),
    );
  // Inside the callback, documents means those of one group and hides the prop of the same name. A
  // document of several events appears once, under its first event, so its id is a sufficient key.
  return groups.map(({ documents, eventID, name }) => (
    <section key={eventID} aria-label={name}>
      <h3 className="text-xs font-semibold wrap-anywhere text-muted">{name}</h3>
      <ul>
        {documents.map((document) => (
          <li key={document._id} className="flex min-h-7 items-center gap-2 border-b border-line-soft last:border-b-0">
            {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is its control */}
            <label className="flex min-w-0 flex-1 cursor-pointer items-center gap-2">
              <CheckBox
                checked={selectedWeatherIDs.includes(document._id)}
                onChange={({ currentTarget }) => toggle(document._id, currentTarget.checked)}
              />
              <ReturnDocName doc={document} timeZone={timeZone} />
            </label>
            <RemoveWeatherButton id={document._id} />
          </li>
        ))}
      </ul>
    </section>
  ));
}
