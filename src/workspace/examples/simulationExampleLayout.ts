/*
 * Describes the simulation example: a grid of four plots over speed inside the first tab, with
 * further tabs beside it. `channel` makes the settings of one quantity, and `plot` combines the
 * channels of the y axis with a fixed x axis.
 */
import { borderAndTabs, exampleFor, gridOfFour, settingsTab, tab } from './frames.ts';

/**
 * The gain has to match the unit in the axis label: 3.6 turns 50 m/s into 180 km/h, 1000 turns
 * metres into millimetres, and 180 / π turns radians into degrees.
 */
const channel = (name: string, gain: number, decimals = 2) => ({ name, gain, offset: 0, decimals });

/** Over the speed of the car */
const plot = (dataScope: string, label: string, ...yChannel: object[]) => ({
  timeBase: 'Sim',
  dataScope,
  xChannel: channel('vCar', 3.6),
  xAxisType: 'DATA',
  yChannel,
  xAxis: { label: 'Speed [km/h]' },
  yAxis: { label },
});
const lateral = 'STEADY_STATE_LATERAL';

/**
 * `gridOfFour` places the plots in the order of the list: 'Ride Height' and 'Stiffness' in the
 * first line, 'Mech Bal' and 'AeroBal' in the second. 'Aero' and 'Suspension' have no kind and
 * stay empty.
 */
export const simulationExampleLayout = exampleFor(
  'SIMULATION',
  'tolle config',
  borderAndTabs(
    [tab('#dd1a7eb1-628b-4a1a-aa38-4f29fa0b4334', 'Runs', 'runSelectTree'), settingsTab],
    [
      tab('#5012978d-2792-42c9-b27c-d6122edd1bce', 'Overview', 'subLayout', {
        model: gridOfFour([
          tab(
            '#1a5393ba-14d5-4dc9-af58-96bcb2d782ec',
            'Ride Height',
            'plotlyPlotSimulation',
            plot(lateral, 'Ride height [mm]', channel('hRideF', 1000), channel('hRideR', 1000)),
          ),
          tab(
            '#bbd7c611-a0db-4777-9c75-bef554f066f9',
            'Stiffness',
            'plotlyPlotSimulation',
            plot(lateral, 'Roll [°]', channel('aRoll', 180 / Math.PI, 3)),
          ),
          tab(
            '#20c41b81-e552-4fe5-95ae-952b6cf6e749',
            'Mech Bal',
            'plotlyPlotSimulation',
            plot(lateral, 'Roll stiffness, front [%]', channel('rRollF', 100)),
          ),
          tab(
            '#6198f8a9-dbf0-4b4f-8fb1-6b2f9d511fb1',
            'AeroBal',
            'plotlyPlotSimulation',
            plot('STEADY_STATE_STRAIGHT_LINE', 'Aero balance, front [%]', channel('rAeroF', 100)),
          ),
        ]),
      }),
      tab('#013c5948-356b-4167-a337-108177f4f546', 'Aero'),
      tab('#f686807f-aef2-4651-9dfc-0e20f8e47c4f', 'Suspension'),
      tab('#b3847d18-02d9-4079-b513-694dc946113c', 'Setups', 'setupInput'),
    ],
  ),
);
