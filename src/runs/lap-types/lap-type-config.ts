import { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';

export interface LapTypeEntry {
  /** The lap type's name in tooltips and lists. */
  name: string;
  /** What stands on the badge. */
  displayString: string;
  /** The badge's ground: "#" with six hexadecimal digits, or eight with the opacity. */
  lapTypeColor: string;
}

/** The lap types in use, in the order in which lists show them. */
export type LapTypeConfig = ReadonlyMap<EnumLapType, LapTypeEntry>;

const defaults: Record<EnumLapType, [lapTypeColor: string, displayString: string]> = {
  ATTACK: ['#f472b6', 'A'],
  COOL: ['#22d3ee', 'C'],
  FCY: ['#fde047', 'F'],
  IN: ['#a3e635', 'I'],
  OUT: ['#a3e635', 'O'],
  OUTIN: ['#a3e635', 'OI'],
  PITLANE: ['#84cc16', 'PL'],
  PREP: ['#fbbf24', 'PR'],
  PUSH: ['#ef4444', 'P'],
  QUALI: ['#60a5fa', 'Q'],
  SAFETYCAR: ['#fde047', 'SC'],
  SHAKEDOWN: ['#4ade80', 'SD'],
  SLOW: ['#4ade80', 'SL'],
  TARGET: ['#e5e7eb', 'T'],
  TOGRID: ['#fb923c', 'GR'],
  TOPADDOCK: ['#fb923c', 'PA'],
  TOPITS: ['#fb923c', 'PI'],
  UNFINISHED: ['#9ca3af', 'U'],
};

const types = Object.values(EnumLapType);

export const defaultLapTypeIconMap = Object.fromEntries(
  types.map((type) => [type, { name: type, displayString: defaults[type][1], lapTypeColor: defaults[type][0] }]),
) as Record<EnumLapType, LapTypeEntry>;

/** Those that `order` doesn't name follow the others as they were. */
export function orderLapTypes<T extends string>(
  lapTypes: readonly T[],
  order?: readonly (string | null)[] | null,
): T[] {
  const place = (type: T) => {
    const index = order?.indexOf(type) ?? -1;
    return index < 0 ? Number.MAX_SAFE_INTEGER : index;
  };
  return lapTypes.toSorted((a, b) => place(a) - place(b));
}

type StoredEntries = { [T in EnumLapType]?: { [K in keyof LapTypeEntry]: string | null } | null };
type Labels = { [T in EnumLapType]?: string | null };
type Entries = [EnumLapType, LapTypeEntry][];

/** No ground at all. Its text is still chosen for the red. */
const INVISIBLE = '#FF000000';

/** What a race series allows; nothing where it says nothing. */
export function entriesOfRaceSeries(config?: StoredEntries | null, order?: readonly (string | null)[] | null): Entries {
  return orderLapTypes(types, order).flatMap((type): Entries => {
    const entry = config?.[type];
    if (!entry) return [];
    const { name, displayString, lapTypeColor } = entry;
    return [[type, { name: name ?? '', displayString: displayString ?? '', lapTypeColor: lapTypeColor ?? INVISIBLE }]];
  });
}

/** The lap types that have a label in a person's run sheet style. */
export const entriesOfLabels = (labels?: Labels | null): Entries =>
  types.flatMap((type): Entries => {
    const displayString = labels?.[type];
    return displayString ? [[type, { ...defaultLapTypeIconMap[type], displayString }]] : [];
  });

export const defaultEntries = (): Entries => types.map((type) => [type, defaultLapTypeIconMap[type]]);

interface LapIcon {
  lapType: EnumLapType;
  raceSeriesLapConfig?: { [K in keyof LapTypeEntry]?: string | null } | null;
}

/** Value by value what the race series says, else the default. */
export function getLapIconForLapType({ lapType, raceSeriesLapConfig }: LapIcon): LapTypeEntry {
  const { name, displayString, lapTypeColor } = defaultLapTypeIconMap[lapType];
  return {
    name: raceSeriesLapConfig?.name || name,
    displayString: raceSeriesLapConfig?.displayString || displayString,
    lapTypeColor: raceSeriesLapConfig?.lapTypeColor || lapTypeColor,
  };
}
