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
