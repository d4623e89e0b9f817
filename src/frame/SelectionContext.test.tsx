/*
 * Tests how a selection outlives its provider and to whom it belongs. Each provider reads the
 * stored choice when it mounts and again when the server or the person changes, so the tests
 * switch these settings and look at what the hook returns.
 */
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { config_default } from './base/settings.ts';
import { defaultSelection, SelectionContextProvider, useSelection } from './SelectionContext.tsx';

/**
 * Each call mounts a provider of its own; main and secondary ones store under different keys.
 */
const draw = (secondary = false) =>
  renderHook(useSelection, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <SelectionContextProvider secondary={secondary}>{children}</SelectionContextProvider>
    ),
  }).result;

// Choices lie in both storages, so one left over in either would show up in the next test.
beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  config_default.set('api.address', 'team.example');
});

test('a selection is there again for the next provider, but for the run sheet', () => {
  const first = draw();
  const second = draw(true);
  act(() => {
    first.current.updateSelection({ eventID: 'e1', runSheetID: 'r1' });
    // Comes before the next drawing, yet has to build on the update above instead of overwriting
    // it.
    first.current.updateSelection({ NRun: 3 });
  });
  expect(first.current.selection).toEqual({ ...defaultSelection, eventID: 'e1', NRun: 3, runSheetID: 'r1' });
  expect(second.current.selection).toEqual(defaultSelection);
  // Empty fields are stored as '' and read back as null, while the run sheet is stored as null
  // whatever was chosen.
  expect(config_default.get('runsheet.mainviewSelections')).toMatchObject({ sessionID: '', runSheetID: null });
  expect(draw().current.selection).toEqual({ ...defaultSelection, eventID: 'e1', NRun: 3 });
});

test('what was chosen on one server means nothing on another', () => {
  const shown = draw();
  act(() => shown.current.updateSelection({ eventID: 'e1' }));
  // The stored choice names its server, so it is passed over here but not deleted, and is found
  // again on the way back.
  act(() => config_default.set('api.address', 'other.example'));
  expect(shown.current.selection).toEqual(defaultSelection);
  act(() => config_default.set('api.address', 'team.example'));
  expect(shown.current.selection.eventID).toBe('e1');
});

test('the next person sees nothing of what the last one has chosen', () => {
  const signIn = (sub: string) => config_default.set('security.jwt', `x.${btoa(JSON.stringify({ sub }))}.x`);
  signIn('tom');
  const shown = draw();
  act(() => shown.current.updateSelection({ eventID: 'e1' }));
  act(() => signIn('marta'));
  expect(shown.current.selection).toEqual(defaultSelection);
  act(() => signIn('tom'));
  expect(shown.current.selection.eventID).toBe('e1');
});
