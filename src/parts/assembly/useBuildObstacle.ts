import { useEffect } from 'react';
import { showPushed } from '../../api/edits/showPushed.ts';
import { useGetSetupOfCarQuery } from '../../api/generated/operations/GetSetupOfCar.ts';
import { SetupOfCarUpdatedDocument } from '../../api/generated/operations/SetupOfCarUpdated.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { canEditLayoutItem } from '../../setup/runtime/setup-rights.ts';

/** Why nobody, or not this person, may change what a car is built of: the server refuses that by its setup. */
export function useBuildObstacle(carID: string | null | undefined): string | undefined {
  const { data, refetch } = useGetSetupOfCarQuery({ chassisAssemblyID: carID ?? '' }, { enabled: !!carID });
  const setup = data?.carSetupsMany?.[0];
  const setupID = setup?._id;
  useSubscription(
    { query: SetupOfCarUpdatedDocument, variables: { id: setupID ?? '' }, pause: !setupID },
    (_, { carSetupUpdated }) => {
      if (carSetupUpdated) showPushed(carSetupUpdated, ['GetSetupOfCar']);
      return undefined;
    },
  );
  // Nobody has told of what changed before one could listen.
  useEffect(() => {
    if (setupID) void refetch();
  }, [setupID, refetch]);
  if (!setup) return undefined;
  if (setup.isLocked) return 'The setup of this car is locked';
  const contestantID = setup.contestantID ?? setup.runSheet?.contestantID;
  return canEditLayoutItem(null, { ...setup, contestantID }) ? undefined : 'You may not edit the setup of this car';
}
