/*
 * Adds two screen layouts that plot simulation results over the speed of the car. A curve function
 * is first fixed to one kind of simulation and then called with a channel, which yields a finished
 * plot tab. The first layout sets the run tree and setup input beside straight-line and cornering
 * curves; the second belongs to the run sheet and ties its run tree, plot and legend together by a
 * data group.
 */
import type { Demo } from './add.ts';
import { model, modelWithoutColors, row, tab, tabs } from './layouts.ts';

/**
 * The gain turns the unit of the channel into the one in the label; without it the value is
 * plotted as it is.
 */
interface Curve {
  name: string;
  label: string;
  gain?: number;
  decimals?: number;
}

/** Over the speed of the car */
const curve =
  (dataScope: string, component = 'plotlyPlotSimulation', more: object = {}) =>
  ({ name, label, gain = 1, decimals = 2 }: Curve) =>
    tab(label.replace(/ \[.*/, ''), component, {
      timeBase: 'Sim',
      dataScope,
      xAxisType: 'DATA',
      xChannel: { name: 'vCar', gain: 3.6, offset: 0, decimals: 0 },
      yChannel: [{ id: name, name, gain, offset: 0, decimals, mode: 'lines' }],
      xAxis: { label: 'Speed [km/h]' },
      yAxis: { label },
      xScale: { method: 'FULL' },
      yScale: { method: 'FULL' },
      options: { showDataInLegend: true },
      ...more,
    });
const straight = curve('STEADY_STATE_STRAIGHT_LINE');
const cornering = curve('STEADY_STATE_LATERAL');
/**
 * Used by both layouts. The gain of 1000 shows 0.056 m as 56 mm.
 */
const frontHeight = { name: 'hRideF', label: 'Front ride height [mm]', gain: 1000 };

/** Runs and setups beside the curves that their changes move */
export function addSimulationLayouts(demo: Demo) {
  const { add } = demo;
  const rearHeight = { name: 'hRideR', label: 'Rear ride height [mm]', gain: 1000 };
  add('FlexLayoutConfig', {
    name: 'Setup changes',
    version: '1',
    intendedFor: 'SIMULATION',
    isPublic: true,
    model: modelWithoutColors(
      tabs(
        45,
        tab('Run Tree', 'runSelectTree', { showRunSelection: true, showContestantFilter: true }),
        tab('Setup Input', 'setupInput'),
      ),
      row(
        55,
        tabs(
          50,
          straight(frontHeight),
          straight(rearHeight),
          straight({ name: 'rAeroF', label: 'Aero balance, front [%]', gain: 100 }),
        ),
        tabs(
          50,
          cornering({ name: 'gLat', label: 'Lateral grip [g]', gain: 1 / 9.81, decimals: 3 }),
          cornering({ name: 'aRoll', label: 'Roll [°]', gain: 180 / Math.PI }),
          cornering({ name: 'rRollF', label: 'Roll stiffness, front [%]', gain: 100 }),
        ),
      ),
    ),
  });
  addToDashboard(demo);
}

/** The simulations of the run that is on: ask for one, see what becomes of it, and lay its curve over another's. */
function addToDashboard({ add }: Demo) {
  // The run tree, the plot and the legend must carry the same group, or they would no longer refer
  // to the same selection.
  const dataGroup = 'A';
  // The empty options replace the default ones, which drops showDataInLegend; the legend has a tab
  // of its own here.
  const plotted = curve('STEADY_STATE_STRAIGHT_LINE', 'newPlot', { dataGroup, options: {} });
  const shown = { showEventSelection: true, showRunSelection: true, showSimulationSelection: true };
  add('FlexLayoutConfig', {
    name: 'Simulations',
    version: '1',
    intendedFor: 'RUNSHEET',
    isPublic: true,
    model: model(
      tabs(
        50,
        tab('Run Tree', 'runSelectTree', { ...shown, dataGroup }),
        tab('Simulations', 'simulationForRun'),
        tab('Dispatch Simulations', 'simulationDispatch'),
        tab('Simulation Logs', 'logWrapper'),
      ),
      row(
        50,
        tabs(75, plotted(frontHeight)),
        tabs(25, tab('Legend', 'simulationPlotLegend', { dataGroup, simResultFilter: 'STEADY_STATE_STRAIGHT_LINE' })),
      ),
    ),
  });
}
