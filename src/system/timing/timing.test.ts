/*
 * Checks the plain functions behind the timing pages without rendering anything: what the list
 * says of a configuration, how a matching report is split, whether followed cars are missing, and
 * how a record becomes form values and turns back into one.
 */
import { expect, test } from 'vitest';
import type { ConfigStatus } from '../../frame/timing/timingServiceStatus.ts';
import { liveState, reportLines } from './live-state.ts';
import { isValidTimingURL, type LoadedTimingConfig, missesCars, toFormValues, toRecord } from './timing-config-form.ts';

/**
 * The cases vary this entry one field at a time; without a sessionMatchID, for example, only the
 * colour moves from success to warning.
 */
const session = { failed: false, declaredSession: 'Type=P,SessionName=Practice 2,Flag=GREEN', sessionMatchID: 'a' };

test.each([
  ['runs in a session that it knows', true, session, 'Running', 'Practice 2', 'text-success'],
  [
    'runs in one that it does not know',
    true,
    { ...session, sessionMatchID: null },
    'Running',
    'Practice 2',
    'text-warning',
  ],
  ['declares something without a name', true, { ...session, declaredSession: 'Type=P' }, 'Running', '', 'text-success'],
  ['has failed', true, { failed: true, message: 'No connection' }, 'Error', '--', undefined],
  ['was switched off meanwhile', false, session, '', 'Practice 2', 'text-success'],
  ['is active, and nobody knows more', true, undefined, '', '--', undefined],
])('what the list says of a configuration that %s', (_, active, entry, status, declaredName, sessionColour) => {
  // The cast lets a case give only some fields of an entry. The switched-off case shows that
  // active false empties the status but leaves the declared session and its colour.
  const shown = liveState(active, entry as ConfigStatus | undefined);
  expect(shown).toMatchObject({ status, declaredName });
  expect(shown.sessionColour).toBe(sessionColour);
});

test('a matching report is cut at its two characters, and an empty one asks what may be missing', () => {
  expect(reportLines('FP1/nFP2: Match (100%)')).toEqual(['FP1', 'FP2: Match (100%)']);
  // A real line break is no separator; only a slash followed by the letter n cuts.
  expect(reportLines('one\nline')).toEqual(['one\nline']);
  expect(reportLines('')).toHaveLength(4);
});

// One '7' strikes out one of two cars with that number, so the other is missing. An empty text
// gives a single empty number that matches nothing, and an empty season has nothing left over.
test.each([
  ['1, 2 , 3', ['1', '2', '3'], false],
  ['1,2', ['1', '2', '3'], true],
  ['ALL', ['1', '2', '3'], false],
  ['7', ['7', '7'], true],
  ['', [], false],
])('cars "%s" of %j', (followed, season, isMissing) => {
  expect(missesCars(followed, season)).toBe(isMissing);
});

test('a configuration is stored as the timing service reads it, and what the form does not show is not sent', () => {
  const loaded = { _id: 'a', active: true, followedCarNumbers: ['1', '2'], timingPort: 5 } as LoadedTimingConfig;
  const values = toFormValues(loaded);
  expect(values).toMatchObject({ followedCarNumbers: '1,2', timingPort: 5 });
  expect(values).not.toHaveProperty('active');
  const typed = {
    ...values,
    followedCarNumbers: '1, 2,',
    timingPort: 50_000.7,
    fallbackTimedSectorsCount: '' as never,
  };
  // The trailing comma yields an empty third number, the port is cut and not rounded up to 50001,
  // and the emptied number field becomes null.
  expect(toRecord(typed)).toMatchObject({
    followedCarNumbers: ['1', '2', ''],
    timingPort: 50_000,
    fallbackTimedSectorsCount: null,
  });
  expect(['timing.example', 'localhost', '', null, 'a .b'].map(isValidTimingURL)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ]);
});
