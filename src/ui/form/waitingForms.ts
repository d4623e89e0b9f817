// A sign-in may end while a form holds changes that nobody has saved. They wait on this machine, unseen by whoever comes
// next, and are there again when their person opens the same form:
//   useWaitingChanges     a form that takes part
//   keepOpenForms         before somebody else gets the window
//   waitingPages          where something waits for the person who is here now
import { isEqual, pick } from 'es-toolkit';
import { useEffect, useRef } from 'react';
import type { DefaultValues, FieldValues, UseFormReturn } from 'react-hook-form';
import { cacheOwner } from '../../api/cacheOwner.ts';
import { isSecretName } from '../../api/isSecretName.ts';
import { type MergeRules, mergeRecord } from '../../domain/mergeRecord.ts';
import { logger } from '../../frame/base/log.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';

interface WaitingForm {
  page: string;
  /** Which of the page's forms it is: the record's id, or the names of its fields. */
  of: string;
  opened: FieldValues;
  edited: FieldValues;
  keptAt: number;
}

/** ms */
const PATIENCE = 30 * 24 * 60 * 60 * 1000;

const key = () => ['waitingForms', ...cacheOwner().slice(1)].join(' ');
const pageNow = () => location.hash.slice(1);

function read(): WaitingForm[] {
  try {
    const all: WaitingForm[] = JSON.parse(localStorage.getItem(key()) ?? '[]');
    return all.filter(({ keptAt }) => Date.now() - keptAt < PATIENCE);
  } catch {
    return [];
  }
}

function write(forms: readonly WaitingForm[]) {
  try {
    if (forms.length) localStorage.setItem(key(), JSON.stringify(forms));
    else localStorage.removeItem(key());
  } catch (error) {
    logger.error('What was typed into a form could not be kept', error);
  }
}

const nameOf = (record: FieldValues): string => record._id ?? Object.keys(record).sort().join();

/** Nothing that gives access to something lies on the disk, and what was emptied must not be missing there. */
const asText = (values: FieldValues): FieldValues =>
  JSON.parse(JSON.stringify(values, (name, value) => (isSecretName(name) ? undefined : (value ?? null))));

/** A form whose record has no id is the same one if it begins with the same values where something was typed. */
function isOf({ page, of, opened }: WaitingForm, record: FieldValues) {
  if (page !== pageNow() || of !== nameOf(record)) return false;
  return !!record._id || isEqual(asText(pick(record, Object.keys(opened))), opened);
}

/** The forms on the screen, each with what it holds that is not saved. */
const open = new Set<() => WaitingForm | undefined>();

const changedForms = () => [...open].map((find) => find()).filter((form) => form !== undefined);

/** How many of those on the screen can wait. Some editors hold more than values. */
export const countKeepable = () => changedForms().length;

function exchange(added: (shown: WaitingForm[]) => WaitingForm[]) {
  const shown = changedForms();
  const isShown = (one: WaitingForm) => shown.some(({ page, of }) => page === one.page && of === one.of);
  if (shown.length) write([...read().filter((one) => !isShown(one)), ...added(shown)]);
}
export const keepOpenForms = () => exchange((shown) => shown);
/** They are still on the screen, and their person is back. */
export const forgetKeptForms = () => exchange(() => []);

export const waitingPages = (): string[] => [...new Set(read().map(({ page }) => page))];

/** `record` is what the form shows of its record, and `known` that record as the person knows it. */
export function useWaitingChanges<Values extends FieldValues>(
  { getValues, reset, resetDefaultValues }: Pick<UseFormReturn<Values>, 'getValues' | 'reset' | 'resetDefaultValues'>,
  record: Values,
  known: { current: Values },
  { rules, isOn = true }: { rules?: MergeRules; isOn?: boolean } = {},
) {
  const latest = useRef(rules);
  latest.current = rules;

  useEffect(() => {
    if (!isOn) return;
    const find = (): WaitingForm | undefined => {
      const { changes } = mergeRecord({ opened: known.current, edited: getValues() }, latest.current);
      const edited = asText(changes);
      const names = Object.keys(edited);
      if (!names.length) return undefined;
      const opened = asText(pick(known.current, names));
      return { page: pageNow(), of: nameOf(known.current), opened, edited, keptAt: Date.now() };
    };
    open.add(find);
    return () => {
      open.delete(find);
    };
  }, [getValues, known, isOn]);

  useEffect(() => {
    const all = isOn ? read() : [];
    const waiting = all.find((one) => isOf(one, record));
    if (!waiting) return;
    write(all.filter((one) => one !== waiting));
    const opened = { ...record, ...waiting.opened };
    const edited = { ...opened, ...waiting.edited };
    const merged = mergeRecord({ opened, stored: record, edited }, latest.current);
    if (isEqual(merged.record, record)) return;
    known.current = merged.known;
    reset(merged.record);
    resetDefaultValues(record as DefaultValues<Values>);
    showPrimaryNotification('What you had typed here is back. It is not saved yet.');
  }, [record, known, isOn, reset, resetDefaultValues]);
}
