import type { Context } from './context.ts';
import { breathe } from './report/breathe.ts';

/** What was begun last, by whom or what it is for. */
const last = new Map<string, Promise<void>>();

/** Does one work after the other for each name, and keeps no other name waiting. */
export function inTurn<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  const result = (last.get(name) ?? Promise.resolve()).then(work);
  const forget = () => {
    if (last.get(name) === over) last.delete(name);
  };
  const over = result.then(forget, forget);
  last.set(name, over);
  return result;
}

/**
 * To be waited for before somebody is answered. Who asks thirty things at once gets one answer in each round, and what
 * others type is stored in between.
 */
export function ownRound({ claims }: Context): Promise<void> | undefined {
  if (!claims) return undefined;
  const before = last.get(claims.sub);
  void inTurn(claims.sub, breathe);
  return before;
}
