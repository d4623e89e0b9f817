/*
 * Composes the KPI and the report example from the same grid of four plots. Channels go into plot
 * settings, these into tabs of the grid, and the grid's model becomes the config of a 'subLayout'
 * tab in the outer layout. To that outer model the inner one is plain data, so `buildPageModel`
 * doesn't count the inner tabs.
 */
import { borderAndTabs, exampleFor, gridOfFour, settingsTab, tab } from './frames.ts';

/**
 * Has no `mode`, because each of the three top speed plots spreads this object and adds its own.
 */
const topSpeed = { name: 'lapKPI.vCar.Lap.Max', gain: 1, offset: 0, decimals: 3 };
const lapTime = { name: 'tLapMax', label: 'laptime', gain: 1, offset: 0, decimals: 3, mode: 'lines+markers' };
const tyrePressure = {
  name: 'lapKPI.pTyreFL.Lap.Mean',
  label: 'pTyreFL',
  gain: 1,
  offset: 0,
  decimals: 3,
  mode: 'lines+markers',
};

/**
 * `rest` replaces whole keys and merges nothing within them. That is why `lapTimePlot` repeats
 * name, gain, offset and decimals of `xChannel` just to add a label.
 */
const plot = (yChannel: object[], rest = {}) => ({
  timeBase: 'Lap',
  xChannel: { name: 'tDay', gain: 1, offset: 0, decimals: 3 },
  xAxisType: 'TIME',
  yChannel,
  xScale: { method: 'FULL' },
  yScale: { method: 'FULL' },
  ...rest,
});

/**
 * `value` is a list even for a single line: RANGE takes two bounds, [78, 80], and the other limits
 * one value, such as [72].
 */
const lapTimePlot = (yChannel: object[]) =>
  plot(yChannel, {
    xChannel: { name: 'tDay', label: 'Daytime', gain: 1, offset: 0, decimals: 3 },
    title: 'laptime plot',
    constantLines: [
      { color: '#0000FF', value: [72], limit: 'LOWER', orientation: 'Y' },
      { color: '#FF0000', value: [84], limit: 'UPPER', orientation: 'Y' },
      { color: '#00FF00', value: [78, 80], limit: 'RANGE', orientation: 'Y' },
      { color: '#000000', value: [76], limit: 'LINE', orientation: 'Y', lineWidth: 2, lineStyle: 'solid' },
    ],
  });

/**
 * The channels reach the first plot alone, and `enableTabStrip` goes to the first tab set alone.
 */
const grid = (lapTimeChannels: object[]) =>
  gridOfFour(
    [
      tab('#c50ebfc0-b8dd-4349-98a7-70dc85df2418', 'Laptime', 'newPlot', lapTimePlot(lapTimeChannels)),
      tab(
        '#7459d31d-6da5-4acd-89e7-2a444bbe9663',
        'Top Speed "topspeed" range',
        'newPlot',
        plot([{ ...topSpeed, mode: 'lines' }]),
      ),
      tab(
        '#dc34c680-5b75-40b7-a1de-6fbfe84af214',
        'Top Speed wide range',
        'newPlot',
        plot([{ ...topSpeed, mode: 'markers' }]),
      ),
      tab(
        '#dca48eb1-f757-4ea1-a2a3-fd50bba6ddf5',
        'Top speed narrow range',
        'newPlot',
        plot([{ ...topSpeed, mode: 'lines+markers' }]),
      ),
    ],
    { enableTabStrip: true },
  );

/**
 * 'Tyres' has no kind, so `panelFactory` draws nothing in it.
 */
export const kpiExampleLayout = exampleFor(
  'KPI',
  'KPI Overview Example',
  borderAndTabs(
    [
      tab('#615363ec-7530-432d-91c9-18191171a503', 'Runs', 'runSelectTree'),
      settingsTab,
      tab('#cfd0c45e-ea79-4d9f-9351-b4b75e64a744', 'Colors', 'colorSettings'),
    ],
    [
      tab('#505ad2f7-0ac4-4456-9403-49e47ff30c49', 'KPI', 'subLayout', {
        model: grid([
          { ...lapTime, id: '#tLapMax' },
          { ...tyrePressure, id: '#lapKPI.pTyreFL.Lap.Mean' },
        ]),
      }),
      tab('#fe907d1c-76de-4b48-a2dc-84b7e2f668bc', 'Tyres'),
    ],
  ),
);

/**
 * Uses the same tab ids as the KPI example, but its lap time channel goes in without an id.
 */
export const reportExampleLayout = exampleFor(
  'REPORT',
  'Report Plot Config Example',
  borderAndTabs(
    [settingsTab],
    [
      tab('#505ad2f7-0ac4-4456-9403-49e47ff30c49', 'KPI', 'subLayout', { model: grid([lapTime]) }),
      tab('#fe907d1c-76de-4b48-a2dc-84b7e2f668bc', 'Tyres'),
    ],
  ),
);
