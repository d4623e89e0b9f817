/*
 * Turns lists of cars kept per session into a comparison grid and into plot traces. Both go
 * through one regrouping, which gives each kind of car a group with maps keyed by session id. Rows
 * and traces then walk the sessions in their given order and look up each id, so a session that
 * doesn't list a car still gets its cell in the grid. Columns and rows are built by separate calls
 * and fit together only when both get the same sessions.
 */
import { BopFieldLabelConfig, getCellColorBopTracker } from './bop-fields.ts';
import { getContrastYIQ } from './colours.ts';
import type { GridStyledTable } from './grid-styled-table.ts';
import { notNullish } from './guards.ts';
import { distinctNames, type NamedSession, withEvents } from './session-names.ts';

type BoostMap = Readonly<Record<string, number | null | undefined>>;
type BopCar = { carSpec?: string | null; highlightColour?: string | null; pEngineBoost?: BoostMap | null };
type BopSession = NamedSession & {
  _id: string;
  bop?: { name?: string | null; carBop?: readonly (BopCar | null)[] | null } | null;
};
/** The sessions of `GetBopForTrackerTable`, by start */
export type BopSessions = { items?: readonly (BopSession | null)[] | null } | null | undefined;

type CarGroup = {
  bopName: string;
  highlightColour: string | undefined;
  sessions: Map<string, BopCar>;
  boost: Map<string, BoostMap>;
};

/**
 * Columns, row cells and traces all start from this list, so dropping null entries here keeps
 * their positions in step.
 */
export const itemsOf = (sessions: BopSessions) => (sessions?.items ?? []).filter(notNullish);

/** What each kind of car may do, session by session. */
export function groupByCarSpec(sessions: BopSessions): Map<string, CarGroup> {
  const groups = new Map<string, CarGroup>();
  for (const { _id, bop } of itemsOf(sessions)) {
    for (const car of bop?.carBop ?? []) {
      if (!car?.carSpec) continue;
      const bopName = car.carSpec;
      // A car seen before keeps its group, and a Map keeps insertion order, so the rows follow the
      // first appearance of each car.
      const group = groups.get(bopName) ?? {
        bopName,
        highlightColour: undefined,
        sessions: new Map(),
        boost: new Map(),
      };
      groups.set(bopName, group);
      // The last session that lists the car decides, even when it has no colour: '#000080'
      // followed by '' ends as undefined.
      group.highlightColour = car.highlightColour || undefined;
      group.sessions.set(_id, car);
      group.boost.set(_id, car.pEngineBoost ?? {});
    }
  }
  return groups;
}

/** What the limits of each session are called beside each other, by its id: after its bulletin, if that has a name. */
export function bulletinNames(sessions: BopSessions): ReadonlyMap<string, string> {
  const items = itemsOf(sessions);
  const withEvent = withEvents(items);
  const short = (session: BopSession) => withEvent(session, session.bop?.name || session.name);
  // Without a bulletin name both forms are the same text, because the short one is then already
  // built from the session's name.
  return distinctNames(items, short, (session) =>
    session.bop?.name ? `${short(session)} (${session.shortName || session.name})` : short(session),
  );
}

/** Boost over engine speed: a trace for each session that limits it. */
export function buildBoostPlotTraces(sessions: BopSessions, carSpec: string | null | undefined) {
  const boost = carSpec ? groupByCarSpec(sessions).get(carSpec)?.boost : undefined;
  const names = bulletinNames(sessions);
  return itemsOf(sessions).flatMap(({ _id }) => {
    // Number('') would be 0, so a blank key is made NaN and filtered out with other keys that are
    // no numbers. Sorting is needed because object keys such as '3000.5' come in insertion order,
    // unlike whole numbers.
    const points = Object.entries(boost?.get(_id) ?? {})
      .map(([speed, value]) => ({ speed: speed.trim() === '' ? Number.NaN : Number(speed), value }))
      .filter(({ speed, value }) => !Number.isNaN(speed) && notNullish(value))
      .sort((a, b) => a.speed - b.speed);
    if (points.length === 0) return [];
    return [
      {
        name: names.get(_id) ?? '',
        x: points.map(({ speed }) => speed),
        y: points.map(({ value }) => value as number),
        mode: 'lines+markers',
        hovertemplate: '%{fullData.name}<br>RPM: %{x}<br>Boost: %{y:.2f}<extra></extra>',
      },
    ];
  });
}

export function generateBopTrackerCols(sessions: BopSessions): GridStyledTable['cols'] {
  const items = itemsOf(sessions);
  const withEvent = withEvents(items);
  const labelOf = (session: BopSession) =>
    [withEvent(session, session.name), ...(session.bop?.name ? [session.bop.name] : [])].join(': ');
  return [
    { label: '', columnWidth: 'w-48' },
    ...items.map((session) => ({ label: labelOf(session), align: 'text-center' as const })),
  ];
}

type Cell = GridStyledTable['rows'][number][number];

/** A cell on a colour, with text that stays readable on it */
export const filled = (backgroundColor: string | undefined): Pick<Cell, 'backgroundColor' | 'textColor'> =>
  backgroundColor
    ? { backgroundColor, textColor: getContrastYIQ(backgroundColor, 'hard') === 'white' ? '#ffffff' : '#000000' }
    : {};

/** What a limit is called, with its unit */
export const headingOf = (field: string) => {
  // Only own keys count, so a field called 'toString' isn't taken from the prototype. A field
  // without a label is headed by its own name.
  const config: { label: string; unit?: string } | undefined = Object.hasOwn(BopFieldLabelConfig, field)
    ? BopFieldLabelConfig[field as keyof typeof BopFieldLabelConfig]
    : undefined;
  return config?.unit ? `${config.label} [${config.unit}]` : (config?.label ?? field);
};

/** A block of rows for each field, with a row for each kind of car and its changes from session to session. */
export function generateBopTrackerRows(
  sessions: BopSessions,
  fieldGroups: readonly { fields: readonly string[] }[],
  withBaseColours = false,
): GridStyledTable['rows'] {
  const items = itemsOf(sessions);
  const groups = [...groupByCarSpec(sessions).values()];
  const base = withBaseColours ? 'bg-page text-text' : '';
  const cell = (value: string, style = '', more: Partial<Cell> = {}): Cell => ({
    value,
    cellStyle: `${base} ${style}`.trim(),
    ...more,
  });
  // One column for the car names and one for each session: three sessions give a span of 4.
  const wide = { colSpan: items.length + 1 };

  return fieldGroups
    .flatMap((group) => group.fields)
    .flatMap((field) => [
      [cell('', '', wide)],
      [cell(headingOf(field), 'font-semibold', wide)],
      ...groups.map((group) => {
        // Boost is a map over engine speeds, which has a table of its own.
        const valueIn = (session: BopSession | undefined) =>
          session && field !== 'pEngineBoost'
            ? (group.sessions.get(session._id) as Record<string, unknown> | undefined)?.[field]
            : undefined;
        return [
          cell(group.bopName, 'text-center', filled(group.highlightColour)),
          ...items.map((session, index) => {
            const value = valueIn(session);
            // Compares with the session directly before, not with the last one that listed the
            // car. The first session has nothing before it and stays uncoloured.
            const color = index > 0 ? getCellColorBopTracker(value, valueIn(items[index - 1]), field) : undefined;
            // A limit of 0 is a value and shows as '0'; only null, undefined and empty text become
            // 'N/A'.
            return cell(notNullish(value) && value !== '' ? String(value) : 'N/A', 'text-center', filled(color));
          }),
        ];
      }),
    ]);
}
