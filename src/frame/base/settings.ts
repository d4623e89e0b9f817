import type { Logger } from './log.ts';
import { defaultOf, isOfDeclaredKind } from './settings-declaration.ts';

// biome-ignore lint/suspicious/noExplicitAny: each key has its own kind of value, see settings-declaration.ts
type Value = any;
type Listener = (now?: Value, before?: Value) => void;

interface SettingsStore {
  get(key: string): Value;
  set(key: string, value: Value): void;
  /** Gives back a function that ends the listening. */
  onDidChange(key: string, listener: Listener): () => void;
}

/**
 * What the desktop shell gives the page, and all that the page gets of the machine. The shell defines it on the window
 * as `velmoraShell` before any script of the page runs.
 */
interface ShellBridge {
  /**
   * The settings file and the protected secrets behind one store. `get` gives undefined for a key that was never set.
   * `set` throws, and writes nothing, where the value contradicts `settingsDeclaration`.
   */
  settings: SettingsStore;
  /** Writes to the page's log file. */
  log: Logger;
  /** The person wants to close the window, which stays open until `approveClose`. */
  onCloseRequest(listener: () => void): () => void;
  approveClose(): void;
  /** The person stays: the next close asks the page again. */
  cancelClose(): void;
}

declare global {
  interface Window {
    velmoraShell?: ShellBridge;
    /** Set by the deployment in the page's first script. */
    TARNHOLM?: { IS_TEST?: boolean };
  }
}

export const shellBridge = window.velmoraShell;
export const isDesktopShell = () => !!shellBridge;

/** A deployment for tests has quick toasts and asks the server only once. */
export const isTest = !!window.TARNHOLM?.IS_TEST;

/** Whoever can show it to the person says here how. */
export const storageFault = { tell() {} };

/**
 * All windows of a browser share one sign-in. When another window changes it, this one goes on by what it knows, until
 * it takes the change over: nothing may be read or kept in the name of a person whom its screen doesn't show.
 */
const signInKeys = ['api.address', 'security.editableContestantIDs', 'security.visibleContestantIDs', 'security.jwt'];

/**
 * One item of local storage a key. Listeners hear of this page's own writes only, and of a sign-in that it has taken
 * over.
 */
function browserSettings() {
  const listeners = new Set<{ key: string; listener: Listener }>();
  const tell = (key: string) => {
    for (const one of [...listeners]) if (key.startsWith(one.key)) one.listener();
  };
  /** What a full storage doesn't take lasts as long as the page. */
  const unsaved = new Map<string, string>();
  const known = new Map(signInKeys.map((key) => [key, localStorage.getItem(key)]));

  function getShared(key: string): Value {
    const text = unsaved.get(key) ?? localStorage.getItem(key);
    return text ? parsed(text) : undefined;
  }
  return {
    getShared,
    takeOver() {
      const changed = signInKeys.filter((key) => known.get(key) !== localStorage.getItem(key));
      for (const key of changed) known.set(key, localStorage.getItem(key));
      changed.forEach(tell);
    },
    get(key: string): Value {
      const text = known.get(key);
      // Whoever empties the storage means this window, too.
      return text && localStorage.getItem(key) !== null ? parsed(text) : getShared(key);
    },
    set(key: string, value: Value) {
      const text = JSON.stringify(value);
      if (known.has(key)) known.set(key, text);
      try {
        localStorage.setItem(key, text);
        unsaved.delete(key);
      } catch {
        if (!unsaved.size) storageFault.tell();
        unsaved.set(key, text);
      }
      tell(key);
    },
    onDidChange(key: string, listener: Listener) {
      const one = { key, listener };
      listeners.add(one);
      return () => listeners.delete(one);
    },
  };
}

function parsed(text: string): Value {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

const browser = shellBridge ? undefined : browserSettings();
const store: SettingsStore = shellBridge?.settings ?? (browser as SettingsStore);

/** The sign-in as the windows of this browser share it. The desktop has only one window. */
export const sharedSignIn = {
  get: (key: 'api.address' | 'security.jwt'): string | undefined => (browser ? browser.getShared(key) : store.get(key)),
  takeOver: () => browser?.takeOver(),
};

/** The server of a page that was never told another: the one it was built for, in development the local one. */
const ownServer: string = import.meta.env.VITE_SERVER ?? (import.meta.env.DEV ? 'http://127.0.0.1:8347' : '');

/** What must survive a restart, under dotted keys. A key that is unset, empty or damaged has its declared default. */
export const config_default: SettingsStore = {
  get(key) {
    const value = store.get(key);
    if (value !== undefined && value !== '' && isOfDeclaredKind(key, value)) return value;
    return key === 'api.address' ? ownServer : defaultOf(key);
  },
  set: (key, value) => store.set(key, value),
  onDidChange: (key, listener) => store.onDidChange(key, listener),
};
