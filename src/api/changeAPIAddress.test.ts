import { expect, test } from 'vitest';
import { changeAPIAddress } from './changeAPIAddress.ts';

test('a filter of records stays with their server, and is there again on the way back', () => {
  const key = 'my-jobs.issueIDs';
  changeAPIAddress('http://track');
  localStorage.setItem(key, '["brakes"]');
  changeAPIAddress('http://factory/graphql');
  expect(localStorage.getItem(key)).toBeNull();
  localStorage.setItem(key, '["gearbox"]');
  changeAPIAddress('http://factory');
  expect(localStorage.getItem(key)).toBe('["gearbox"]');
  changeAPIAddress('http://track');
  expect(localStorage.getItem(key)).toBe('["brakes"]');
});
