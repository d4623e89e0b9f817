/*
 * Copies a setup with the signed-in person as author, then adds the copy to their own setups. Both
 * requests form one write, so the button has a single pending state and one message for success or
 * failure.
 */
import { fetcher } from '../../api/fetcher.ts';
import { CopyCarSetupDocument } from '../../api/generated/operations/CopyCarSetup.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { getUserID, hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { addOwnSetup, ownSetupQueries } from './ownSetups.ts';

interface CopySetupToProfileButtonProps {
  carSetupID: string;
  carSetupTitle?: string | null;
}

const copyToProfile = inSteps(async ({ carSetupID, carSetupTitle }: CopySetupToProfileButtonProps) => {
  const variables = { srcID: carSetupID, newTitle: carSetupTitle, newAuthorID: getUserID() };
  const { copyCarSetup } = await fetcher(CopyCarSetupDocument, variables)();
  // An answer without an id becomes an error, so that the failure is reported instead of a success
  // and `addOwnSetup` isn't called without a setup.
  if (!copyCarSetup?.newSetupID) throw new Error('The setup was not copied');
  await addOwnSetup(copyCarSetup.newSetupID);
});

export function CopySetupToProfileButton(setup: CopySetupToProfileButtonProps) {
  const copy = useWrite({
    useMutation: copyToProfile,
    done: 'Setup copied to profile',
    failed: 'Unable to copy to profile',
    refresh: ownSetupQueries,
  });
  // The button is disabled while a copy is under way, so a second click can't make another one.
  return (
    <Button
      condensed
      addsOne
      isBesideField
      toolTip="Copy this setup to your user profile"
      isLoading={copy.isPending}
      disabled={copy.isPending || hasRequiredRoles(['READ_ONLY'])}
      onClick={() => copy.start(setup)}
    >
      Copy To Profile
    </Button>
  );
}
