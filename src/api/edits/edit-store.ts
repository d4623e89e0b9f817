import { logger } from '../../frame/base/log.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';
import type { StoredEdit } from './edit.ts';
import type { EditStore } from './edit-queue.ts';

const PREFIX = 'mutations.';
/** Under which prefix new laps are kept. */
export const KEPT_LAPS = 'laps.';
/** In milliseconds. Without locks, a window counts as gone when it has left a list alone for so long. */
const ABANDONED = 60_000;
/** The same for a text that is being written: the clock of a window that nobody looks at ticks once a minute. */
const ABANDONED_DRAFT = 300_000;

/** One damaged entry must not keep the others from being sent. */
const isEdit = (edit: StoredEdit | null) =>
  typeof edit?.variables?.id === 'string' && !!edit.variables.record && Array.isArray(edit.mutationKey);

const nameOf = (prefix: string) => prefix + crypto.getRandomValues(new Uint32Array(2)).join('-');

/** A reload finds what it has left by the tab's own storage; a copied tab copies that, too, and then needs a new name. */
function reloadedName(prefix: string) {
  const name = sessionStorage.getItem(prefix) ?? nameOf(prefix);
  sessionStorage.setItem(prefix, name);
  return name;
}

export const browserEditStore = (): EditStore => browserStore(PREFIX, isEdit);

function itemsIn(text: string | null): unknown[] {
  try {
    return [JSON.parse(text ?? '[]')].flat();
  } catch {
    return [];
  }
}

/** Everything that the windows of this machine keep under a prefix, whether they are open or gone. */
export const keptItems = (prefix: string): unknown[] =>
  Object.keys(localStorage)
    .filter((name) => name.startsWith(prefix))
    .flatMap((name) => itemsIn(localStorage.getItem(name)));

export const keptEdits = () => (keptItems(PREFIX) as StoredEdit[]).filter(isEdit);

/** Tells of the edits that other windows keep, and have kept so far. */
export function followOtherWindows(tell: (edits: StoredEdit[]) => void) {
  function tellOf(items: unknown[]) {
    try {
      tell((items as StoredEdit[]).filter(isEdit));
    } catch (error) {
      logger.error('Edits of another window are not readable', error);
    }
  }
  tellOf(keptItems(PREFIX));
  addEventListener('storage', ({ key, newValue }) => key?.startsWith(PREFIX) && tellOf(itemsIn(newValue)));
}

/**
 * Keeps each window's edits in the browser's storage, where they are safe as soon as they are written. A window holds a
 * lock as long as it lives, so the others can tell what belongs to nobody any more. Pages that came over plain http
 * have no locks.
 */
export function browserStore<Item extends { typedAt: number; isDraft?: boolean }>(
  prefix: string,
  isItem: (item: Item | null) => boolean,
): EditStore<Item> {
  const { locks } = navigator;
  const own = locks ? nameOf(prefix) : reloadedName(prefix);
  void locks?.request(own, () => new Promise(() => {}));

  const read = (name: string): Item[] => {
    try {
      return [JSON.parse(localStorage.getItem(name) ?? '[]')].flat().filter(isItem);
    } catch (error) {
      logger.error('Edits of an earlier window are not readable', error);
      return [];
    }
  };
  // A time in the future is one of before the clock was corrected.
  const isAbandoned = (name: string) =>
    read(name).every(
      ({ typedAt, isDraft }) => Math.abs(Date.now() - typedAt) > (isDraft ? ABANDONED_DRAFT : ABANDONED),
    );
  /** What this tab had before it was reloaded. */
  let ownLeft = locks ? [] : read(own);

  return {
    save(edits) {
      const all = [...ownLeft, ...edits];
      if (!all.length) return localStorage.removeItem(own);
      try {
        localStorage.setItem(own, JSON.stringify(all));
      } catch (error) {
        logger.error('Edits could not be stored on this machine', error);
        showPrimaryNotification(
          'The storage of this browser is full. Keep this window open until all changes are saved.',
        );
      }
    },
    async takeOver(take) {
      const adopt = (name: string) => {
        take(read(name));
        localStorage.removeItem(name);
      };
      const left = ownLeft;
      ownLeft = [];
      if (left.length) take(left);
      const names = Object.keys(localStorage).filter((name) => name.startsWith(prefix) && name !== own);
      for (const name of names) {
        if (locks) await locks.request(name, { ifAvailable: true }, (lock) => lock && adopt(name));
        else if (isAbandoned(name)) adopt(name);
      }
    },
  };
}
