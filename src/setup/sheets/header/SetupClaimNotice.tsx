/*
 * Shows up to two notices about a setup: an offer to claim it for a team, and a statement that it
 * can't be edited. They are decided separately, so both can appear at once. Whether editing is
 * possible comes from the setup context; the login's role, user and team only serve to explain it
 * here.
 */
import { useClaimCarSetupMutation } from '../../../api/generated/operations/ClaimCarSetup.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { getTeamID, getUserID, hasRequiredRoles, hasRequiredTeam } from '../../../frame/base/loginChecks.ts';
import { Button } from '../../../ui/Button.tsx';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';
import { setupQueries } from '../../runtime/setupQueries.ts';
import { chiefs, engineers } from '../car.ts';

/** Offers a setup without a team to those who may take it, and says why the sheet can't be edited. */
export function SetupClaimNotice() {
  const id = useSetupContext(({ carSetup }) => carSetup?._id);
  const teamID = useSetupContext(({ carSetup }) => carSetup?.teamID);
  const engineerID = useSetupContext(({ carSetup }) => carSetup?.engineerID);
  const userCanEdit = useSetupContext((view) => view.userCanEdit);
  const claim = useWrite({
    useMutation: useClaimCarSetupMutation,
    failed: 'Unable to claim the setup',
    refresh: setupQueries(id),
  });
  // Each check gives a sentence or something falsy, which the filter drops. Several can apply: a
  // car engineer of team red who opens a setup of team blue made by somebody else reads two. None
  // may apply, as for an admin with a locked setup; then only the bold line is shown.
  const reasons = [
    !hasRequiredRoles([...engineers, 'SETUP_REVIEWER']) &&
      'Your account role needs to be car engineer, chief engineer or admin to be able to edit setupSheets.',
    hasRequiredRoles(['CAR_ENGINEER']) &&
      engineerID !== getUserID() &&
      'You can only edit the setupSheets you created.',
    teamID && !hasRequiredTeam(teamID, false) && 'This setup sheet belong to an other team.',
  ].filter(Boolean);
  // The offer needs a loaded setup without a team, a user who has a team, and a chief's role.
  return (
    <>
      {id && !teamID && getTeamID() && hasRequiredRoles(chiefs) && (
        <WarningMessage level="yellow" condensed isFixed isFullWidth classNames="mb-1 print:hidden">
          <span className="mr-3">
            This setupSheet has no team assigned. If this belongs to your team, you can claim it.
          </span>
          <Button condensed disabled={claim.isPending} onClick={() => claim.start({ carSetupID: id })}>
            Claim SetupSheet
          </Button>
        </WarningMessage>
      )}
      {!userCanEdit && (
        <WarningMessage level="neutral" condensed="px-2 py-1" isFixed isFullWidth classNames="mb-1 print:hidden">
          <div>
            <b>Not editable</b>
            {reasons.map((reason) => (
              <p key={String(reason)}>{reason}</p>
            ))}
          </div>
        </WarningMessage>
      )}
    </>
  );
}
