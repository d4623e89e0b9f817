/*
 * Builds ready-made page arrangements as plain nested objects and stores each one as a public
 * FlexLayoutConfig record. Channel descriptions become plots through plot and table columns
 * through column; these go into tabs, tabs into tab sets and rows, and modelWith wraps the tree
 * and numbers its nodes. The comparison table and tree read specifications from the store, and the
 * setup tabs read a style from it, so addLayouts has to run after those records exist. The push
 * lap time of the event sets both the lap filter of the plots and the limit in the table.
 */
import type { Demo } from './add.ts';
import type { DemoEvent } from './championship.ts';
import { addNarrowStyle } from './run-sheet-styles.ts';

/**
 * A channel states just what differs from the defaults: channel and column fill in a gain of 1 and
 * an offset of 0. The same description can therefore serve a plot and a table.
 */
interface Channel {
  name: string;
  label: string;
  /** Where there is no room for more */
  short?: string;
  /**
   * Factor from the stored unit to the one in the label: 3.6 shows 50 m/s as 180 km/h.
   */
  gain?: number;
  /**
   * Added to the value, hence the negative KELVIN: 373.15 K reads 100 °C.
   */
  offset?: number;
  decimals?: number;
  /**
   * Replaces the solid line that channel sets by default.
   */
  lineStyle?: string;
}

const KELVIN = -273.15;
export const lapTime: Channel = { name: 'tLapMax', label: 'Lap time [s]', short: 'Lap time', decimals: 3 };
export const topSpeed: Channel = {
  name: 'lapKPI.vCar.Lap.Max',
  label: 'Top speed [km/h]',
  short: 'vMax',
  gain: 3.6,
  decimals: 1,
};
export const brakes: Channel = {
  name: 'lapKPI.TBrakeDiscFMax',
  label: 'Front brakes [°C]',
  short: 'T brake',
  offset: KELVIN,
  decimals: 0,
};
export const pressure: Channel = {
  name: 'lapKPI.pTyreFL.Lap.Mean',
  label: 'Tyre pressure FL [bar]',
  short: 'p tyre',
  decimals: 2,
};
/**
 * Shared by both ride heights, so that they fit one axis in millimetres: 0.058 m reads 58.0.
 */
const height = { gain: 1000, decimals: 1 };
const frontHeight: Channel = { name: 'setup.frontLeft.hRide', label: 'Front left', ...height };
/**
 * Drawn in the same plot as the front, and told apart from it by the dashes.
 */
const rearHeight: Channel = { name: 'setup.rearLeft.hRide', label: 'Rear left', ...height, lineStyle: 'dash' };
const runTopSpeed: Channel = { name: 'runKPI.vCarMax', label: 'Top speed [km/h]', gain: 3.6, decimals: 1 };
const oil: Channel = {
  name: 'runKPI.TMotorOilLastFlyingLapAverage',
  label: 'Motor oil [°C]',
  offset: KELVIN,
  decimals: 1,
};

/** Ids by the place in the layout, since each must be its only one. */
function numbered(nodes: object[], path = '#demo'): object[] {
  // Answers new objects and leaves the given nodes as they are, which is why one tab constant can
  // stand in several arrangements and get a different id in each.
  return nodes.map((node, index) => {
    // Places count from 1 and are strung together on the way down: the first child of the second
    // node is #demo-2-1.
    const id = `${path}-${index + 1}`;
    // The numbered children come last, to replace the ones copied with the node. A node without
    // children gets an id and nothing more.
    return { id, ...node, ...('children' in node && { children: numbered(node.children as object[], id) }) };
  });
}
export const tab = (name: string, component: string, config?: object) => ({ type: 'tab', name, component, config });
/**
 * The first tab given is the one that is open at the start, so the order of the children matters.
 * Weights are shares among neighbours; the arrangements below let them add up to 100.
 */
export const tabs = (weight: number, ...children: object[]) => ({ type: 'tabset', weight, selected: 0, children });
/**
 * FlexLayout turns the direction at each level, so a row inside the top row puts its tab sets one
 * above the other.
 */
export const row = (weight: number, ...children: object[]) => ({ type: 'row', weight, children });
const settings = tab('Settings', 'settings');
const colors = tab('Colors', 'colorSettings');
/**
 * Border tabs are numbered from a prefix of their own; with the default path, the first of them
 * would get #demo-1, the same as the first node of the page.
 */
const modelWith = (atBorder: object[], children: object[]) => ({
  global: { tabSetMinWidth: 100, tabSetMinHeight: 100, tabEnableFloat: false },
  borders: [
    {
      type: 'border',
      location: 'left',
      size: 300,
      children: numbered(atBorder, '#demo-border'),
    },
  ],
  layout: { type: 'row', id: '#demo', children: numbered(children) },
});
export const model = (...children: object[]) => modelWith([settings, colors], children);
/** For pages whose runs have no colours of their own */
export const modelWithoutColors = (...children: object[]) => modelWith([settings], children);

/**
 * Takes short out, since it is meant for tables, and spreads the rest last, so that a lineStyle of
 * the channel wins over the default. The name doubles as id, so a channel should stand once in a
 * plot.
 */
const channel = ({ gain = 1, offset = 0, short, ...rest }: Channel) => ({
  id: rest.name,
  gain,
  offset,
  lineStyle: 'solid',
  markerSymbol: 'circle',
  ...rest,
});

/**
 * What the callers add is spread last and could replace the axes and scales set here.
 */
const plot = (yChannel: Channel[], title: string, more: object) => ({
  yChannel: yChannel.map(channel),
  yAxis: { label: title },
  xScale: { method: 'FULL' },
  yScale: { method: 'FULL' },
  ...more,
});

/** Against the laps of each run; without the slow ones, which would flatten the others. */
export const lapPlot = (tPush: number) => (y: Channel) =>
  plot([y], y.label, {
    timeBase: 'Lap',
    xChannel: { name: 'NLapRun', label: 'Lap', gain: 1, offset: 0, decimals: 0 },
    xAxisType: 'DATA',
    xAxis: { label: 'Lap' },
    customFilters: [
      { id: 'warm', enabled: true, filterName: 'NLapRun', operator: '>=', filterInput: 3 },
      { id: 'fast', enabled: true, filterName: 'tLapMax', operator: '<=', filterInput: tPush + 4 },
    ],
  });

/**
 * Takes several channels, which share one axis under the common title. Unlike lapPlot it sets no
 * filters.
 */
const runPlot = (title: string, ...y: Channel[]) =>
  plot(y, title, {
    timeBase: 'Run',
    xChannel: { name: 'RunName', label: 'Run', gain: 1, offset: 0, decimals: 0 },
    xAxisType: 'DATA',
  });

/**
 * Used in the arrangements for KPI and SETUPOVERVIEW; the run sheet pages have their run tree at
 * the border instead.
 */
const runTree = tab('Run Tree', 'runSelectTree', { showRunSelection: true, showContestantFilter: true });

/** A double click on a run puts it into the plots of the dashboard; here it is taken out again. */
const runsAtBorder = tab('Runs', 'runSelectTree', {
  showEventSelection: true,
  showRunSelection: true,
  showSimulationSelection: true,
});
/**
 * Puts the runs first at the border, where they take no width from the sheets and plots.
 */
const dashboard = (...children: object[]) => modelWith([runsAtBorder, settings, colors], children);

/**
 * The counterpart of channel for tables. The column is headed by short, so a channel without one
 * would get no heading; the four in lapTable have it.
 */
const column = ({ name, short, gain = 1, offset = 0, decimals }: Channel, limits?: object) => ({
  id: name,
  label: short,
  channel: name,
  gain,
  offset,
  decimals,
  limits,
});
/**
 * A limit together with the colours that go with it.
 */
const beyond = (value: number) => ({ value, text: '#7c2d12', bg: '#fed7aa' });
/**
 * Uses the same tPush + 4 as the filter in lapPlot. With a tPush of 100 the limit is 104 s, which
 * is also where the plots stop showing laps.
 */
const lapTable = (tPush: number) => ({
  orientation: 'HORIZONTAL',
  isCollapsible: false,
  fields: [
    column(lapTime, { max: beyond(tPush + 4) }),
    column(topSpeed),
    column(brakes, { max: beyond(600) }),
    column(pressure),
  ],
});

/**
 * Gain and offset are neutral here; the unit to show is named by unitType instead of being worked
 * out by a factor as in the channels.
 */
const unit = (type: string, name: string | null, decimals: number) => ({
  unitType: { type, unit: name },
  gain: 1,
  offset: 0,
  decimals,
});
const units = {
  lap: unit('NUMBER', null, 3),
  length: unit('LENGTH', 'MILLIMETRES', 1),
  angle: unit('ANGLE', 'DEGREES', 2),
  mass: unit('MASS', 'KILOGRAMS', 1),
  ratio: unit('RATIO', 'PERCENT', 1),
  pressure: unit('PRESSURE', 'BAR', 2),
  temperature: unit('TEMPERATURE', 'CELSIUS', 1),
  text: unit('STRING', null, 0),
};
/**
 * One element for each field, all with the unit of the same kind. The kind is checked against the
 * keys of units when compiling; the field paths are plain strings and are not.
 */
const values = (kind: keyof typeof units, ...fields: string[]) => fields.map((field) => ({ field, ...units[kind] }));
const line = (label: string, elements: object[]) => ({ label, elements, textAlign: 'text-left' });
/**
 * A line without elements, set apart by its background. It groups the lines that follow by
 * position alone.
 */
const heading = (label: string) => ({ ...line(label, []), background: '#475569' });
/**
 * The order of the corners has to agree with the labels that say FL / FR / RL / RR, as nothing
 * else tells the four values apart.
 */
const corners = (kind: keyof typeof units, field: string) =>
  values(kind, ...['frontLeft', 'frontRight', 'rearLeft', 'rearRight'].map((corner) => `setup.${corner}.${field}`));

/** What is changed on a car between two runs, and what has become of it */
function setupComparison({ store }: Demo['context']) {
  // Brake disc and Gearbox have to be in the store under exactly these names, because their ids go
  // into the paths below.
  const [disc] = store.where('AnySpecification', 'name', 'Brake disc');
  const [gearbox] = store.where('AnySpecification', 'name', 'Gearbox');
  // The path is made of the specification, its first tracked item and the place of the part, such
  // as setup.tracking.(id).(item).FRONT_LEFT. Adding another item in front of the first would
  // change what is shown.
  const mileage = ({ _id, trackingItemIDs }: typeof disc, place: string) =>
    `setup.tracking.${_id}.${trackingItemIDs[0]}.${place}`;
  return {
    groupBy: '',
    fontSize: 'text-sm',
    horizontal: false,
    fields: [
      heading('Run'),
      line('Best lap [s]', values('lap', 'runSheet.fastestLap')),
      line('Air / track [°C]', values('temperature', 'runSheet.weather.TAir', 'runSheet.weather.TTrack')),
      line('Setup', values('text', 'setup.title')),
      heading('Aerodynamics and brakes'),
      line('Rear wing', values('text', 'setup.aero.Rear wing.positionNames')),
      line('Brake balance [%]', values('ratio', 'setup.brakeSystem.rBrakeF')),
      heading('Suspension'),
      line('Ride height FL / FR / RL / RR [mm]', corners('length', 'hRide')),
      line(
        'Anti-roll bar F / R',
        values('text', 'setup.front.antiRollBar.position1', 'setup.rear.antiRollBar.position1'),
      ),
      line('Camber FL / FR / RL / RR [°]', corners('angle', 'aCamber')),
      line('Toe FL / FR / RL / RR [mm]', corners('length', 'xToe')),
      line('Springs FL / FR / RL / RR', corners('text', 'spring.specification.name')),
      line('Tyres, target [bar]', corners('pressure', 'pTyreTarget')),
      heading('Parts'),
      line('Brake discs FL / FR', values('text', mileage(disc, 'FRONT_LEFT'), mileage(disc, 'FRONT_RIGHT'))),
      line('Gearbox', values('text', mileage(gearbox, 'SINGLE'))),
    ],
  };
}

/** The same as a tree, from which values are copied into other setups */
function compareTree({ store }: Demo['context']) {
  const [disc] = store.where('AnySpecification', 'name', 'Brake disc');
  // Paths start at the run sheet here, not at the setup as in the comparison table. Texts such as
  // the name of a spring leave decimals out.
  const leaf = (label: string, path: string, decimals?: number) => ({
    label,
    path: `runSheet.setup.${path}`,
    decimals,
  });
  // A group is a leaf with children, so it has a path of its own, for instance
  // runSheet.setup.frontLeft.
  const group = (label: string, path: string, children: object[]) => ({ ...leaf(label, path), isOpen: true, children });
  // Needs the corner in two spellings: frontLeft in the fields of the setup, FRONT_LEFT as the
  // place of a part.
  const corner = (label: string, name: string, place: string) =>
    group(label, name, [
      leaf('Camber', `${name}.aCamber`, 2),
      leaf('Toe', `${name}.xToe`, 1),
      leaf('Ride height', `${name}.hRide`, 1),
      leaf('Spring', `${name}.spring.specification.name`),
      leaf('Brake disc', `part.custom.${disc._id}.${place}.select`),
      leaf('Disc thickness', `spec.${disc._id}.adjustables.0.${place}`, 1),
    ]);
  return [
    leaf('Brake balance', 'brakeSystem.rBrakeF', 1),
    corner('Front left', 'frontLeft', 'FRONT_LEFT'),
    corner('Front right', 'frontRight', 'FRONT_RIGHT'),
    corner('Rear left', 'rearLeft', 'REAR_LEFT'),
    corner('Rear right', 'rearRight', 'REAR_RIGHT'),
  ];
}

/** Published arrangements of the analysis pages, for whoever opens them first. */
export function addLayouts(demo: Demo, { tPush }: DemoEvent) {
  const { add, context } = demo;
  // Fixes the limit once for the lap plots below: with a tPush of 100 they show laps from the
  // third of a run on that took 104 s or less.
  const ofLaps = lapPlot(tPush);
  // Model is the inner parameter here and hides the function of that name, which the callers use
  // to build the argument.
  const publish = (intendedFor: string, name: string, model: object) =>
    add('FlexLayoutConfig', { name, version: '1', intendedFor, isPublic: true, model });

  publish(
    'KPI',
    'Laps of a session',
    model(
      tabs(26, runTree, tab('Filter', 'filter')),
      row(
        74,
        tabs(
          55,
          tab('Lap time', 'newPlot', ofLaps(lapTime)),
          tab('Top speed', 'newPlot', ofLaps(topSpeed)),
          tab('Brake temperature', 'newPlot', ofLaps(brakes)),
        ),
        tabs(45, tab('Data Table', 'table_KPI', lapTable(tPush)), tab('Mileage', 'mileageSummary')),
      ),
    ),
  );
  // Three columns of 22, 39 and 39, the last two split in halves. The data table shares a tab set
  // with the brakes and opens behind them.
  publish(
    'KPI',
    'Four plots',
    model(
      tabs(22, runTree, tab('Filter', 'filter')),
      row(
        39,
        tabs(50, tab('Lap time', 'newPlot', ofLaps(lapTime))),
        tabs(50, tab('Tyre pressure', 'newPlot', ofLaps(pressure))),
      ),
      row(
        39,
        tabs(50, tab('Top speed', 'newPlot', ofLaps(topSpeed))),
        tabs(50, tab('Brake temperature', 'newPlot', ofLaps(brakes)), tab('Data Table', 'table_KPI', lapTable(tPush))),
      ),
    ),
  );
  publish(
    'SETUPOVERVIEW',
    'Setup and pace',
    model(
      tabs(26, runTree),
      row(
        74,
        tabs(
          50,
          tab(
            'Ride height',
            'newPlot',
            runPlot('Ride height front left, rear left dashed [mm]', frontHeight, rearHeight),
          ),
        ),
        tabs(
          50,
          tab('Top speed', 'newPlot', runPlot(runTopSpeed.label, runTopSpeed)),
          tab('Oil temperature', 'newPlot', runPlot(oil.label, oil)),
          tab('Mileage', 'mileageSummary'),
        ),
      ),
    ),
  );

  // Built once and used in two arrangements, here and under Run and laps.
  const comparison = tab('Setup comparison', 'table_SETUPOVERVIEW', setupComparison(context));
  publish(
    'SETUPOVERVIEW',
    'Setup changes',
    model(
      tabs(22, runTree),
      row(
        78,
        tabs(
          100,
          comparison,
          tab('Compare tree', 'compareTree', compareTree(context)),
          tab('Mileage', 'mileageSummary'),
        ),
      ),
    ),
  );

  // Has to come before the run sheet tabs are made, since each of them carries this id in its
  // config.
  const runSheetLayoutID = addNarrowStyle(demo);
  // Takes the first FULL style found. At least one must have been added by now, because setup
  // reads its id.
  const [setupSheetStyle] = context.store.where('SetupSheetStyle', 'type', 'FULL');
  // The scope tells the opened run from the one it is compared with. The header is left out for
  // the compared run.
  const runSheet = (name: string, scope: string) =>
    tab(name, 'runSheetWrapper', { scope, runSheetLayoutID, hideHeader: scope === 'secondary' });
  const setup = (name: string, scope: string) =>
    tab(name, 'setupSheetWrapper', { scope, setupSheetLayoutID: setupSheetStyle._id, hideHeader: true });
  const plots = tabs(
    45,
    tab('Lap time', 'newPlot', ofLaps(lapTime)),
    tab('Top speed', 'newPlot', ofLaps(topSpeed)),
    tab('Brake temperature', 'newPlot', ofLaps(brakes)),
    tab('Weather', 'weatherPlot', { channel: 'TEMPERATURE' }),
    tab('Weather data', 'weatherDataSelector'),
  );
  // Sheets on the left; on the right the plots at 45 stand above the comparison at 55.
  publish(
    'RUNSHEET',
    'Run and laps',
    dashboard(
      tabs(58, runSheet('Run Sheet', 'primary'), setup('Setup', 'primary')),
      row(42, plots, tabs(55, comparison, runSheet('Compared run', 'secondary'), setup('Compared setup', 'secondary'))),
    ),
  );
  publish(
    'RUNSHEET',
    'Two runs side by side',
    dashboard(
      tabs(50, runSheet('Run Sheet', 'primary'), setup('Setup', 'primary')),
      tabs(50, runSheet('Compared run', 'secondary'), setup('Compared setup', 'secondary')),
    ),
  );
  publish(
    'RUNSHEET',
    'Run plan',
    dashboard(
      tabs(
        62,
        tab('Run Planner', 'runPlanner'),
        tab('Planned tyre mileage', 'runPlanEventTyreMileage'),
        tab('Session Timeline', 'sessionTimeline', { scope: 'primary' }),
      ),
      tabs(38, runSheet('Run Sheet', 'primary'), setup('Setup', 'primary')),
    ),
  );
}
