const text = { type: 'string' } as const;
const texts = { type: 'array', items: text, default: [] } as const;
const flag = { type: 'boolean' } as const;

const selections = {
  type: 'object',
  default: {},
  properties: { raceSeriesID: text, seasonID: text, eventID: text, sessionID: text, contestantID: text },
} as const;

const overview = {
  type: 'object',
  default: {},
  properties: { selectedEvents: texts, selectedRunSheets: texts, selectedConfigId: { ...text, default: '' } },
} as const;

/** Keys of the settings and their values, as a JSON schema. Further keys may hold anything. */
export const settingsDeclaration = {
  api: { type: 'object', default: {}, properties: { address: { ...text, default: '' } } },
  interface: {
    type: 'object',
    default: {},
    properties: { theme: { ...text, enum: ['system', 'light', 'dark'], default: 'system' } },
  },
  runsheet: {
    type: 'object',
    default: {},
    properties: {
      style: { ...text, default: 'GT' },
      mainviewSelections: selections,
      secondarySelections: selections,
      lapTableOptions: {
        type: 'object',
        properties: {
          reverseLapRows: flag,
          showFuelLoadDetails: flag,
          showKPI: flag,
          showLapsReversed: flag,
          showSessionTheo: flag,
          showStats: flag,
          showTimeRemaining: flag,
        },
      },
    },
  },
  security: { type: 'object', default: {}, properties: { username: text, jwt: text } },
  kpiOverview: overview,
  setupOverview: overview,
  simulationOverview: {
    type: 'object',
    properties: { selectedConfigId: { ...text, default: '' }, selectedSetupIDs: texts, selectedRunIDs: texts },
  },
  timesheet: {
    type: 'object',
    default: {},
    properties: { adminViewGroupingKey: { ...text, default: 'personID' } },
  },
  timezone: {
    type: 'object',
    default: {},
    properties: { preference: { ...text, default: 'LAPTOP' }, timeLocale: text },
  },
} as const;

interface Declared {
  default?: unknown;
  properties?: Record<string, Declared>;
}

/** The declared default of a dotted key, else the empty text. */
export function defaultOf(key: string): unknown {
  const [group, ...rest] = key.split('.');
  const declared = rest.reduce<Declared | undefined>(
    (found, name) => found?.properties?.[name],
    (settingsDeclaration as Record<string, Declared>)[group],
  );
  return declared?.default ?? '';
}
