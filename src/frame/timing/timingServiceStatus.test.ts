/*
 * Checks the way from the server's two lists to one state, through statusByConfig and timingState
 * together.
 */
import { expect, test } from 'vitest';
import { statusByConfig, timingState } from './timingServiceStatus.ts';

/**
 * The cast lets one small entry stand in either list, though the types of the two differ and ask
 * for more fields.
 */
const entry = (id: string, active = true) =>
  ({ timingServiceConfigID: id, timingServiceConfig: { _id: id, active, name: id } }) as never;

test.each([
  ['nothing', [], [], 'STOPPED'],
  ['one that works', [entry('a')], [], 'RUNNING'],
  ['one that failed beside one that works', [entry('a')], [entry('b')], 'ERROR'],
  ['one that is in both lists', [entry('a')], [entry('a')], 'ERROR'],
  ['one that is switched off beside one that works', [entry('a'), entry('b', false)], [], 'STOPPED'],
  ['a failed one that is switched off', [], [entry('a', false)], 'STOPPED'],
])('%s', (_, activeConfigs, failedConfigs, state) => {
  expect(timingState(statusByConfig({ activeConfigs, failedConfigs }))).toBe(state);
});
