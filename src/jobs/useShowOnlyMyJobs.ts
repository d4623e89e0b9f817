import { useState } from 'react';
import { useGetShowMyJobsDefaultValueQuery } from '../api/generated/operations/GetShowMyJobsDefaultValue.ts';
import { getUserID } from '../frame/base/loginChecks.ts';

/** The switch that hides the jobs of others. Where the person's setting counts, it begins anew with every change of it. */
export function useShowOnlyMyJobs(followsSetting: boolean) {
  const id = getUserID();
  const { data } = useGetShowMyJobsDefaultValueQuery({ id: id ?? '' }, { enabled: !!id && followsSetting });
  const setting = followsSetting && !!data?.person?.behaviour?.showMyJobsOnRunSheetDefault;
  const [own, setOwn] = useState<{ setting: boolean; isOn: boolean }>();
  const isOn = !!id && (own?.setting === setting ? own.isOn : setting);
  return [isOn, (next: boolean) => setOwn({ setting, isOn: next })] as const;
}

/** Given to the person, or to nobody ever. */
export const isMine = ({ assigneeIDs }: { assigneeIDs?: readonly (string | null)[] | null }) =>
  !assigneeIDs || assigneeIDs.includes(getUserID() ?? '');
