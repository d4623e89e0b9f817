/*
 * Checks that an edit to one setup reaches the loaded run that holds it while its save is still
 * under way, and leaves the other run alone.
 */
import { expect, test, vi } from 'vitest';
import { saveValues } from '../../api/edits/edits.ts';
import { setupPathOf } from '../../api/edits/setup-path.ts';
import { config_default } from '../../frame/base/settings.ts';
import { createPage, type PageState } from './page.ts';
import { showTypedSetups } from './showTypedSetups.ts';

test('what is typed into a setup shows in the loaded runs before it is saved, as far as they hold it', () => {
  // This request never settles, so the edit stays open for the whole test.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
  const page = createPage();
  const run = (_id: string) => ({ runSheet: { _id, setup: { _id: `setup of ${_id}`, front: { hRide: 1 } } } });
  const loadedRunSheets = { a: run('a'), b: run('b') } as unknown as PageState['loadedRunSheets'];
  page.update({ loadedRunSheets });
  const before = page.store.getState().loadedRunSheets.a;
  const stop = showTypedSetups(page, () => {});
  void saveValues('UpdateCarSetupMutation', 'setup of b', [
    [setupPathOf('front.hRide'), 2],
    [setupPathOf('rear.hRide'), 3],
  ]);
  const now = page.store.getState().loadedRunSheets;
  // The same object, not merely an equal one: an untouched run must not look changed.
  expect(now.a).toBe(before);
  // The run holds no `rear`, so the value typed for it is not added.
  expect(now.b.runSheet.setup).toEqual({ _id: 'setup of b', front: { hRide: 2 } });
  stop();
});
