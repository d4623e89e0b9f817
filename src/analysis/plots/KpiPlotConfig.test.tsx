/*
 * Renders the settings form with a nearly complete plot and checks what Apply hands on. A required
 * field that is empty has to block it; once filled, the result must hold the edits as well as
 * settings without a field.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { KpiPlotConfig } from './KpiPlotConfig.tsx';
import type { PlotTabConfig } from './plot-tab-config.ts';

// An empty module takes the place of the database, so that importing the form doesn't load the
// real one.
vi.mock('../../frame/base/dashboardDatabase.ts', () => ({}));

const edit = (nodeConfig: PlotTabConfig) => {
  const onNodeConfigChange = vi.fn();
  render(
    <QueryClientProvider client={new QueryClient()}>
      <KpiPlotConfig nodeConfig={nodeConfig} onNodeConfigChange={onNodeConfigChange} />
    </QueryClientProvider>,
  );
  return onNodeConfigChange;
};
const apply = () => userEvent.click(screen.getByRole('button', { name: 'Apply' }));

test('a plot is set up when all that it needs is there, and keeps what the form doesn’t show', async () => {
  const channel = { name: 'lapKPI.old.channel', gain: 1, offset: 0 };
  const config = {
    timeBase: 'Lap',
    xAxisType: 'DATA',
    xChannel: { ...channel, name: 'NLapRun', decimals: 0 },
    yChannel: [{ ...channel, id: 'y' }],
    xScale: { method: 'FULL' },
    yScale: { method: 'FULL' },
    margin: { l: 90 },
    title: 'kept',
  } as PlotTabConfig;
  const stored = edit(config);
  await apply();
  // The first Decimals box belongs to the x channel, which has 0; the second is that of the y
  // channel, which the config leaves empty.
  const decimals = screen.getAllByRole('textbox', { name: 'Decimals' })[1];
  // Not every DOM has the ariaInvalid property, hence the attribute as a second source. Waiting
  // for the mark also ensures that validation has run before the next line claims that nothing was
  // stored.
  await waitFor(() => expect(decimals.ariaInvalid ?? decimals.getAttribute('aria-invalid')).toBe('true'));
  expect(stored).not.toHaveBeenCalled();
  await userEvent.type(decimals, '2');
  // Adding a line and removing it again leaves an empty list, so constantLines is expected as [].
  await userEvent.click(screen.getByRole('button', { name: 'Add Constant Line / Range' }));
  await userEvent.click(screen.getByRole('button', { name: 'Remove line 1' }));
  await apply();
  // A channel that the last search didn't find stays.
  await waitFor(() =>
    expect(stored).toHaveBeenCalledWith({
      ...config,
      yChannel: [{ ...config.yChannel[0], decimals: 2 }],
      constantLines: [],
      customFilters: [],
      markerSizeConfig: expect.anything(),
      options: expect.anything(),
      xAxis: expect.anything(),
      yAxis: expect.anything(),
      xScale: expect.objectContaining({ method: 'FULL' }),
      yScale: expect.objectContaining({ method: 'FULL' }),
      xChannel: expect.objectContaining(config.xChannel),
    }),
  );
});
