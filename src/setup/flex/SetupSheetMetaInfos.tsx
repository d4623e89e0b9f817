/*
 * Shows a line of small print about the setup: its id with a copy button, the team that owns it,
 * and who changed it when. The setup comes from the shared context, and its run leads by a query
 * to the event, whose time zone the times are given. Changing the team starts one of two writes,
 * which both name the setup's queries to be refreshed.
 */
import { useAssignTeamMutation } from '../../api/generated/operations/AssignTeam.ts';
import { useGetRunSheetEventInfoQuery } from '../../api/generated/operations/GetRunSheetEventInfo.ts';
import { useUnclaimCarSetupMutation } from '../../api/generated/operations/UnclaimCarSetup.ts';
import { useWrite } from '../../api/useWrite.ts';
import { OwningTeamSelect } from '../../championship/master-data/OwningTeamSelect.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { useCalculateTZEvent } from '../../ui/domain/track-time-zones.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { Copy } from '../../ui/icons.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { setupQueries } from '../runtime/setupQueries.ts';

/** The setup's id and owner, and when it was last changed. */
export function SetupSheetMetaInfos() {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  // The empty string satisfies the query's type when there is no run; the enabled flag keeps that
  // request from being sent.
  const runSheetID = useSetupFlexContext(({ carSetup }) => carSetup?.runSheetID) ?? '';
  const editor = useSetupFlexContext(({ carSetup }) => carSetup?.lastModifiedBy?.name);
  const updatedAt = useSetupFlexContext(({ carSetup }) => carSetup?.updatedAt);
  const createdAt = useSetupFlexContext(({ carSetup }) => carSetup?.createdAt);
  const { data } = useGetRunSheetEventInfoQuery({ id: runSheetID }, { enabled: !!runSheetID });
  // The event is unknown until the run's data arrives, so this is first called with undefined.
  const { trackTZ } = useCalculateTZEvent({ eventID: data?.runSheet?.session?.event?._id });
  const { laptopZone } = useClock();
  // This return must stay below all the hooks, because React needs the same hooks in the same
  // order on each render, with or without a setup.
  if (!id) return null;
  // A setup that no run has is on no track.
  const time = { useUserPreference: true, trackTimeZone: runSheetID ? trackTZ : laptopZone };
  return (
    <div className="flex min-h-5 grow flex-wrap items-center gap-x-2 text-xs text-muted">
      <span>Setup: {id}</span>
      <IconButton
        small
        icon={Copy}
        label="Copy the setup's ID to the clipboard"
        onClick={() => void navigator.clipboard.writeText(id)}
      />
      <span className="ml-2">Team:</span>
      <div className="w-36">
        <SetupTeam id={id} />
      </div>
      <span className="ml-auto">
        Last Modified: {editor} @ <DisplayTime dateTime={updatedAt} {...time} />
      </span>
      <span>
        Created At: <DisplayTime dateTime={createdAt} {...time} />
      </span>
    </div>
  );
}

/** Whoever may edit the setup may give it to another team. */
function SetupTeam({ id }: { id: string }) {
  const teamID = useSetupFlexContext(({ carSetup }) => carSetup?.teamID);
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  // Both writes share the failure text and the queries to refresh, since either one changes the
  // same team field.
  const texts = { failed: 'Unable to change the team', refresh: setupQueries(id) };
  // Used when a team is chosen. Choosing none goes to the unclaim write instead, which needs only
  // the setup's id.
  const assign = useWrite({ useMutation: useAssignTeamMutation, ...texts });
  const unclaim = useWrite({ useMutation: useUnclaimCarSetupMutation, ...texts });
  return (
    <OwningTeamSelect
      teamID={teamID}
      isEditable={userCanEdit}
      onChoose={(chosen) =>
        chosen ? assign.start({ type: 'CARSETUP', teamID: chosen, objectID: id }) : unclaim.start({ carSetupId: id })
      }
    />
  );
}
