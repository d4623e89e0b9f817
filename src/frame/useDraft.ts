import { createStore, useStore } from 'zustand';
import { cacheOwner } from '../api/cacheOwner.ts';
import { logger } from './base/log.ts';

const PREFIX = 'draft ';
/** ms. What it was written for may be gone. */
const PATIENCE = 30 * 24 * 60 * 60 * 1000;

type Drafts = Readonly<Record<string, string>>;

/** Also a damaged one has no text. */
function textIn(kept: string | null): string {
  try {
    const { text, typedAt } = JSON.parse(kept ?? '{}');
    return typeof text === 'string' && Math.abs(Date.now() - typedAt) < PATIENCE ? text : '';
  } catch {
    return '';
  }
}

function keep(name: string, text: string) {
  try {
    if (text) localStorage.setItem(name, JSON.stringify({ text, typedAt: Date.now() }));
    else localStorage.removeItem(name);
  } catch (error) {
    logger.error('What is being written could not be kept', error);
  }
}

function keptDrafts(): Drafts {
  const names = Object.keys(localStorage).filter((name) => name.startsWith(PREFIX));
  const all = names.map((name) => [name, textIn(localStorage.getItem(name))] as const);
  for (const [name, text] of all) if (!text) localStorage.removeItem(name);
  return Object.fromEntries(all);
}

const drafts = createStore<Drafts>(keptDrafts);
// What was sent in one window must not wait in another one.
addEventListener('storage', ({ key, newValue }) => {
  if (key?.startsWith(PREFIX)) drafts.setState({ [key]: textIn(newValue) });
});

// The next person who signs in on this machine finds their own.
const nameOf = (place: string) => PREFIX + [...cacheOwner().slice(1), place].join(' ');
const textOf = (name: string) => drafts.getState()[name] ?? '';
function write(name: string, text: string) {
  drafts.setState({ [name]: text });
  keep(name, text);
}

/** What was written on for something new belongs to the record that it has become. */
export function moveDraft(from: string, to: string) {
  const text = textOf(nameOf(from));
  if (!text) return;
  write(nameOf(to), textOf(nameOf(to)) + text);
  write(nameOf(from), '');
}

/**
 * A text that its person sends by a button, and that is still there when its field has left the screen meanwhile, as when a
 * colleague gives the job away, or when the window was closed. All fields for the same text hold the same, such as one in a
 * dialog over the other, or in another window.
 */
export function useDraft(place: string) {
  const name = nameOf(place);
  const text = useStore(drafts, (all) => all[name] ?? '');
  const change = (next: string | ((before: string) => string)) =>
    write(name, typeof next === 'string' ? next : next(textOf(name)));
  return [text, change] as const;
}
