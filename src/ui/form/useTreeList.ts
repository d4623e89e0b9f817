import { type KeyboardEvent, useRef, useState } from 'react';
import { type Branch, searchKey } from './treeSearch.ts';

/** For the element that has the focus while the list is in use. */
export type ListKeys = {
  onKeyDown: (event: KeyboardEvent) => void;
  'aria-controls': string;
  'aria-activedescendant'?: string;
};

export type TreeRow<T> = {
  item: T;
  /** 0 at the top */
  level: number;
  /** unset on a leaf */
  isOpen?: boolean;
};

/** The rows that a tree shows while some of its branches are open. */
export function visibleRows<T extends Branch<T>>(
  tree: readonly T[],
  isOpen: (item: T) => boolean,
  level = 0,
  rows: TreeRow<T>[] = [],
): TreeRow<T>[] {
  for (const item of tree) {
    const open = item.children ? isOpen(item) : undefined;
    rows.push({ item, level, isOpen: open });
    if (open) visibleRows(item.children ?? [], isOpen, level + 1, rows);
  }
  return rows;
}

/**
 * The row that a typed text means: "Rake" before "Brake balance", and either before a branch that is only there for what is
 * in it. -1 without one.
 */
export function meantRow<T extends Branch<T>>(rows: readonly TreeRow<T>[], text: string, isItem: (item: T) => boolean) {
  const key = searchKey(text);
  const fits = [(label: string) => label.startsWith(key), (label: string) => label.includes(key), () => true];
  const found = fits.map((fit) => rows.findIndex(({ item }) => isItem(item) && fit(searchKey(item.label))));
  return found.find((index) => index >= 0) ?? -1;
}

type ListActions<T> = {
  /** of the list's element */
  id: string;
  rows: readonly TreeRow<T>[];
  /** Enter, and Space where nothing is typed */
  choose: (row: TreeRow<T>) => void;
  fold?: (row: TreeRow<T>) => void;
  /** the element with the keys holds typed text: letters, blanks and sideways arrows belong to it */
  isTyping?: boolean;
  /** given while the list can be closed */
  close?: () => void;
};

const pageStep = 8;

/** A blank chooses. */
export const isLetter = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  key.length === 1 && key !== ' ' && !ctrlKey && !metaKey && !altKey;

/**
 * The keyboard of a list whose focus stays on another element, its search field or button: spread `keys` on that
 * element and hand `list` to `TreeList`.
 */
export function useTreeList<T extends Branch<T>>({ id, rows, choose, fold, isTyping, close }: ListActions<T>) {
  const [wanted, setActive] = useState(-1);
  const active = Math.min(wanted, rows.length - 1);
  const scrollTo = useRef<(index: number) => void>(undefined);
  const letters = useRef({ text: '', time: 0 });

  const go = (index: number) => {
    const next = Math.max(0, Math.min(index, rows.length - 1));
    setActive(next);
    scrollTo.current?.(next);
  };
  const unfoldOrEnter = (row: TreeRow<T>) => (row.isOpen === false ? fold?.(row) : row.isOpen && go(active + 1));
  const foldOrLeave = (row: TreeRow<T>) =>
    row.isOpen ? fold?.(row) : row.level > 0 && go(rows.findLastIndex((r, i) => i < active && r.level < row.level));

  /** Letters typed quickly one after another look for a row that begins with them. */
  const findByLetters = (letter: string) => {
    const now = Date.now();
    const text = (now - letters.current.time < 700 ? letters.current.text : '') + letter.toLowerCase();
    letters.current = { text, time: now };
    const from = text.length > 1 ? Math.max(active, 0) : active + 1;
    const order = [...rows.keys()].map((offset) => (from + offset) % rows.length);
    const found = order.find((index) => rows[index].item.label.toLowerCase().startsWith(text));
    if (found !== undefined) go(found);
    return found !== undefined;
  };
  /** In the middle of a name, as in "Le Mans", a blank belongs to it. */
  const isInName = () => Date.now() - letters.current.time < 700 && findByLetters(' ');

  const onKeyDown = (event: KeyboardEvent) => {
    const row = rows[active];
    const act = {
      ArrowDown: () => go(active + 1),
      ArrowUp: () => go(active < 0 ? rows.length - 1 : active - 1),
      PageDown: () => go(active + pageStep),
      PageUp: () => go(active - pageStep),
      Enter: row && (() => choose(row)),
      ...(!isTyping && {
        Home: () => go(0),
        End: () => go(rows.length - 1),
        ArrowRight: row && (() => unfoldOrEnter(row)),
        ArrowLeft: row && (() => foldOrLeave(row)),
        ' ': row && (() => isInName() || choose(row)),
      }),
    }[event.key];
    if (event.key === 'Tab') close?.();
    else if (event.key === 'Escape' && close) {
      // Closes the list alone, not the dialog that it stands in.
      event.stopPropagation();
      close();
    } else if (act) {
      event.preventDefault();
      act();
    } else if (!isTyping && isLetter(event)) findByLetters(event.key);
  };

  const keys: ListKeys = {
    onKeyDown,
    'aria-controls': id,
    'aria-activedescendant': active >= 0 ? `${id}${active}` : undefined,
  };
  return {
    keys,
    list: { id, rows, active, setActive, scrollTo },
    go,
    findByLetters,
  };
}
