import type { GetSessionForEditPageQuery } from '../api/generated/types.ts';
import { present } from './guards.ts';
import { startOfSession } from './session-times.ts';

type SessionWithCars = Pick<
  NonNullable<
    NonNullable<NonNullable<NonNullable<GetSessionForEditPageQuery['session']>['event']>['sessions']>[number]
  >,
  'tSessionStart' | 'bop'
>;

/**
 * The colour of a car comes from the last session that lists it. So only there, and later, does it make sense to change
 * it. Gives the test for the name of a car.
 */
export function createIsHighlightEditable(
  sessions: readonly SessionWithCars[],
  edited: Pick<SessionWithCars, 'tSessionStart'>,
) {
  const lastStarts = new Map<string, number>();
  for (const session of sessions) {
    const start = startOfSession(session);
    if (Number.isNaN(start)) continue;
    for (const { carSpec } of present(session.bop?.carBop))
      if (carSpec) lastStarts.set(carSpec, Math.max(start, lastStarts.get(carSpec) ?? start));
  }
  return (carSpec: string | null | undefined) => {
    const last = lastStarts.get(carSpec ?? '');
    return last === undefined || startOfSession(edited) >= last;
  };
}
