import { lay } from '../../api/edits/record-path.ts';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import type { UpdateByIdLapInput } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import type { Lap } from '../../runs/data/run-sheet.ts';
import type { ReferenceLaptimes } from './LapTableContext.ts';

type Sectors = readonly (number | null)[] | null | undefined;

/** Seconds; nothing where no sector has a time. */
export function sumOfSectors(sectors: Sectors): number | null {
  const times = (sectors ?? []).filter(notNullish);
  // Sums of decimal fractions end in noise.
  return times.length ? Number(times.reduce((sum, time) => sum + time, 0).toFixed(6)) : null;
}

/** A typed sector is saved with the whole list, and with the lap time that follows from it. */
export function withSector({ tSectorsManual }: Partial<Lap>, place: number, time: number | null): UpdateByIdLapInput {
  const length = Math.max(tSectorsManual?.length ?? 0, place + 1);
  const sectors = Array.from({ length }, (_, i) => (i === place ? time : (tSectorsManual?.[i] ?? null)));
  return { tSectorsManual: sectors, tLapManual: sumOfSectors(sectors) };
}

/** The server takes KPIs as pairs. A name may itself hold the dots of a path. */
export function withKpi({ lapKPI }: Partial<Lap>, path: string, value: unknown): UpdateByIdLapInput {
  const kpis = lapKPI ?? {};
  const changed = Object.hasOwn(kpis, path) ? { ...kpis, [path]: value } : lay(kpis, path.split('.'), value);
  return { lapKPI: Object.entries(changed) };
}

/** A planned lap keeps the reference time of its type when that changes; a time that somebody typed stays. */
export function withLapType(lap: Partial<Lap>, lapType: EnumLapType | null, references?: ReferenceLaptimes) {
  const reference = references?.find((one) => one && (!lap.trackLayoutID || one.trackLayoutID === lap.trackLayoutID));
  const time = lapType && reference?.[lapType];
  const isReference = !!lap.lapType && !!reference && (lap.tLapManual ?? null) === (reference[lap.lapType] ?? null);
  // Not every server tells which laps are planned.
  const isPlanned = isReference && !lap.NLapRunManual;
  return { lapType, ...(time && isPlanned && { tLapManual: time }) };
}
