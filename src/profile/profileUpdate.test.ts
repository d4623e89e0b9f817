/*
 * Checks what a profile save sends and how a tyre set name format is previewed. Both functions are
 * pure, so plain objects and texts suffice.
 */
import { expect, test } from 'vitest';
import { type ProfilePerson, profileUpdate, tyreSetNamePreview } from './profileUpdate.ts';

/**
 * The cast allows a partial person. `_id`, `role`, `username` and `hideKPIs` are not updatable
 * keys, and the time tracker flags are rights, so none of them may reach the record.
 */
const person = {
  _id: 'p1',
  name: 'Ann',
  role: 'MECHANIC',
  username: 'ann',
  isTimeTracker: true,
  isTimeTrackerAdmin: true,
  hideKPIs: false,
  emailNotificationConfig: { jobAssigned: false, jobCommentedOn: true, jobStatusChanged: false },
} as unknown as ProfilePerson;

test('a save sends what was emptied and switched off, and no rights', () => {
  // Number inputs deliver text, hence the casts: `'0'` must become 0 rather than `null`, while an
  // empty port must become `null`.
  const record = profileUpdate({
    ...person,
    email: '',
    mileageUnit: '' as never,
    defaultTyreReferenceTemperature: '0' as never,
    localConnections: [
      { host: 'pit', endPoint: 'x', port: '80' as never, outputFolder: null, useSSL: false },
      { host: 'box', endPoint: 'x', port: '' as never, outputFolder: null, useSSL: true },
      { host: ' https://truck/ ', endPoint: 'x', port: null, outputFolder: null, useSSL: null },
    ],
  });
  // `endPoint` is dropped from each connection. The pasted address loses its spaces, scheme and
  // slash to become `truck`, and its `https:` turns SSL on although `useSSL` was `null`.
  expect(record).toEqual({
    name: 'Ann',
    email: '',
    mileageUnit: null,
    defaultTyreReferenceTemperature: 0,
    emailNotificationConfig: { jobAssigned: false, jobCommentedOn: true, jobStatusChanged: false },
    canopyCredentials: { clientID: '', username: '' },
    localConnections: [
      { host: 'pit', port: 80, outputFolder: null, useSSL: false },
      { host: 'box', port: null, outputFolder: null, useSSL: true },
      { host: 'truck', port: null, outputFolder: null, useSSL: true },
    ],
  });
});

// The `c` in `cs` has no meaning in a format and stays as typed. `toMatch` with a text looks for
// it anywhere in the result.
test.each([
  ['x-s-p', 'Car01-1-FL'],
  ['xis', 'Car01INFO1'],
  ['cs', 'c1'],
])('the format %s gives the name %s', (format, name) => expect(tyreSetNamePreview(format)).toMatch(`Preview: ${name}`));
