/*
 * Loads the logged-in person and hands over to `ProfileForm` as soon as the data is complete
 * enough to be saved back. Until then it shows a logout button beside a loading, error or missing
 * state.
 */
import { useGetPersonInfoForProfilePageQuery } from '../api/generated/operations/GetPersonInfoForProfilePage.ts';
import { useAuth } from '../frame/AuthContext.tsx';
import { getUserID } from '../frame/base/loginChecks.ts';
import { Button } from '../ui/Button.tsx';
import { DataState } from '../ui/DataState.tsx';
import { ProfileForm } from './ProfileForm.tsx';
import type { ProfilePerson } from './profileUpdate.ts';

/** What this machine keeps of a person has no secrets in it, and a save without them would delete them. */
const isWhole = ({ canopyCredentials }: ProfilePerson) => !canopyCredentials || 'clientSecret' in canopyCredentials;

export function ProfilePage() {
  const { signout } = useAuth();
  const id = getUserID();
  // Hooks must run on every render, so a missing id becomes an empty text here and `enabled` keeps
  // the request from being sent.
  const { data, isError, isPending } = useGetPersonInfoForProfilePageQuery({ id: id ?? '' }, { enabled: !!id });
  const person = data?.person;
  // This comes before the error check, so a whole person stays editable even if a later refetch
  // fails.
  if (id && person && isWhole(person)) return <ProfileForm id={id} person={person} />;

  // A person without the secret counts as still loading, unless the query failed. `DataState` then
  // gets `undefined` for loading or error, and `null` when the query succeeded but found nobody,
  // which brings up the `missing` text.
  const isLoading = isPending || (!!person && !isError);
  return (
    <div className="flex items-center gap-4 p-2">
      <Button onClick={signout}>Logout</Button>
      <DataState
        data={isLoading || isError ? undefined : null}
        isError={isError}
        missing="Unable to fetch your profile."
        className="m-0"
      />
    </div>
  );
}
