/*
 * Builds the traces of the BoP plot and of the boost plot. Colours come from plotColors by
 * position, though a car's highlightColour goes first in the BoP plot.
 */
import {
  type BopSessions,
  buildBoostPlotTraces,
  bulletinNames,
  groupByCarSpec,
  itemsOf,
} from '../../domain/bop-tracker.ts';
import { notNullish } from '../../domain/guards.ts';
import { plotColors } from '../../ui/plot-theme.ts';

/**
 * Past the last colour it begins again with the first.
 */
const colorAt = (index: number) => plotColors[index % plotColors.length];

/** One limit of each car over the bulletins that have a name. What is empty is a gap. */
export function bopPlotTraces(sessions: BopSessions, field: string) {
  const named = itemsOf(sessions).filter(({ bop }) => !!bop?.name);
  const names = bulletinNames(sessions);
  const x = named.map(({ _id }) => names.get(_id) ?? '');
  // The index counts cars that are left out below, too, so a car's colour doesn't depend on
  // whether others have values.
  return [...groupByCarSpec(sessions).values()].flatMap(({ bopName, highlightColour, sessions }, index) => {
    const y = named.map(({ _id }) => {
      const value = (sessions.get(_id) as Record<string, unknown> | undefined)?.[field];
      // Boost is a table of its own.
      return typeof value === 'object' ? null : (value ?? null);
    });
    // A car with nothing but gaps gets no trace; 0 counts as a value.
    if (!y.some((value) => notNullish(value) && value !== '')) return [];
    const hovertemplate = `${field}: ${bopName}<br>Session: %{x}<br>Value: %{y:.2f}<extra></extra>`;
    const marker = { color: highlightColour || colorAt(index) };
    return [{ name: bopName, x, y, mode: 'lines+markers', marker, hovertemplate }];
  });
}

export const buildBopBoostPlotData = (
  { selectedManufacturer }: { selectedManufacturer?: string },
  sessions: BopSessions,
) =>
  buildBoostPlotTraces(sessions, selectedManufacturer).map((trace, index) => ({
    ...trace,
    marker: { color: colorAt(index) },
  }));
