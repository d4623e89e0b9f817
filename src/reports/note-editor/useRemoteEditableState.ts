import { useCallback, useRef, useState } from 'react';

/** What a person wrote and the server did not take. */
interface Refused<Value> {
  value: Value;
  reason: string;
}

interface State<Value> {
  /** As it stands in the editor. */
  value: Value;
  /** As it was seen last on the server, with what is on its way there. */
  seen: Value;
  /** What was saved here and hasn't been seen there yet: one may write on before it is. */
  sent: readonly Value[];
  /** Counts the values that came from outside: the editor begins anew with each. */
  reloadKey: number;
  conflict?: { remote: Value; reason?: string };
  refused?: Refused<Value>;
}

interface Options<Value> {
  isEqual: (one: Value, other: Value) => boolean;
  refused?: Refused<Value>;
  /** Whether what has just been saved here is lost in a new value: it was saved at the same time. */
  isLostIn?: (next: Value) => boolean;
}

/** What an edit began with. */
const baseOf = <Value>({ seen, sent }: State<Value>): Value => sent.at(-1) ?? seen;

/** The next state, when the server has another value or has refused one; the same while nothing has happened. */
function follow<Value>(
  state: State<Value>,
  remote: Value,
  { isEqual, refused, isLostIn }: Options<Value>,
): State<Value> {
  const { conflict, reloadKey, seen, sent, value } = state;
  const isEdited = !isEqual(value, baseOf(state));
  if (refused !== state.refused && refused) {
    const isLater = isEdited && !isEqual(value, refused.value);
    return {
      value: isLater ? value : refused.value,
      seen: remote,
      sent: [],
      reloadKey: isLater || isEqual(value, refused.value) ? reloadKey : reloadKey + 1,
      conflict: { remote, reason: refused.reason },
      refused,
    };
  }
  if (isEqual(remote, seen)) return refused === state.refused ? state : { ...state, refused };
  if (isEqual(remote, value)) return { ...state, seen: remote, sent: [], conflict: undefined, refused };
  const own = sent.findIndex((one) => isEqual(one, remote));
  if (own >= 0) return { ...state, seen: remote, sent: sent.slice(own + 1), refused };
  if (conflict || isEdited || isLostIn?.(remote))
    return { ...state, seen: remote, sent: [], conflict: { ...conflict, remote }, refused };
  return { value: remote, seen: remote, sent: [], reloadKey: reloadKey + 1, refused };
}

/**
 * A value that its person edits on a copy while others may change it: a change from outside shows at once where nothing
 * was edited, and is a conflict otherwise, which the person resolves.
 */
export function useRemoteEditableState<Value>(remote: Value, options: Options<Value>) {
  const [stored, store] = useState<State<Value>>(() => ({ value: remote, seen: remote, sent: [], reloadKey: 0 }));
  const state = follow(stored, remote, options);
  if (state !== stored) store(state);

  // What is typed last counts, also between two drawings.
  const latest = useRef(state);
  latest.current = state;
  const change = useCallback((next: State<Value>) => {
    latest.current = next;
    store(next);
  }, []);
  const setValue = useCallback((value: Value) => change({ ...latest.current, value }), [change]);
  /** The value is on its way to the server. */
  const markSent = useCallback(() => {
    const { sent, value } = latest.current;
    change({ ...latest.current, sent: [...sent, value] });
  }, [change]);
  const resolveConflict = useCallback(
    (choice: 'mine' | 'theirs') => {
      const { conflict, ...rest } = latest.current;
      if (choice === 'mine' || !conflict) change(rest);
      else change({ ...rest, value: conflict.remote, sent: [], reloadKey: rest.reloadKey + 1 });
    },
    [change],
  );
  const { isEqual } = options;
  const hasEdit = useCallback(() => !isEqual(latest.current.value, baseOf(latest.current)), [isEqual]);
  return { ...state, hasEdit, setValue, markSent, resolveConflict, latest };
}
