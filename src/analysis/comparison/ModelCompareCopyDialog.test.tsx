/*
 * Checks how the copy dialog treats setups of the source's own car and of other cars: it ticks one
 * box of each and watches the Apply button and the warning. The tree given decides whether
 * anything is left to copy to another car. The dialog is drawn within a query provider, with an
 * admin's token in the settings.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { config_default } from '../../frame/base/settings.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import { ModelCompareCopyDialog } from './ModelCompareCopyDialog.tsx';

const run = (id: string, contestantID: string) => {
  const setup = {
    _id: id,
    chassisSpecID: 'gt',
    chassisAssemblyID: id,
    massTeam: { mCarFL: 300 },
    front: { hRide: 0.05 },
  };
  return {
    runSheet: { _id: id, contestantID, setupID: id, setup, NRunTiming: Number(id) },
  } as unknown as LoadedRunSheet;
};
/**
 * Run 1 is the source, so the dialog lists 2 (car b) and 3 (car a), in this order.
 */
const runs = [run('1', 'a'), run('2', 'b'), run('3', 'a')];
const weight = { label: 'Weight', path: 'runSheet.setup.massTeam.mCarFL' };
const height = { label: 'Height', path: 'runSheet.setup.front.hRide' };

test.each([
  ['only the rest', [weight, height], true],
  ['nothing else', [weight], false],
])('setups of other cars get %s, which the dialog says before', async (words, tree, mayApply) => {
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
  render(
    <QueryClientProvider client={queryClient}>
      <ModelCompareCopyDialog source={runs[0]} tree={tree} runs={runs} close={() => {}} />
    </QueryClientProvider>,
  );
  const apply = () => (screen.getByRole('button', { name: 'Apply' }) as HTMLButtonElement).disabled === false;
  const [other, own] = screen.getAllByRole('checkbox');
  // With nothing ticked there is neither a copy to apply nor a warning.
  expect([apply(), screen.queryByRole('alert')]).toEqual([false, null]);
  await userEvent.click(other);
  expect(screen.getByRole('alert').textContent).toContain(words);
  expect(apply()).toBe(mayApply);
  // The own car also takes the weight, so Apply is enabled in both cases.
  await userEvent.click(own);
  expect(apply()).toBe(true);
});
