/*
 * Drives `config_default` against the browser's real `localStorage`, partly by writing past it to
 * plant damaged text. The settings module is loaded once, so its listeners, its known sign-in
 * texts and its unsaved values outlive a test. Emptying the storage is enough before each one,
 * because a known sign-in text is ignored as soon as its item is gone.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { config_default, storageFault } from './settings.ts';

beforeEach(() => localStorage.clear());

test.each([
  ['timezone.preference', 'LAPTOP'],
  ['interface.theme', 'system'],
  ['runsheet.mainviewSelections', {}],
  ['kpiOverview.selectedEvents', []],
  ['security.jwt', ''],
  ['offlineData', ''],
])('%s has its default while it is unset, empty or unreadable', (key, value) => {
  expect(config_default.get(key)).toEqual(value);
  config_default.set(key, '');
  expect(config_default.get(key)).toEqual(value);
  localStorage.setItem(key, '{');
  expect(config_default.get(key)).toEqual(value);
});

test.each([
  ['api.address', { a: 1 }, ''],
  ['interface.theme', 'green', 'system'],
  ['kpiOverview.selectedEvents', {}, []],
])('%s does not become %o', (key, damaged, value) => {
  localStorage.setItem(key, JSON.stringify(damaged));
  // The address falls back on the server that the build names, which differs by environment, so
  // just its type is checked.
  expect(config_default.get(key) ?? '').toEqual(key === 'api.address' ? expect.any(String) : value);
});

test('values that count as nothing elsewhere are kept', () => {
  for (const value of [false, 0, null, []]) {
    // The getter replaces `undefined` and the empty string, so a check for falsy values there
    // would break this.
    config_default.set('session.showSessionTimeRemaining', value);
    expect(config_default.get('session.showSessionTimeRemaining')).toEqual(value);
  }
});

test('a listener hears of its key and of all below it, until it ends', () => {
  const [group, token] = [vi.fn(), vi.fn()];
  const end = config_default.onDidChange('security', group);
  config_default.onDidChange('security.jwt', token);
  config_default.set('security.jwt', 'a');
  // Listeners match by the start of the key: `security.jwt` begins with `security`, but not the
  // other way round, hence 2 calls and 1.
  config_default.set('security', {});
  expect([group.mock.calls.length, token.mock.calls.length]).toEqual([2, 1]);
  end();
  config_default.set('security.jwt', 'a');
  expect([group.mock.calls.length, token.mock.calls.length]).toEqual([2, 2]);
});

test('a full storage keeps nobody from choosing', () => {
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  const tell = vi.spyOn(storageFault, 'tell');
  // The first failed write finds no unsaved values and tells; the second finds `light` waiting and
  // stays quiet.
  for (const theme of ['light', 'dark']) config_default.set('interface.theme', theme);
  expect(config_default.get('interface.theme')).toBe('dark');
  expect(tell).toHaveBeenCalledOnce();
  full.mockRestore();
  // A write that succeeds must also drop the unsaved `dark`, which would otherwise win over the
  // stored text.
  config_default.set('interface.theme', 'light');
  expect([config_default.get('interface.theme'), localStorage['interface.theme']]).toEqual(['light', '"light"']);
});
