/*
 * Renders the settings of a report's overview page, the debriefs of the event and its sessions,
 * and the page's notes. Two kinds of data meet here: fields of the report configuration go up
 * through onChange as a whole new configuration, while engineers and authors belong to the event
 * and are saved by their own hooks. The list of people feeds both person selects and decides which
 * stored ids count as engineers. A warning below the settings follows the selected contestants and
 * names one that has no colour.
 */
import { useMemo } from 'react';
import { present } from '../../domain/guards.ts';
import { sortBySessionStartTime } from '../../domain/sorting.ts';
import { contestantsPaths } from '../../frame/base/paths.ts';
import { usePageOpener } from '../../frame/usePageOpener.ts';
import { Button } from '../../ui/Button.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { EventDebriefEditor, ReportSessionDebriefEditor } from '../debriefs/DebriefEditor.tsx';
import { NotesTitleInput } from './NotesTitleInput.tsx';
import { PageNotes } from './PageNotes.tsx';
import { type ReportPageProps, withPage } from './page-props.ts';
import { SettingsRow } from './SettingsRow.tsx';
import { useEventEngineers, useReportAuthors, useReportPeople } from './useEventPeople.ts';

/**
 * Value of the parent entry above the contestants. It can turn up among the chosen ids, so the
 * onChange of the select strips it: ['all', 'a', 'b'] is stored as ['a', 'b'], and the
 * configuration keeps contestant ids alone.
 */
const ALL = 'all';

export function ReportOverviewPageConfigurator(props: ReportPageProps) {
  const { event, reportConfig, onChange } = props;
  const { active, noteTitle, showFuelConsumption } = reportConfig.pageConfigs.overview;
  // Lays the given fields over the overview part and hands up the whole configuration. It starts
  // from the reportConfig of this render, so of two calls made in the same render the second
  // configuration would lack the first one's field.
  const change = (fields: Partial<typeof reportConfig.pageConfigs.overview>) =>
    onChange(withPage(reportConfig, 'overview', fields));

  const contestants = useMemo(() => present(event.season?.contestants), [event.season]);
  const cars = useMemo(
    () => [
      {
        label: 'All Contestants',
        value: ALL,
        children: contestants.map(({ _id, startNumber }) => ({ label: startNumber ?? '', value: _id })),
      },
    ],
    [contestants],
  );
  const { data: people = [], isPending } = useReportPeople();
  // Empty until the people have loaded. Until then the engineers hook shows nobody and counts
  // every stored participant as one to keep.
  const offered = useMemo(() => people.map(({ value }) => value), [people]);
  const { engineers, setEngineers, isSaving } = useEventEngineers(event, offered);
  const { authors, setAuthors, isSaving: isSavingAuthors } = useReportAuthors(event);
  // Stored authors who are not among the people on offer, which before that list has loaded means
  // all of them. They are added to the options so that their ids still have a label and a new
  // choice can look up their names.
  const formerAuthors = authors.filter(({ personID }) => !offered.includes(personID));
  const authorOptions = [...people, ...formerAuthors.map(({ personID, name }) => ({ label: name, value: personID }))];
  // Authors are saved with id and name, but the select gives back ids alone, so the name is found
  // here. An empty label is treated like a missing person: both give 'Unknown'.
  const nameOf = (id: string) => authorOptions.find(({ value }) => value === id)?.label || 'Unknown';

  const sessions = useMemo(() => present(event.sessions).sort(sortBySessionStartTime('asc')), [event.sessions]);
  return (
    <div className="flex flex-col gap-4">
      <SettingsRow>
        <div className="flex flex-col gap-1">
          <StyledCheckBox label="Enable" checked={active} onChange={() => change({ active: !active })} />
          <StyledCheckBox
            label="Show fuel consumption"
            checked={showFuelConsumption}
            onChange={() => change({ showFuelConsumption: !showFuelConsumption })}
          />
        </div>
        <PlainCustomSelect
          select="multiple"
          label="Contestants"
          className="w-36"
          options={cars}
          value={reportConfig.selectedContestants}
          onChange={(ids) => onChange({ ...reportConfig, selectedContestants: ids.filter((id) => id !== ALL) })}
          selectingParentSelectsChildren
        />
        <PlainCustomSelect
          select="multiple"
          multipleBadgesLayout="multi-line"
          label="Event Engineers"
          className="min-w-72 max-w-120 flex-1"
          options={people}
          value={engineers}
          onChoose={setEngineers}
          loading={isPending || isSaving}
        />
        <PlainCustomSelect
          select="multiple"
          multipleBadgesLayout="multi-line"
          label="Author"
          className="min-w-52 max-w-96 flex-1"
          options={authorOptions}
          value={authors.map(({ personID }) => personID)}
          onChoose={(ids) => setAuthors(ids.map((personID) => ({ personID, name: nameOf(personID) })))}
          loading={isPending || isSavingAuthors}
        />
        <NotesTitleInput value={noteTitle} onChange={(noteTitle) => change({ noteTitle })} />
      </SettingsRow>
      <MissingColour contestants={contestants} selected={reportConfig.selectedContestants} />
      <div className="flex gap-6 max-lg:flex-col">
        <section className="flex min-w-0 flex-1 flex-col gap-2">
          <h2 className="text-lg font-semibold text-strong">Event & Session Debrief</h2>
          <EventDebriefEditor key={event._id} event={event} />
          {sessions.map((session) => (
            <ReportSessionDebriefEditor key={session._id} eventID={event._id} session={session} />
          ))}
        </section>
        <PageNotes {...props} page="overview" heading="Overview Notes" />
      </div>
    </div>
  );
}

interface MissingColourProps {
  contestants: readonly { _id: string; startNumber: string | null; color: string | null }[];
  selected: readonly string[];
}

/** By its colour a car is known in all plots of the report. */
function MissingColour({ contestants, selected }: MissingColourProps) {
  const openPage = usePageOpener();
  // The first selected contestant without a colour, where null and an empty string both count as
  // none. If several lack one, the next is named once this one has its colour. With nothing
  // selected there is no warning.
  const contestant = contestants.find(({ _id, color }) => selected.includes(_id) && !color);
  if (!contestant) return null;
  // Checked before the button is drawn: without a way to open the contestant's page, the warning
  // text stands alone.
  const open = openPage(contestantsPaths.getIdPath({ id: contestant._id }));
  return (
    <WarningMessage level="yellow" condensed classNames="mx-0 gap-2">
      Contestant "{contestant.startNumber}" is missing a color
      {open && (
        <Button condensed onClick={open}>
          Set Color
        </Button>
      )}
    </WarningMessage>
  );
}
