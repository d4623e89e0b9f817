import { useGetCurrentUserInfoQuery } from '../api/generated/operations/GetCurrentUserInfo.ts';
import { useAuth } from './AuthContext.tsx';
import { getUserID } from './base/loginChecks.ts';

/** The signed-in person's record; asks nothing while nobody is signed in. */
export function useCurrentUser() {
  const { isLoggedIn } = useAuth();
  const id = getUserID();
  return { query: useGetCurrentUserInfoQuery({ id: id ?? '' }, { enabled: !!id && isLoggedIn }) };
}
