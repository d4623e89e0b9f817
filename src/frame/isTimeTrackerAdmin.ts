import { useGetPersonInfoQuery } from '../api/generated/operations/GetPersonInfo.ts';
import { useWhoAmIQuery } from '../api/generated/operations/WhoAmI.ts';
import { whileInSight } from '../api/whileInSight.ts';

/** A hook: may the signed-in person approve everybody's time sheets? No while that isn't known. */
export function isTimeTrackerAdmin(): boolean {
  const id: string | undefined = useWhoAmIQuery().data?.whoami?.claims?.sub;
  const { data } = useGetPersonInfoQuery({ id: id ?? '' }, { enabled: !!id, ...whileInSight });
  return !!data?.person?.isTimeTrackerAdmin;
}
