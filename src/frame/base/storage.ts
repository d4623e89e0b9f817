/*
 * Builds React hooks that keep a value as text under a key, through an adapter that reads, writes
 * and announces changes. A hook subscribes to its key, takes the text as its snapshot, then parses
 * and validates it. Its setter sends the new text to the adapter, whose event makes the hooks of
 * that key read again. A value that is missing or refused gives way to the initial one.
 */
import { useCallback, useMemo, useState, useSyncExternalStore } from 'react';
import { keepForEach } from './exchangeChoices.ts';
import { logger } from './log.ts';
import { BrowserStorageAdapter } from './storage-adapter.ts';
import { BrowserStorageAdapterCompressed } from './storage-adapter-compressed.ts';

interface Schema<Value> {
  parse(value: unknown): Value;
  safeParse(value: unknown): { success: true; data: Value } | { success: false; error: unknown };
}

interface Options<Value> {
  serializer?: (value: Value) => string;
  parser?: (text: string) => unknown;
  /** Hears of values that can't be read, written or validated. */
  logger?: (...values: unknown[]) => void;
}

/**
 * Null and undefined, given directly or returned by the function, remove the key.
 */
type Update<Value> = Value | null | undefined | ((before: Value | undefined) => Value | null | undefined);

const isSchema = (value: object | undefined): value is Schema<unknown> => !!value && 'safeParse' in value;

/**
 * A state hook for one key of a storage area. All hooks of one key follow each write at once. Each person has a value of
 * their own, unless it is `shared`.
 */
export function useKvStorage(adapter: BrowserStorageAdapter, shared?: 'shared') {
  return function useStored<Value>(
    key: string,
    initialValue: Value,
    schemaOrOptions?: Schema<Value> | Options<Value>,
    lastOptions?: Options<Value>,
  ): [Value, (next: Update<Value>) => void] {
    const schema = isSchema(schemaOrOptions) ? (schemaOrOptions as Schema<Value>) : undefined;
    // With a schema in third place the options come fourth; without one they take the third place
    // themselves.
    const options = (schema ? lastOptions : (schemaOrOptions as Options<Value>)) ?? {};
    const { serializer = JSON.stringify, parser = JSON.parse, logger: report = logger.log } = options;

    const validated = (value: unknown): Value | undefined => {
      if (!schema || value === undefined) return value as Value | undefined;
      // `data` is used rather than the input, since a schema may convert or complete the value.
      const result = schema.safeParse(value);
      if (result.success) return result.data;
      report(`The stored value of ${key} is not valid`, result.error);
    };
    const read = (text: string | null): Value | undefined => {
      if (text === null) return undefined;
      try {
        return validated(parser(text));
      } catch (error) {
        report(`The stored value of ${key} can't be read`, error);
      }
    };

    // Checked once, on the first render: a later `initialValue` is ignored, and one that the
    // schema refuses becomes undefined.
    const [initial] = useState(() => validated(initialValue));
    // React subscribes anew whenever this function is another one, so it is kept for as long as
    // the key stays.
    const subscribe = useMemo(() => {
      if (!shared) keepForEach(key);
      return adapter.subscribe(key);
    }, [key]);
    const text = useSyncExternalStore(subscribe, () => adapter.getSnapshot(key), adapter.getServerSnapshot);
    // Schema and options are written in place by callers; the value changes only with its text.
    const value = useMemo(() => read(text), [key, text]);

    const set = useCallback(
      (next: Update<Value>) => {
        const isFunction = typeof next === 'function';
        // Reads the storage, not the rendered value, so that updates in a row build on each other:
        // from 5, two increments give 6 and then 7. An absent key counts as the initial value, an
        // unreadable one as undefined.
        const before = () =>
          read(adapter.getSnapshot(key)) ?? (adapter.getSnapshot(key) === null ? initial : undefined);
        // A function is called, never stored as a value.
        const now = isFunction ? (next as (before: Value | undefined) => Value | null | undefined)(before()) : next;
        if (now === null || now === undefined) return adapter.removeItem(key);
        let written: string;
        try {
          written = serializer(now);
        } catch (error) {
          report(`The new value of ${key} can't be written`, error);
          // `JSON.stringify` throws on a cyclic object, for example. The old value goes too, so
          // the hooks return to their initial one.
          return adapter.removeItem(key);
        }
        adapter.setItem(key, written);
      },
      [key],
    );
    // A stored JSON `null` also shows the initial value.
    return [(value ?? initial) as Value, set];
  };
}

export const useLocalStorage = useKvStorage(new BrowserStorageAdapter(() => [localStorage]));
export const useLocalStorageCompressed = useKvStorage(
  new BrowserStorageAdapterCompressed(() => [localStorage]),
  'shared',
);
/**
 * The order matters: the session's own value wins, and the local one serves a session that has
 * none yet.
 */
export const useSessionStorage = useKvStorage(new BrowserStorageAdapter(() => [sessionStorage, localStorage]));

/** The value of the moment, for code that doesn't draw. */
export function readLocalStorage<Value>(key: string, fallback: Value): Value {
  try {
    // `x` is not JSON, so a missing or empty item throws and ends in the fallback.
    return JSON.parse(localStorage.getItem(key) || 'x');
  } catch {
    return fallback;
  }
}
