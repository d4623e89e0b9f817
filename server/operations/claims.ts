/*
 * Sets and clears the teamID of setups and run sheets: claiming writes the team from the claims of
 * whoever asks, and unclaiming writes null, after which the record can be claimed again.
 */
import type { Context, Operations } from '../context.ts';
import { find, update } from '../write.ts';

/** A run sheet or setup that belongs to no team waits for one to claim it. */
export const operations: Operations = {
  claimCarSetup: ({ carSetupID }, context) => claim(context, 'CarSetup', carSetupID, 'setup'),
  claimRunSheet: ({ runSheetID }, context) => claim(context, 'RunSheet', runSheetID, 'run sheet'),
  unclaimCarSetup: ({ carSetupID }, context) => giveTo(context, 'CarSetup', carSetupID, null),
  unclaimRunSheet: ({ runSheetID }, context) => giveTo(context, 'RunSheet', runSheetID, null),
};

function claim(context: Context, typeName: string, id: string, noun: string) {
  const team = context.claims?.team;
  if (!team) throw new Error('You belong to no team');
  // Any team counts here, even one's own, so claiming the same record twice throws the second
  // time.
  if (find(context, typeName, id).teamID) throw new Error(`This ${noun} belongs to a team already`);
  return giveTo(context, typeName, id, team);
}

function giveTo(context: Context, typeName: string, id: string, teamID: string | null) {
  update(context, typeName, id, { teamID });
  return { success: true };
}
