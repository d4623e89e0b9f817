import type { Context } from './context.ts';
import { isSeen, LIMITED, limitsOf } from './limits.ts';
import { wordsOf } from './removal.ts';
import type { Fields, Stored, Value } from './store.ts';

/** The kind of the hidden record that has this id, if there is one. */
function hiddenKind(context: Context, id: string): string | undefined {
  const kind = [...LIMITED].find((collection) => context.store.get(collection, id));
  return kind && !isSeen(context, kind, context.store.get(kind, id) as Stored) ? kind : undefined;
}

const textsIn = (value: Value): string[] => {
  if (typeof value === 'string') return [value];
  return value && typeof value === 'object' ? Object.values(value).flatMap(textsIn) : [];
};

/** Whether a question is about something that stays hidden. A filter may name it, and finds nothing. */
export const asksForHidden = (context: Context, { filter, ...named }: Fields): boolean =>
  !!limitsOf(context) && textsIn(named).some((id) => hiddenKind(context, id));

/** For whoever doesn't see a record it isn't there, so nothing can be done with it. */
function refuseHidden(context: Context, ids: string[]) {
  for (const id of ids) {
    const kind = hiddenKind(context, id);
    if (kind) throw new Error(`This ${wordsOf(kind.replace(/^Any|Query$/g, ''))} does not exist any more`);
  }
}

/** What these fields of a record name is changed along with it: parts change hands, and typed distances move. */
const CHANGED_TOO = ['chassisAssemblyID', 'setupID', 'subAssemblyIDs'];

/** Nobody changes what they don't see. All else that a record names may stay hidden: a form sends back what it has read. */
export function checkArguments(context: Context, { record, ...named }: Fields) {
  if (!limitsOf(context)) return;
  refuseHidden(context, textsIn([named, CHANGED_TOO.map((name) => record?.[name])]));
}

/** Nobody makes something that they don't see, or moves it out of their sight: a run on another car. */
export function checkOutcome(context: Context, answer: Value) {
  if (!limitsOf(context) || !answer || typeof answer !== 'object') return;
  const parts: Value[] = answer._id ? [answer] : Object.values(answer).flat();
  refuseHidden(
    context,
    parts.map((part) => part?._id ?? part).filter((id) => typeof id === 'string'),
  );
}

/** A list is sent whole, by somebody who may not have seen all that was in it: the rest stays. */
export function withHidden(context: Context, before: unknown, sent: Value[]): Value[] {
  if (!limitsOf(context) || !Array.isArray(before)) return sent;
  const left = before.filter((id) => typeof id === 'string' && !sent.includes(id) && hiddenKind(context, id));
  return left.length ? [...sent, ...left] : sent;
}
