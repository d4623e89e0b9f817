/*
 * Reads the setups kept by the person who is logged in and offers them as a flat tree. SetupTree
 * puts the choice into `setupID` of the form around it.
 */
import { useMemo } from 'react';
import { useGetUserSetupsQuery } from '../../api/generated/operations/GetUserSetups.ts';
import { notNullish } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { dataStateText } from '../../ui/DataState.tsx';
import { SetupTree } from './SetupTree.tsx';

/** The setups that the person keeps. */
export function UserSetupSelect() {
  const { data, isError } = useGetUserSetupsQuery({ id: getUserID() ?? '' });
  // Null entries are dropped, and a setup without a title stays in the list with an empty label.
  const setups = useMemo(
    () =>
      (data?.person?.userSetups ?? []).filter(notNullish).map(({ _id, title }) => ({ value: _id, label: title ?? '' })),
    [data],
  );
  return (
    <SetupTree
      label="User setups:"
      data={setups}
      emptyMessage={dataStateText({ data, isError }, 'No data available')}
      hint="Please select a user Setup"
    />
  );
}
