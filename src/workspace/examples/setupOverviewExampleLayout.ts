/*
 * Describes the setup example: an outer layout whose single main tab holds an inner layout with a
 * table of runs and a plot. Small builders turn a field and its unit into an element, and elements
 * into a labelled line of the table. The finished settings then go into the tabs as their config.
 */
import type { TypedUnit } from '../../domain/units.ts';
import { borderAndTabs, exampleFor, row, settingsTab, tab, tabSet } from './frames.ts';

/**
 * Takes the unit first and the field later, so that each unit is written once.
 * `length('setup.rear.hRide')` gives that field with the LENGTH unit, gain 1, offset 0 and
 * decimals 1.
 */
const element = (unitType: TypedUnit) => (field: string) => ({ field, unitType, gain: 1, offset: 0, decimals: 1 });
const length = element({ type: 'LENGTH', unit: 'MILLIMETRES' });
const angle = element({ type: 'ANGLE', unit: 'DEGREES' });
const temperature = element({ type: 'TEMPERATURE', unit: 'CELSIUS' });
const number = element({ type: 'NUMBER', unit: null });
/**
 * Texts get gain, offset and decimals as well, since the builder makes no difference between
 * types.
 */
const text = element({ type: 'STRING', unit: null });

/**
 * The label names its elements in the order in which they are passed: for "Ride Height F/R", front
 * comes before rear.
 */
const line = (label: string, ...elements: object[]) => ({ label, elements, textAlign: 'text-left' });
/**
 * A heading is a line with an empty `elements` list and a background.
 */
const heading = (label: string) => ({ ...line(label), background: '#bbdefb' });

/**
 * The list is flat. Lines belong to a heading by their position alone, so moving a line can put it
 * under another heading.
 */
const runOverview = {
  groupBy: '',
  fontSize: 'text-sm',
  horizontal: false,
  fields: [
    heading('Setup Data'),
    line('Ride Height F/R', length('setup.front.hRide'), length('setup.rear.hRide')),
    line('Camber F L/R', angle('setup.frontLeft.aCamber'), angle('setup.frontRight.aCamber')),
    line('Camber R L/R', angle('setup.rearLeft.aCamber'), angle('setup.rearRight.aCamber')),
    heading('Run Data'),
    line('Air / Track', temperature('runSheet.weather.TAir'), temperature('runSheet.weather.TTrack')),
    line('Driver', text('runSheet.driverComments')),
    line('Engineer', text('runSheet.engineerComments')),
    heading('KPI'),
    line('tLap / vMax', number('runSheet.fastestLap'), number('runSheet.runKPI.vCar.Run.Max')),
    heading('SIM'),
    line('last update', text('simResults.DEVELOPMENT.updatedAt')),
  ],
};

/**
 * Both rows have ids written down, whereas `xChannel` is a single object and has none.
 */
const rideHeightTracker = {
  timeBase: 'Run',
  xAxisType: 'DATA',
  xChannel: { name: 'RunName' },
  customFilters: [],
  yChannel: [
    { id: '6d49d6e6-d694-480a-8159-22149faf53ed', name: 'setup.front.hRide', gain: 1, offset: 0 },
    { id: 'f00a596a-3b89-46be-b1aa-c746233931b5', name: 'setup.rear.hRide', gain: 1, offset: 0 },
  ],
};

/**
 * Rows change direction with each level, and the outermost one runs horizontally by default. The
 * two tab sets therefore lie one above the other and share the height 65 to 35. The 19 has no
 * effect on sizes while that row has no sibling.
 */
export const setupOverviewExampleLayout = exampleFor(
  'SETUPOVERVIEW',
  'Setup Overview Example',
  borderAndTabs(
    [tab('#8be1a58d-3388-4ef7-9ff5-d5e989fff924', 'Runs', 'runSelectTree'), settingsTab],
    [
      tab('#25ff257e-8b48-481f-a841-fa04d8661739', 'Overview', 'subLayout', {
        model: {
          global: {},
          borders: [],
          layout: row('#97858f51-74f4-450a-98bf-cd1f9f9072db', [
            row(
              '#a6a5b00d-7ab5-45e8-92dc-8e7eebe3cf6d',
              [
                tabSet('#2eb83835-3da8-45cd-bffc-d78454413f93', {
                  weight: 65,
                  children: [
                    tab('#95d721a0-77d9-4e6b-9724-31959182d656', 'Run Overview', 'table_SETUPOVERVIEW', runOverview),
                  ],
                }),
                tabSet('#9623c7b1-f276-4ddb-8b1b-1d4664ecdb94', {
                  weight: 35,
                  children: [
                    tab('#c1cd7cd7-cdcd-4fea-8197-d767d2cf274a', 'Ride Height Tracker', 'newPlot', rideHeightTracker),
                  ],
                }),
              ],
              19,
            ),
          ]),
        },
      }),
    ],
  ),
);
