import type { ConstantLine, PlotAnnotation } from './plot-config.ts';
import { type DisplayClocks, type ShiftedSession, wallClockText } from './time-axis.ts';

type View = { clocks: DisplayClocks; isDarkMode: boolean; isShifted: boolean; names: ReadonlyMap<string, string> };
type Marks = { constantLines: ConstantLine[]; sessionAnnotations: PlotAnnotation[] };

/** At the upper edge, since a place among the values would stretch their axis down to 0. */
const atTop = { y: 1, yref: 'paper', xanchor: 'left', yanchor: 'top' } as const;

/** A band and a label for each session on an axis of time. */
export function sessionMarks(
  sessions: readonly ShiftedSession[],
  { clocks, isDarkMode, isShifted, names }: View,
): Marks {
  const marks: Marks = { constantLines: [], sessionAnnotations: [] };
  for (const { end, id, offset, session, start } of sessions) {
    const read = clocks(session);
    const [from, to] = [read(start), read(end)];
    if (from === undefined || to === undefined) continue;
    const shift = isShifted ? offset : 0;
    const x = wallClockText(from - shift);
    marks.sessionAnnotations.push({
      x,
      text: names.get(session._id ?? '') ?? '',
      font: { color: isDarkMode ? '#ffffff' : '#000000' },
      showarrow: false,
      ...atTop,
    });
    marks.constantLines.push({
      id,
      color: isDarkMode ? '#888888' : '#EEEEEE',
      value: [x, wallClockText(to - shift)],
      orientation: 'X',
      lineWidth: 0,
      lineStyle: 'dash',
      limit: 'RANGE',
    });
  }
  return marks;
}
