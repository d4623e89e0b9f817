/*
 * Lets one choose where an issue was found, from race series down to run sheet, each select
 * offering what fits the choices above it. The choices live in the form: they are watched here,
 * and the options for season, event, session and contestant are worked out from the loaded race
 * series. Run sheets are the exception and are fetched for the chosen session and contestant.
 * Fields that depend on one another are tied together by placeChain.
 */
import { useMemo } from 'react';
import { useFormContext, useWatch } from 'react-hook-form';
import { useGetRunSheetInfoForIssueManagerPageQuery } from '../../api/generated/operations/GetRunSheetInfoForIssueManagerPage.ts';
import { Section } from '../../records/Section.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { useDependentFields } from '../../ui/form/useDependentFields.ts';
import type { IssueValues } from '../issue.ts';
import { ChoiceField } from './ChoiceField.tsx';
import { placeChain, placeOptions } from './event-choices.ts';
import type { RaceSeries } from './useIssueChoices.ts';

interface IssueEventSelectionProps {
  /**
   * Undefined until loaded; the selects are not mounted before that.
   */
  raceSeries?: RaceSeries[];
  isError: boolean;
}

/** Where an issue was found. */
export function IssueEventSelection({ raceSeries, isError }: IssueEventSelectionProps) {
  // Called out here rather than in Selects, so it is in force while the race series are still
  // loading. The cast keeps the compiler from comparing placeChain with the form's fields.
  useDependentFields(useFormContext<IssueValues>(), placeChain as never);
  return (
    <Section title="Event Selection">
      {raceSeries ? <Selects raceSeries={raceSeries} /> : <DataState data={undefined} isError={isError} />}
    </Section>
  );
}

/**
 * The order matters: Selects takes the watched values apart by position, so a name added or moved
 * here must be added or moved there too. Being constant, it also gives the watched values their
 * types one by one.
 */
const places = ['raceSeriesID', 'seasonID', 'eventID', 'sessionID', 'contestantIDs', 'runSheetID'] as const;

/**
 * A select whose list is empty is disabled, and its placeholder says why. With a race series
 * chosen that has no seasons, both texts of Season are rendered, and the first, "no seasons in
 * race series", is the one that shows. Once a season is chosen the placeholders are gone, so it
 * can be exchanged but not emptied.
 */
function Selects({ raceSeries }: { raceSeries: RaceSeries[] }) {
  const [raceSeriesID, seasonID, eventID, sessionID, contestantIDs, runSheetID] = useWatch<IssueValues, typeof places>({
    name: places,
  });
  // The session isn't needed here, since nothing in these lists depends on it. Choosing one leaves
  // the lists as they are.
  const { seasons, events, sessions, contestants } = useMemo(
    () => placeOptions(raceSeries, { raceSeriesID, seasonID, eventID }),
    [raceSeries, raceSeriesID, seasonID, eventID],
  );
  // The form keeps a list, but the select puts at most one contestant into it.
  const contestantID = contestantIDs?.[0];
  // Fetched as soon as there is a session. Without a contestant the filter asks for those in an
  // empty list, with one for those in a list of one.
  const { data } = useGetRunSheetInfoForIssueManagerPageQuery(
    { filter: { sessionID, _operators: { contestantID: { in: contestantID ? [contestantID] : [] } } } },
    { enabled: !!sessionID },
  );
  // Without a session the list is empty, whatever the query still holds.
  const runSheets = (sessionID && data?.runSheets?.items) || [];
  return (
    <div className="grid grid-cols-2 gap-x-2 gap-y-2 @lg:grid-cols-3 @4xl:grid-cols-6">
      <ChoiceField name="raceSeriesID" label="Project">
        <option value="">---select a race series---</option>
        <Named of={raceSeries} />
      </ChoiceField>
      <ChoiceField name="seasonID" label="Season" disabled={!seasons.length}>
        <Placeholders
          of={seasonID}
          texts={[
            raceSeriesID && !seasons.length && 'no seasons in race series',
            raceSeriesID ? '---select a season---' : ' <---select a race series',
          ]}
        />
        <Named of={seasons} />
      </ChoiceField>
      <ChoiceField name="eventID" label="Event" disabled={!events.length}>
        <Placeholders
          of={eventID}
          texts={[
            seasonID && !events.length && 'no events in series',
            seasonID ? '---select an event---' : ' <---select a season',
          ]}
        />
        <Named of={events} />
      </ChoiceField>
      <ChoiceField name="sessionID" label="Session" disabled={!sessions.length}>
        <Placeholders
          of={sessionID}
          texts={[
            eventID && !sessions.length && 'no sessions in event',
            eventID ? '---select a session---' : ' <---select an event',
          ]}
        />
        <Named of={sessions} />
      </ChoiceField>
      <ChoiceField name="contestantIDs" label="Contestant" isList disabled={!sessionID || !contestants.length}>
        {/* The only one of these that can be taken back by itself. */}
        <option value="">
          {!sessionID
            ? '<---select a session'
            : contestants.length
              ? '---select a contestant---'
              : 'no contestants in season'}
        </option>
        <Named of={contestants.map(({ _id, startNumber }) => ({ _id, name: startNumber }))} />
      </ChoiceField>
      <ChoiceField name="runSheetID" label="RunSheet" disabled={!sessionID || !runSheets.length}>
        <Placeholders
          of={runSheetID}
          texts={[
            !contestantID && ' <---select a contestant',
            !runSheets.length && 'no runsheet in contestant',
            contestantID && '---select a runsheet---',
          ]}
        />
        <Named of={runSheets.flatMap((run) => (run ? { _id: run._id, name: run.NRun } : []))} />
      </ChoiceField>
    </div>
  );
}

/**
 * The id becomes the value and the name the text, so an entry whose name is null gives an option
 * without text.
 */
const Named = ({ of }: { of: readonly { _id: string; name: string | number | null }[] }) =>
  of.map(({ _id, name }) => (
    <option key={_id} value={_id}>
      {name}
    </option>
  ));

/** What a select says while nothing is chosen: the first of the texts shows. */
const Placeholders = ({ of: chosen, texts }: { of: unknown; texts: unknown[] }) =>
  !chosen &&
  texts.map(
    (text) =>
      typeof text === 'string' &&
      text && (
        <option key={text} value="">
          {text}
        </option>
      ),
  );
