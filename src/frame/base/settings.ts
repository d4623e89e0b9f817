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

/** One item of local storage a key. Listeners hear of this page's own writes only. */
function browserSettings(): SettingsStore {
  const listeners = new Set<{ key: string; listener: Listener }>();
  /** What a full storage doesn't take lasts as long as the page. */
  const unsaved = new Map<string, string>();
  return {
    get(key) {
      const text = unsaved.get(key) ?? localStorage.getItem(key);
      if (!text) return undefined;
      try {
        return JSON.parse(text);
      } catch {
        return undefined;
      }
    },
    set(key, value) {
      const text = JSON.stringify(value);
      try {
        localStorage.setItem(key, text);
        unsaved.delete(key);
      } catch {
        if (!unsaved.size) storageFault.tell();
        unsaved.set(key, text);
      }
      for (const one of [...listeners]) if (key.startsWith(one.key)) one.listener();
    },
    onDidChange(key, listener) {
      const one = { key, listener };
      listeners.add(one);
      return () => listeners.delete(one);
    },
  };
}

const store = shellBridge?.settings ?? browserSettings();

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
