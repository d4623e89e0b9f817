/*
 * Lets time-tracker admins pick a period and download its hours as csv. The page holds the period,
 * starting with the current week, and passes it to the downloads only while its ends are in order.
 * Three queries supply projects, own entries and the approvers with their people; the buttons
 * appear once all have answered and the person is found among the approvers. Rows are built in the
 * browser when a button is clicked.
 */
import { useState } from 'react';
import { useGetAllTimeSheetEntriesForTimePeriodQuery } from '../../api/generated/operations/GetAllTimeSheetEntriesForTimePeriod.ts';
import { useGetTimeSheetEntriesForTimePeriodForAllTimeApproveesQuery } from '../../api/generated/operations/GetTimeSheetEntriesForTimePeriodForAllTimeApprovees.ts';
import { present } from '../../domain/guards.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { Input } from '../../ui/Input.tsx';
import { Download } from '../../ui/icons.ts';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { addDays, dayKeysOf, presentMonday, utcFrameOf } from '../hours/days.ts';
import { TimeTrackerAdminsOnly } from '../hours/TimeTrackerAdminsOnly.tsx';
import { useProjects } from '../hours/useProjects.ts';
import { useSavedHours } from '../hours/useSavedHours.ts';
import { useWhileAway } from '../hours/useWhileAway.ts';
import { approveeHeadings, buildApproveeExportRows, csvOf, ownRows } from './export-rows.ts';

export const TimesheetExportPage = () => (
  <TimeTrackerAdminsOnly>
    <Exports />
  </TimeTrackerAdminsOnly>
);

function Exports() {
  const [monday, setMonday] = useState(presentMonday);
  // Unset until a field is changed. From then on it holds both ends, including the one that wasn't
  // touched.
  const [chosen, choose] = useState<{ from: string; until: string }>();
  // Moves an untouched page on to the new week; a period that somebody has chosen is left alone.
  useWhileAway(() => chosen || setMonday(presentMonday()));
  // Both ends are included, so six days are added: Monday the 14th gives Sunday the 20th.
  const { from, until } = chosen ?? { from: monday, until: addDays(monday, 6) };
  // The fields read their default value only when mounted, so `monday` in their keys makes them
  // show a new week. Choosing a day leaves the keys alone, which keeps the focus while typing. The
  // ends are compared as text, which works because ISO dates sort by time.
  return (
    <div className="flex flex-col items-start gap-4">
      <PageTitleHeader title="Export Timesheets" />
      <div className="flex flex-wrap items-center gap-x-6 gap-y-2">
        <DayField key={`from ${monday}`} label="From: " day={from} setDay={(from) => choose({ from, until })} />
        <DayField
          key={`until ${monday}`}
          label="Until (including): "
          day={until}
          setDay={(until) => choose({ from, until })}
        />
      </div>
      {from > until ? (
        <WarningMessage
          classNames="mx-0"
          text="Invalid date range. The from date must be before or equal to the end date."
        />
      ) : (
        <Downloads from={from} until={until} />
      )}
    </div>
  );
}

interface DayFieldProps {
  label: string;
  day: string;
  setDay: (day: string) => void;
}

/**
 * A date input takes only the `2026-12-14` part of a day.
 */
const fieldText = (day: string) => day.slice(0, 10);

/** Holds its own text: a year is no year until its last digit is typed. What was left unfinished or empty means no day. */
const DayField = ({ label, day, setDay }: DayFieldProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the control is inside
  <label className="flex items-center gap-2 whitespace-nowrap">
    {label}
    <Input
      type="date"
      defaultValue={fieldText(day)}
      onChange={({ target }) => {
        const { value, validity } = target;
        // Typing 2026 passes through years like 0002 and 0202, which stay below 1900 and go no
        // further. An emptied field parses to NaN and fails the comparison too.
        if (Number.parseInt(value, 10) >= 1900 && validity.valid) setDay(`${value}T08:00:00.000Z`);
      }}
      onBlur={({ target }) => {
        if (target.validity.rangeOverflow) showErrorNotification('A year has four digits');
        // The input is uncontrolled, so the last accepted day has to be written back by hand.
        target.value = fieldText(day);
      }}
    />
  </label>
);

function Downloads({ from, until }: { from: string; until: string }) {
  useSavedHours();
  const { firstDay, lastDay } = utcFrameOf(from, until);
  // Long periods of many persons are too much to keep on this machine.
  const unstored = { meta: { isNotStored: true }, gcTime: 60_000 };
  const projects = useProjects();
  // With this `gcTime` an answer that is no longer in use leaves memory after a minute.
  const own = useGetAllTimeSheetEntriesForTimePeriodQuery({ tStart: firstDay, tEnd: lastDay }, unstored);
  const people = useGetTimeSheetEntriesForTimePeriodForAllTimeApproveesQuery(
    { tStartAfter: firstDay, tStartBefore: lastDay },
    unstored,
  );
  const approvers = present(people.data?.people?.items);
  const me = approvers.find(({ _id }) => _id === getUserID());
  // If all three answers are there, only `me` can be lacking: `null` then stands for the missing
  // person, while `undefined` stands for loading or failure.
  if (!projects.data || !own.data || !me)
    return (
      <DataState
        data={people.data && own.data && projects.data ? null : undefined}
        isError={projects.isError || own.isError || people.isError}
        missing="The server doesn't name you among its persons."
        loading="Please wait - Loading data"
        className="m-0 p-0"
      />
    );

  const all = projects.data;
  // These keys decide the rows, so a day without entries is still written.
  const days = dayKeysOf(from, until);
  const save = (rows: string[][]) => downloadFile('timesheet-export.csv', csvOf(rows), 'text/csv');
  // One heading row, then the rows of each approver in turn. A person listed under two approvers
  // is therefore written once for each.
  const saveFor = (some: typeof approvers) =>
    save([approveeHeadings(all), ...some.flatMap((approver) => buildApproveeExportRows(days, all, approver))]);
  return (
    <div className="flex flex-wrap gap-2">
      <Button icon={Download} onClick={() => save(ownRows(days, all, present(own.data.timeSheetEntries?.items)))}>
        Download my timetracking data as csv
      </Button>
      <Button icon={Download} onClick={() => saveFor([me])}>
        Download admin export as csv
      </Button>
      <Button icon={Download} onClick={() => saveFor(approvers)}>
        Download all user data as csv
      </Button>
    </div>
  );
}
