import { partition } from 'es-toolkit';
import { type ImportedCar, type ImportedLap, type ImportedRun, importedLapId } from './imported-cars.ts';

const NO_TIME = 999;
const instant = /^\s*\d{4}-\d\d-\d\d[T ]\d\d:\d\d/;

/** The number at the start of a text. */
const numberIn = (text = '') => {
  const number = Number.parseFloat(text);
  return Number.isFinite(number) ? number : undefined;
};

/** In seconds. Timing writes 0 where it has measured nothing. */
function timeIn(text?: string) {
  const time = numberIn(text);
  return time && time > 0 ? time : undefined;
}

function readLap([tDay, , , , NLapSession, tLapMax, pit, sectors = '']: readonly string[]): ImportedLap {
  return {
    NLapSession: numberIn(NLapSession) ?? Number.NaN,
    tLapMax: timeIn(tLapMax) ?? NO_TIME,
    tSectorsTiming: sectors.split('|').map((sector) => timeIn(sector) ?? null),
    BPitIn: pit === '2',
    BPitOut: pit === '1',
    // Browsers find a date in nearly any text with a number.
    tDay: new Date(instant.test(tDay) ? tDay : Number.NaN),
    NLapRun: 0,
  };
}

function tellTwinsApart(laps: readonly ImportedLap[]): ImportedLap[] {
  const counts = new Map<string, number>();
  return laps.map((lap) => {
    const id = importedLapId(lap);
    const count = (counts.get(id) ?? 0) + 1;
    counts.set(id, count);
    return count > 1 ? { ...lap, twin: count } : lap;
  });
}

/** Every lap that leaves the pits begins a run. */
function groupLapsIntoRuns(laps: readonly ImportedLap[]): ImportedRun[] {
  const runs: { NRun: number; laps: ImportedLap[] }[] = [];
  for (const lap of laps) {
    if (lap.BPitOut || !runs.length) runs.push({ NRun: runs.length + 1, laps: [] });
    const { laps } = runs[runs.length - 1];
    laps.push({ ...lap, NLapRun: laps.length + 1 });
  }
  return runs;
}

const isPlainNumber = (startNumber: string) => /^(0|[1-9]\d*)$/.test(startNumber);

/** The cars of a timing file: plain numbers first, in their order, then the others in the order of the file. */
export function parseTimingCsv(text: string): ImportedCar[] {
  const cars = new Map<string, { laps: ImportedLap[]; repeated: number }>();
  const known = new Set<string>();
  for (const line of text.split(text.includes('\r\n') ? '\r\n' : '\n').slice(1)) {
    const fields = line.split(',');
    const [, messageType, startNumber = ''] = fields;
    if (messageType !== 'carLap') continue;
    const car = cars.get(startNumber) ?? { laps: [], repeated: 0 };
    cars.set(startNumber, car);
    if (known.has(line)) car.repeated++;
    else car.laps.push(readLap(fields));
    known.add(line);
  }
  const [numbered, named] = partition([...cars.keys()], isPlainNumber);
  return [...numbered.sort((a, b) => Number(a) - Number(b)), ...named].map((startNumber) => {
    const { laps = [], repeated } = cars.get(startNumber) ?? {};
    return { startNumber, runs: groupLapsIntoRuns(tellTwinsApart(laps)), ...(repeated && { repeated }) };
  });
}
