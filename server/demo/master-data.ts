/*
 * Adds the basic records that others refer to, and answers their ids grouped by kind and keyed by
 * name. The constants at the top hold the contents, and addMasterData turns each list into records
 * through the given add. Cars and parts then look up an id by the visible name, so renaming an
 * entry means changing the places that ask for it.
 */
import type { Add } from './add.ts';

/**
 * The keys are stored as the type of each record, and the names become the keys of the answer.
 * USER_ENUM_PART_STATUS and USER_ENUM_PART_TYPE are read by name when parts are added.
 */
const userEnums = {
  USER_ENUM_ASSEMBLY_TYPE: ['Chassis', 'Front corner', 'Rear corner', 'Gearbox', 'Engine'].map(named),
  USER_ENUM_BUILDSHEET_GROUP: ['Front axle', 'Rear axle', 'Aerodynamics', 'Powertrain'].map(named),
  USER_ENUM_ISSUE_STATUS: [
    { name: 'Open', systemKey: 'OPEN', color: '#ef4444' },
    { name: 'In progress', color: '#f59e0b' },
    { name: 'Waiting for parts', color: '#a855f7' },
    { name: 'Closed', systemKey: 'CLOSED', color: '#22c55e' },
  ],
  USER_ENUM_PART_STATUS: [
    { name: 'In use', active: true },
    { name: 'Spare', active: true },
    { name: 'In service', active: false },
    { name: 'Scrapped', active: false },
  ],
  USER_ENUM_PART_TYPE: ['Damper', 'Brake disc', 'Upright', 'Driveshaft', 'Gearbox', 'Wishbone'].map(named),
  USER_ENUM_RUN_PLANNER_ACTION_ITEM: ['Measure pressures', 'Check ride heights', 'Download data'].map(named),
  USER_ENUM_SIMULATION_DRIVE_FILE_TYPE: ['Qualifying lap', 'Race stint', 'Wet lap'].map(named),
  USER_ENUM_TRACKING_SEVERITY: ['Information', 'Warning', 'Critical'].map(named),
  USER_ENUM_TYRE_STATUS: [
    { name: 'New', color: '#22c55e' },
    { name: 'Used', color: '#f59e0b' },
    { name: 'Damaged', color: '#ef4444' },
  ],
};

/**
 * Parts are placed by these names, for instance in Race truck 1 or in the Workshop.
 */
const locations = [
  { name: 'Workshop', city: 'Halmstad', country: 'Sweden', timeZone: 'Europe/Stockholm' },
  { name: 'Race truck 1', description: 'GT cars', timeZone: 'Europe/Stockholm' },
  { name: 'Race truck 2', description: 'Formula cars', timeZone: 'Europe/Stockholm' },
  { name: 'Damper service', city: 'Bergamo', country: 'Italy', timeZone: 'Europe/Rome' },
];

const tags = [
  { label: 'Safety', color: '#ef4444', tagType: 'ISSUE' },
  { label: 'Reliability', color: '#f59e0b', tagType: 'ISSUE' },
  { label: 'Performance', color: '#3b82f6', tagType: 'GLOBAL' },
  { label: 'Baseline', color: '#22c55e', tagType: 'CAR_SETUP' },
  { label: 'Long lead time', color: '#a855f7', tagType: 'PART' },
];

/** What hours are booked on. */
const projects = {
  'GT season': 'Events of the GT cars, with travel',
  'Formula season': 'Events of the Formula cars, with travel',
  Workshop: 'Preparation, repairs and parts between the events',
  'Damper development': 'Dyno runs and track tests with Norvik',
  'Simulator correlation': '',
  'Race truck rebuild': 'Racks, power and the engineers’ desk of truck 2',
  Training: 'Courses, safety briefings and first aid',
};

/**
 * Has to stay a function declaration: userEnums calls it while the module loads, before this line
 * is reached, and a constant would not be set yet.
 */
function named(name: string) {
  return { name };
}

/** What other records choose from: ids by name. */
export function addMasterData(add: Add) {
  // Names must differ within a list; of two equal ones both would be added, but the later id would
  // replace the earlier.
  const addNamed = (type: string, names: string[]) =>
    Object.fromEntries(names.map((name) => [name, add(type, { name })]));
  // Gives pairs of type and ids by name, so that userEnums.USER_ENUM_PART_STATUS['In use'] is an
  // id. The records share the collection AnyUserEnum and differ by type.
  const enums = Object.entries(userEnums).map(([type, records]) => [
    type,
    Object.fromEntries(records.map((record) => [record.name, add('AnyUserEnum', { type, ...record })])),
  ]);
  add('SsoProvider', { name: 'halden', issuerURL: 'https://accounts.velmora.example', clientID: 'velmora' });
  return {
    userEnums: Object.fromEntries(enums) as Record<keyof typeof userEnums, Record<string, string>>,
    manufacturers: addNamed('Manufacturer', ['Halden', 'Norvik Dampers', 'Corvane Brakes', 'Astera Tyres']),
    departments: addNamed('Department', ['Race engineering', 'Workshop', 'Electronics', 'Aerodynamics']),
    projects: Object.fromEntries(
      Object.entries(projects).map(([name, description]) => [name, add('Project', { name, description })]),
    ) as Record<keyof typeof projects, string>,
    locations: Object.fromEntries(locations.map((location) => [location.name, add('Location', location)])),
    tags: Object.fromEntries(tags.map((tag) => [tag.label, add('Tag', tag)])),
    teams: {
      gt: add('Team', { name: 'Halden Racing', shortName: 'HAL', color: '#0ea5e9' }),
      formula: add('Team', { name: 'Halden Electric', shortName: 'HEL', color: '#22c55e' }),
    },
  };
}

/**
 * Follows from what is returned. The casts on userEnums and projects keep their outer keys exact;
 * locations, tags and manufacturers accept any string, so a misspelt name there passes the
 * compiler.
 */
export type MasterData = ReturnType<typeof addMasterData>;
