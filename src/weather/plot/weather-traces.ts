import { groupBy } from 'es-toolkit';
import type { AllWeatherDataScalarVars } from '../../api/generated/types.ts';
import { returnColormap } from '../../domain/colours.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { convertLocalTimeToUtc, convertUtcToLocalTime } from '../../domain/zones.ts';
import type { WeatherPlotUnits } from './plot-units.ts';
import { plotClock, plotOffset } from './plotClock.ts';
import { roundedTraceValue } from './trace-values.ts';
import { type WeatherTraceKey, weatherTraces } from './weather-channels.ts';
import { earliestOf, readingsOf, type WeatherDocument } from './weather-documents.ts';

export type WeatherTrace = {
  name: string;
  /** Wall-clock texts */
  x: readonly (string | number)[];
  y: readonly number[];
  z: readonly never[];
  marker: { color: string };
  line?: { dash: string };
  mode?: 'markers';
};

/** The traces of a document, or of one of its days. Each is worked out when somebody first shows it. */
export type WeatherTraceSet = {
  x: WeatherTrace['x'];
  /** `words` and `dash` tell it apart from other traces of its plot. */
  traceOf: (key: WeatherTraceKey, words?: string, dash?: string) => WeatherTrace;
};

export type WeatherTraceOptions = {
  timeZone: string;
  units: WeatherPlotUnits;
  /** All days over the first one */
  resetDays: boolean;
  /** A longer pause breaks the line of what was measured. */
  gapTimeMinutes?: number | null;
  /** Wall-clock texts */
  startTime?: string | null;
  endTime?: string | null;
};

export const defaultGapTimeMinutes = 20;

/** Readings that share their traces, by time. There is nothing where the line breaks. */
type Stretch = {
  start: string;
  x: readonly (string | number)[];
  readings: readonly (AllWeatherDataScalarVars | undefined)[];
  values: Map<string, readonly number[]>;
};

type Placing = Omit<WeatherTraceOptions, 'units'> & {
  firstDay: string;
  /** How far the plot's clock is ahead of UTC, in milliseconds */
  offset: number;
};

function stretchesOf(document: WeatherDocument, options: Placing): Stretch[] {
  const { endTime, firstDay, gapTimeMinutes, offset, resetDays, startTime, timeZone } = options;
  const from = Date.parse(convertLocalTimeToUtc(startTime, timeZone));
  const to = Date.parse(convertLocalTimeToUtc(endTime, timeZone));
  const gap = (gapTimeMinutes ?? defaultGapTimeMinutes) * 60_000;
  const isBroken = document.type !== 'PREDICTION';

  const placed = readingsOf(document)
    .filter(({ time }) => !(time < from) && !(time > to))
    .map(({ reading, time }) => ({ reading, time, clock: convertUtcToLocalTime(time + offset, 'UTC') }));
  const days = resetDays ? Object.values(groupBy(placed, ({ clock }) => clock.slice(0, 10))) : [placed];
  return days.flatMap((readings) => {
    if (!readings.length) return [];
    readings.sort((a, b) => a.time - b.time);
    const x: (string | number)[] = [];
    const shown: Stretch['readings'][number][] = [];
    let last = Number.NaN;
    for (const { clock, reading, time } of readings) {
      if (isBroken && time - last > gap) {
        x.push(Number.NaN);
        shown.push(undefined);
      }
      x.push(resetDays && firstDay ? firstDay + clock.slice(10) : clock);
      shown.push(reading);
      last = time;
    }
    return { start: readings[0].clock.slice(0, 16).replace('T', ' '), x, readings: shown, values: new Map() };
  });
}

/** All plots of a view place the readings alike, and a new reading in one document leaves the others as they are. */
const lastPlaced = onceFor((_: WeatherDocument): { options?: string; stretches: Stretch[] } => ({ stretches: [] }));

function placedStretches(document: WeatherDocument, options: Placing) {
  const last = lastPlaced(document);
  const text = JSON.stringify(options);
  if (last.options !== text) Object.assign(last, { options: text, stretches: stretchesOf(document, options) });
  return last.stretches;
}

function valuesOf({ readings, values }: Stretch, key: WeatherTraceKey, units: WeatherPlotUnits) {
  const name = `${key} ${units.temperature} ${units.pressure}`;
  let known = values.get(name);
  if (!known) {
    const read = roundedTraceValue(key, units);
    known = readings.map((reading) => (reading ? read(reading) : Number.NaN));
    values.set(name, known);
  }
  return known;
}

const firstDayOf = (documents: readonly WeatherDocument[], timeZone: string) => {
  const earliest = Math.min(...documents.map(earliestOf));
  return Number.isFinite(earliest) ? plotClock(documents, timeZone)(earliest).slice(0, 10) : '';
};

/**
 * One set a document, or one for each of its days, in colours that follow the order of the documents. `all` are those of
 * the whole plot, which have one clock.
 */
export function weatherTraceSets(
  documents: readonly WeatherDocument[],
  { units, ...given }: WeatherTraceOptions,
  all = documents,
): WeatherTraceSet[] {
  const offsetAt = plotOffset(all, given.timeZone);
  const options = { ...given, firstDay: given.resetDays ? firstDayOf(documents, given.timeZone) : '' };
  const colors = returnColormap();
  return documents
    .flatMap((document) =>
      placedStretches(document, { ...options, offset: offsetAt(earliestOf(document)) }).map((stretch) => ({
        stretch,
        kind: document.type === 'PREDICTION' ? 'Pred.' : 'Meas.',
      })),
    )
    .map(({ kind, stretch }, index) => {
      const marker = { color: colors[index % colors.length] };
      return {
        x: stretch.x,
        traceOf: (key, words = weatherTraces[key].words, dash) => ({
          name: [kind, words, stretch.start].filter(Boolean).join(' '),
          x: stretch.x,
          y: valuesOf(stretch, key, units),
          z: [],
          marker,
          ...(dash && { line: { dash } }),
        }),
      };
    });
}
