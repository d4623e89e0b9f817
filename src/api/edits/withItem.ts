import type { Fields } from './record-path.ts';

/** Changes a record wherever an answer shows it, by its `_id`. What doesn't change stays the same object. */
export function withItem(answer: unknown, id: string, change: (record: Fields) => Fields): unknown {
  if (typeof answer !== 'object' || answer === null) return answer;
  const isIt = !Array.isArray(answer) && (answer as Fields)._id === id;
  const own = isIt ? change(answer as Fields) : (answer as Fields);
  // Lists hold thousands of records, of which one changes: nothing is made for the others.
  let now: Record<string, unknown> | undefined;
  for (const name of Object.keys(own)) {
    const next = withItem(own[name], id, change);
    if (next === (answer as Fields)[name]) continue;
    now ??= (Array.isArray(answer) ? [...answer] : { ...answer }) as Record<string, unknown>;
    now[name] = next;
  }
  return now ?? answer;
}
