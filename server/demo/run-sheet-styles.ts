/*
 * Builds the styles in which run sheets are shown, each a list of blocks on a grid of six columns.
 * Shared pieces such as the lap table, the tyre table and the energy block come without a width; a
 * style spreads them and adds width, column or other rows. Before a style is stored, its blocks
 * get their rows from their order in the list, so moving an entry moves it on the page. Whether a
 * style is electric is read from its name, and the ids of the main styles are answered by that
 * name.
 */
import { bar, type Demo } from './add.ts';

const column = (field: string, label: string) => ({ field, label });

/**
 * The electric and the narrow columns are both derived from this list, and the full styles insert
 * the remaining time at index 3, right behind the lap time. A column put in before that place
 * shifts it.
 */
const lapColumns = [
  column('NLAPRUN', 'Lap'),
  column('LAPTYPE', 'Type'),
  column('LAPTIME', 'Lap time'),
  column('SECTORTIMES', 'SECTORTIMES'),
  column('TOPSPEED', 'vMax'),
  column('FUEL_CONSUMPTION_LAP', 'FUEL Used'),
  column('FUEL_LAP_END', 'FUEL End'),
  column('DAYTIME', 'Time'),
  column('LAPKPI', 'KPI'),
  column('LAPCOMMENT', 'Comment'),
];
/**
 * FUEL_LAP_END becomes SOC_LAP_END, and its label 'FUEL End' becomes 'SOC End'. Columns without
 * FUEL pass through unchanged. replace changes the first match only, which is enough as no field
 * or label has two.
 */
const electricColumns = lapColumns.map(({ field, label }) =>
  column(field.replace('FUEL_', 'SOC_'), label.replace('FUEL', 'SOC')),
);

const lapKPIs = [
  { field: 'TBrakeDiscFMax', label: 'T disc F', decimals: 0, upperLimit: { limit: 900, backgroundColor: '#ef4444' } },
  { field: 'aUndersteer', label: 'Understeer', decimals: 3 },
];

/**
 * Settings in more are spread last, so they could also replace the field or the label.
 */
const tyreRow = (field: string, label: string, more: object = {}) => ({ field, label, ...more });
/** What is below the regulation's minimum is red, and what differs from the run before is yellow. */
const startRow = tyreRow('P_TYRE_START_RUN', 'Start', {
  highlightChanges: true,
  lowerLimit: { limit: bar(1.49), backgroundColor: '#dc2626', textColor: '#ffffff' },
});
/**
 * The counterpart of startRow: here a pressure that is too high gets the colour. The limit goes
 * through bar, as the pressures of the run sheets do, so that both are in the same unit.
 */
const hotRow = tyreRow('P_TYRE_POST_RUN', 'After', {
  upperLimit: { limit: bar(1.95), backgroundColor: '#f59e0b', textColor: '#000000' },
});

/**
 * The short list, which the tyre table shows unless a style puts in its own.
 */
const tyreRows = [
  tyreRow('TYRE_SET_SELECTOR', 'Set', { highlightChanges: true }),
  startRow,
  tyreRow('P_TYRE_TARGET', 'Target'),
  hotRow,
  tyreRow('P_TYRE_BUILD', 'Gain'),
  tyreRow('T_TYRE_POST_RUN', 'Temperature after'),
  tyreRow('T_TYRE_SURFACE', 'Surface'),
  tyreRow('H_TYRE_TREAD', 'Tread'),
];

/**
 * Fifteen rows instead of eight, for the tyre engineer's style. The list is written out
 * separately, so a row added to the short one doesn't appear here; startRow and hotRow are shared,
 * and a changed limit reaches both.
 */
const allTyreRows = [
  tyreRow('TYRE_SET_SELECTOR', 'Set', { highlightChanges: true }),
  tyreRow('PRE_RUN_MILEAGE', 'Mileage'),
  tyreRow('TYRE_SELECTOR', 'Tyres', { highlightChanges: true }),
  tyreRow('P_TYRE_MINIMUM', 'Minimum'),
  startRow,
  tyreRow('P_TYRE_TARGET', 'Target'),
  hotRow,
  tyreRow('P_TYRE_BUILD', 'Gain'),
  tyreRow('P_TYRE_POST_RUN_BLEED', 'Bled'),
  tyreRow('T_TYRE', 'Temperature before'),
  tyreRow('T_TYRE_POST_RUN', 'Temperature after'),
  tyreRow('TYRE_STAGGER', 'Stagger'),
  tyreRow('T_TYRE_SURFACE', 'Surface'),
  tyreRow('H_TYRE_TREAD', 'Tread', { highlightChanges: true }),
  tyreRow('H_TYRE_WEAR', 'Wear'),
];

/**
 * Has no width. Each style must add one, because place computes with it.
 */
const lapTable = (isElectric: boolean) => ({
  type: 'LAP_TABLE',
  energyType: isElectric ? 'ELECTRIC' : 'COMBUSTION',
  lapColumns: isElectric ? electricColumns : lapColumns,
  lapKPIs,
  showLapTypeColors: true,
});
/** Shows once somebody asks for it above the table: in a place where they see that. */
const timeRemaining = column('SESSION_TIME_REMAINING', 'Remaining');
/**
 * The type stays FUEL for a battery as well; energyType tells the two apart. Density is asked for
 * only where there is a tank.
 */
const energy = (isElectric: boolean) => ({
  type: 'FUEL',
  energyType: isElectric ? 'ELECTRIC' : 'COMBUSTION',
  showMaxLapsPerConsumptionFields: true,
  showExtendedConsumptionFields: true,
  showFuelDensityInput: !isElectric,
});
const weather = { type: 'WEATHER_BOX', unitSystem: 'METRIC', showAmbientAndTrackCondition: true, showOfficial: false };
/**
 * A style that wants other rows has to name tyreTableRows after the spread, or these win.
 */
const tyres = {
  type: 'TYRE_TABLE',
  pressureUnit: 'BAR',
  temperatureUnit: 'CELSIUS',
  treadDepthUnit: 'MILLIMETRES',
  mileageUnit: 'KILOMETRES',
  tyreTreadDepthMeasurements: 3,
  staggerSettings: { unit: 'MILLIMETRES', decimals: 0 },
  showTyreSetSelector: true,
  showTargetPressures: true,
  standardTyreTempBox: { decimalPlaces: 1 },
  tyreTableRows: tyreRows,
};
/**
 * The field names the text of the run sheet that the block holds, such as the runDescription that
 * makeRun fills in.
 */
const comment = (title: string, field: string) => ({ type: 'COMMENT', title, field, rows: 3, isAlwaysOpen: false });

/** One block of every kind. Beside a block stand others that are about as high together. */
const everything = (isElectric: boolean) => [
  {
    ...lapTable(isElectric),
    lapColumns: (isElectric ? electricColumns : lapColumns).toSpliced(3, 0, timeRemaining),
    width: 4,
    height: 2,
  },
  { ...weather, x: 4, width: 2 },
  { ...energy(isElectric), x: 4, width: 2 },
  { ...tyres, width: 4, height: 2 },
  { ...comment('Run', 'runDescription'), x: 4, width: 2 },
  {
    type: 'LAP_TYPE_COUNT',
    lapCountBlockFieldOrder: ['PUSH', 'GREEN', 'NOTGREEN'].map((field) => ({ field, show: true })),
    x: 4,
    width: 2,
  },
  {
    type: 'DOUBLE_COMMENT',
    title: 'Comments / Problems',
    field1: 'driverComments',
    label1: 'Driver',
    field2: 'problemComments',
    label2: 'Problems',
    rows: 3,
    width: 3,
  },
  { type: 'SETUP_CHANGES', x: 3, width: 3 },
  { type: 'JOB_LIST', width: 6 },
  { type: 'ISSUE', width: 6 },
  { type: 'BRAKES', showPreRunBrakeTemps: true, showPostRunBrakeTemps: true, temperatureUnit: 'CELSIUS', width: 3 },
  { type: 'MINI_JOBLIST', x: 3, width: 3 },
  { type: 'BLANKING', width: 3 },
  {
    type: 'RUN_KPI_TABLE',
    runKPIRows: [{ label: 'vCarMax', unit: 'm/s', decimals: 1 }],
    x: 3,
    width: 3,
  },
  { type: 'LAP_TIME_THRESHOLDS', defaultOpenState: false, width: 6 },
  { type: 'POST_RUN_MEASUREMENT', defaultOpenState: false, width: 6 },
  { type: 'SETUP_SHEET', defaultOpenState: false, width: 6 },
];

/**
 * The names are stored, and they are the keys under which addRunSheetStyles answers the ids. The
 * word electric in a name decides its energy type, so renaming a style can change more than its
 * title.
 */
const styles = {
  'Race engineer': everything(false),
  'Race engineer, electric': everything(true),
  'Tyre engineer': [
    { ...tyres, tyreTableRows: allTyreRows, width: 4, height: 2 },
    { ...weather, x: 4, width: 2 },
    { ...comment('Tyres', 'tyreComments'), x: 4, width: 2 },
    { ...lapTable(false), width: 6 },
  ],
  Mechanic: [
    { type: 'JOB_LIST', width: 6 },
    { type: 'MINI_JOBLIST', width: 3 },
    { type: 'SETUP_CHANGES', x: 3, width: 3 },
    { type: 'BRAKES', showPreRunBrakeTemps: true, showPostRunBrakeTemps: true, temperatureUnit: 'CELSIUS', width: 3 },
    { ...energy(false), x: 3, width: 3 },
    { type: 'ISSUE', width: 6 },
  ],
  'Laps only': [{ ...lapTable(false), width: 6 }],
};

/** Fills the six columns from the top: a block starts where the columns it covers end. */
function place(blocks: { x?: number; width: number; height?: number; type: string }[]) {
  // For each column, the first row that is still free. In the tyre engineer's style the table
  // takes columns 0 to 3 for two rows, weather and comment stack in columns 4 and 5 at rows 0 and
  // 1, and the lap table across all six starts at row 2.
  const ends = [0, 0, 0, 0, 0, 0];
  return blocks.map((block) => {
    // A block without x starts at the left edge. x and width together must not exceed six, as
    // columns beyond that aren't tracked.
    const { x = 0, width, height = 1 } = block;
    // The lowest end among the covered columns decides. This avoids overlaps but can leave a gap
    // under a shorter neighbour.
    const y = Math.max(...ends.slice(x, x + width));
    ends.fill(y + height, x, x + width);
    // The defaults stand before the block, so that a block can start closed, as the setup sheet
    // does in the full styles. x, y and height stand after it, so the computed values win.
    return { defaultOpenState: true, isShownWhenFolded: false, ...block, x, y, height };
  });
}

const wideColumns = new Set(['FUEL_CONSUMPTION_LAP', 'DAYTIME', 'LAPKPI', 'LAPCOMMENT']);
/**
 * Six of the ten columns remain: lap, type, lap time, sector times, top speed and the fuel at the
 * end.
 */
const narrowColumns = lapColumns.filter(({ field }) => !wideColumns.has(field));

/** For half the width of a window. */
const narrow = [
  { ...lapTable(false), lapColumns: narrowColumns, width: 6 },
  { ...tyres, width: 6 },
  { ...weather, width: 3 },
  { ...comment('Run', 'runDescription'), x: 3, width: 3 },
  { ...energy(false), width: 6 },
  { type: 'SETUP_CHANGES', width: 6 },
  // Here a new run gets its setup.
  { type: 'SETUP_SHEET', width: 6 },
];

/** The lap types of the demo's championships, as plots offer them. A badge has room for six letters. */
const lapFlags = {
  OUT: 'Out',
  PREP: 'Prep',
  PUSH: 'Push',
  ATTACK: 'Attack',
  QUALI: 'Quali',
  COOL: 'Cool',
  FCY: 'FCY',
  SAFETYCAR: 'SC',
  IN: 'In',
};

/**
 * The test is case-sensitive: 'Race engineer, electric' gives ELECTRIC, while 'Dashboard' and the
 * others give COMBUSTION.
 */
const add = (demo: Demo, name: string, blocks: typeof narrow | (typeof styles)['Mechanic']) => {
  const energyType = name.includes('electric') ? 'ELECTRIC' : 'COMBUSTION';
  return demo.add('RunSheetStyle', { name, energyType, lapFlags, blocks: place(blocks) });
};

/**
 * Kept apart from the styles above, so its id isn't among those that addRunSheetStyles answers.
 */
export const addNarrowStyle = (demo: Demo) => add(demo, 'Dashboard', narrow);

export function addRunSheetStyles(demo: Demo) {
  // Pairs of style name and new id, which become an object in the next step.
  const ids = Object.entries(styles).map(([name, blocks]) => [name, add(demo, name, blocks)]);
  return Object.fromEntries(ids) as Record<keyof typeof styles, string>;
}
