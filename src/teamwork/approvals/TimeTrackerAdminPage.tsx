/*
 * Shows a week of hours as a stack of grids, one per person or one per project, in which entries,
 * days or whole weeks are approved. `Approvals` holds the choices of the header: the week, the
 * grouping and the filter. `Grids` loads projects, approvees and their sheets for that week and
 * shares them through `ApprovalsProvider`, so the cells read them without props. Approving a whole
 * week takes another way: it comes back up through `approveAll`, where the grouping decides which
 * ids are persons and which are projects.
 */
import { useCallback, useState } from 'react';
import { useNavigate } from 'react-router';
import { whileInSight } from '../../api/whileInSight.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { timetrackerProjectsPaths } from '../../frame/base/paths.ts';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { projectRoles, TimeTrackerAdminsOnly } from '../hours/TimeTrackerAdminsOnly.tsx';
import { useProjects } from '../hours/useProjects.ts';
import { useSavedHours } from '../hours/useSavedHours.ts';
import { type TimesheetNavigation, useTimesheetNavigation } from '../hours/useTimesheetNavigation.ts';
import { HoursHint, WeekNavigation } from '../hours/WeekNavigation.tsx';
import { ApprovalsProvider, type Grouping, groupings, type Named } from './approvals-view.ts';
import { NoApprovees } from './NoApprovees.tsx';
import { TimesheetApprovalGrid } from './TimesheetApprovalGrid.tsx';
import { useApproval } from './useApproval.ts';
import { useApproveeSheets } from './useApproveeSheets.ts';
import { useGrouping } from './useGrouping.ts';

/**
 * `Approvals` is a component of its own so that its hooks, and the loading they start, run only
 * once the guard renders its children.
 */
export const TimeTrackerAdminPage = () => (
  <TimeTrackerAdminsOnly>
    <Approvals />
  </TimeTrackerAdminsOnly>
);

/** The hours of everybody whom the signed-in person looks after. */
function Approvals() {
  // Called once and passed down, so the header and the grids can't be on different weeks.
  const navigation = useTimesheetNavigation();
  const { grouping, setGrouping } = useGrouping();
  // Plain state: the filter is off again whenever the page is opened anew.
  const [onlyWithHours, setOnlyWithHours] = useState(false);
  const navigate = useNavigate();
  return (
    <div className="flex flex-col gap-3">
      <header className="sticky -top-2 z-10 -mt-2 flex flex-wrap items-center gap-2 border-b border-line bg-page py-2">
        <PageTitleHeader title="Time Tracker Admin" />
        <WeekNavigation navigation={navigation} />
        <span className="flex items-center gap-2">
          <label htmlFor="hours-grouping" className="whitespace-nowrap">
            Group by:
          </label>
          <StyledSelectSmall
            id="hours-grouping"
            className="w-24"
            value={grouping}
            onChange={({ target }) => setGrouping(target.value as Grouping)}
          >
            {Object.entries(groupings).map(([key, label]) => (
              <option key={key} value={key}>
                {label}
              </option>
            ))}
          </StyledSelectSmall>
        </span>
        <HoursHint />
        <StyledCheckBox
          label="Only show projects with entries"
          checked={onlyWithHours}
          onChange={({ target }) => setOnlyWithHours(target.checked)}
        />
        {hasRequiredRoles(projectRoles) && (
          <Button className="ml-auto" onClick={() => void navigate(timetrackerProjectsPaths.getIndexPath())}>
            Edit Projects
          </Button>
        )}
      </header>
      <Grids navigation={navigation} grouping={grouping} onlyWithHours={onlyWithHours} />
    </div>
  );
}

interface GridsProps {
  navigation: TimesheetNavigation;
  grouping: Grouping;
  onlyWithHours: boolean;
}

function Grids({ navigation, grouping, onlyWithHours }: GridsProps) {
  const projects = useProjects(whileInSight);
  // `checkSeen` goes straight on to `useApproval`, which ties the approvals to the sheets loaded
  // here.
  const { approvees, sheets, isError, checkSeen } = useApproveeSheets(navigation);
  const { asked, approve, approveWeek } = useApproval(checkSeen);
  // Called for its effect alone; nothing is taken from it.
  useSavedHours();

  const { days, timeFrameToRenderUtc } = navigation;
  // The bounds of the shown week in UTC, renamed to the fields that the approval's filter expects.
  const { firstDay: tStartAfter, lastDay: tStartBefore } = timeFrameToRenderUtc;
  // Has to stay the same function between renders, since each grid builds its context from it and
  // a new one would reach all their cells.
  const approveAll = useCallback(
    ({ _id }: Named, rows: readonly Named[]) => {
      // The group is one id, the rows are many. The grid passes all its rows here, also those
      // hidden by the filter.
      const [group, others] = [[_id], rows.map((row) => row._id)];
      // Grouped by person, group `p1` with rows `j1` and `j2` gives persons `[p1]` and projects
      // `[j1, j2]`; grouped by project the two swap places.
      const [personIDs, projectIDs] = grouping === 'personID' ? [group, others] : [others, group];
      // The computed key makes the grouping itself the name of the filter field, as in `personID:
      // 'p1'`. The second argument spells out the persons, projects and days concerned.
      approveWeek({ tStartAfter, tStartBefore, [grouping]: _id }, { personIDs, projectIDs, days });
    },
    [approveWeek, tStartAfter, tStartBefore, grouping, days],
  );

  // All three must be there before a grid is drawn. `data` is passed as undefined on purpose, so
  // that one finished part doesn't pass for the whole.
  if (!projects.data || !approvees || !sheets)
    return <DataState data={undefined} isError={projects.isError || isError} />;
  // Each grid is a group, and the other list becomes its rows. With 3 persons and 10 projects that
  // makes 3 grids of 10 rows, or 10 grids of 3.
  const [groups, rows] = grouping === 'personID' ? [approvees, projects.data] : [projects.data, approvees];
  if (!groups.length) return <NoApprovees />;
  return (
    <ApprovalsProvider view={{ days: navigation.days, sheets, asked, approve }}>
      {groups.map((group) => (
        <TimesheetApprovalGrid
          key={group._id}
          grouping={grouping}
          group={group}
          rows={rows}
          onlyWithHours={onlyWithHours}
          approveAll={approveAll}
        />
      ))}
    </ApprovalsProvider>
  );
}
