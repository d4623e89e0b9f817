/**
 * Declares the known settings and answers two questions about a dotted key: which default it has,
 * and whether a value is of its kind. Both look the key up in the same declaration, going down
 * from its group: `runsheet.style` is `style` among the properties of `runsheet`.
 */
const text = { type: 'string' } as const;
const texts = { type: 'array', items: text, default: [] } as const;
const flag = { type: 'boolean' } as const;

/**
 * Two keys share this object, its default included, and `defaultOf` hands that out uncopied, so
 * whoever changes it must copy it first.
 */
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

/**
 * The parts of a JSON schema that the lookups read. `items` isn't among them, so the entries of an
 * array go unchecked.
 */
interface Declared {
  type: string;
  enum?: readonly string[];
  default?: unknown;
  properties?: Record<string, Declared>;
}

function declarationOf(key: string): Declared | undefined {
  const [group, ...rest] = key.split('.');
  // The first missing name ends the walk with `undefined`: `interface.theme` is found,
  // `security.editableContestantIDs` isn't.
  return rest.reduce<Declared | undefined>(
    (found, name) => found?.properties?.[name],
    (settingsDeclaration as Record<string, Declared>)[group],
  );
}

/** The declared default of a dotted key, else the empty text. */
export const defaultOf = (key: string): unknown => declarationOf(key)?.default ?? '';

/** Nothing fits every key, and a key that isn't declared takes anything. */
export function isOfDeclaredKind(key: string, value: unknown): boolean {
  const declared = declarationOf(key);
  if (!declared || value === null) return true;
  // The spelling must match exactly: `dark` fits `interface.theme`, `Dark` doesn't.
  if (declared.enum) return declared.enum.includes(value as string);
  // `typeof` calls an array an object, hence the separate test. Only the outer kind counts: any
  // plain object fits `runsheet.mainviewSelections`, whatever it holds.
  return declared.type === (Array.isArray(value) ? 'array' : typeof value);
}
