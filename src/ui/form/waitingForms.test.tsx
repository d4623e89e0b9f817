/*
 * Types into one form, puts its changes away, closes it, and opens the form again first as another
 * person and then as the first one. The rows of the table vary what the record has become by then,
 * and so whether the typed comment returns.
 */
import { act, renderHook } from '@testing-library/react';
import { useForm } from 'react-hook-form';
import { beforeEach, expect, test } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import { useFollowedRecord } from './useFollowedRecord.ts';
import { keepOpenForms } from './waitingForms.ts';

/**
 * Only the middle part carries data, the claims as base64 JSON; the outer two are filler.
 */
const signIn = (sub: string) => config_default.set('security.jwt', `x.${btoa(JSON.stringify({ sub }))}.x`);

interface Team {
  _id?: string;
  name: string;
  comment: string;
  password?: string;
}
const open = (record: Team) =>
  renderHook(() => {
    const form = useForm({ defaultValues: record });
    useFollowedRecord(form, record);
    return { form, isDirty: form.formState.isDirty };
  });

beforeEach(() => {
  localStorage.clear();
  signIn('tom');
});

test.each<[string, Team, Partial<Team>, string]>([
  ['the same record, which others have changed', { _id: '1', name: 'A', comment: '' }, { name: 'B' }, 'typed'],
  ['another record', { _id: '1', name: 'A', comment: '' }, { _id: '2' }, ''],
  ['a new record', { name: '', comment: '' }, {}, 'typed'],
  ['a form without an id that begins with something else', { name: '', comment: '' }, { comment: 'C' }, 'C'],
])('what was typed comes back for its person alone: %s', (_, record, later, comment) => {
  const first = open({ ...record, password: '' });
  act(() => {
    first.result.current.form.setValue('comment', 'typed', { shouldDirty: true });
    first.result.current.form.setValue('password', 'tell nobody', { shouldDirty: true });
  });
  // Must come before the unmount: a form that leaves the screen is no longer among those that get
  // kept.
  keepOpenForms();
  first.unmount();
  expect(JSON.stringify(localStorage)).not.toContain('tell nobody');

  // Her form must neither show the text nor use it up, since an entry is removed once a form takes
  // it.
  signIn('marta');
  const foreign = open({ ...record, ...later, password: '' });
  expect(foreign.result.current.form.getValues('comment')).toBe(later.comment ?? '');
  foreign.unmount();

  signIn('tom');
  const again = open({ ...record, ...later, password: '' });
  const { form, isDirty } = again.result.current;
  expect(form.getValues()).toEqual({ ...record, ...later, comment, password: '' });
  // Text that came back still counts as unsaved.
  expect(isDirty).toBe(comment === 'typed');
});
