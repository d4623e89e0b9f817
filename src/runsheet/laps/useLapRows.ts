import { use, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { useGetLapsWithSelectedKpiForRunSheetQuery } from '../../api/generated/operations/GetLapsWithSelectedKpiForRunSheet.ts';
import { notNullish } from '../../domain/guards.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import type { Lap } from '../../runs/data/run-sheet.ts';
import { type EventInfo, type LapTableBlock, useLapTable } from './LapTableContext.ts';
import { type Entry, lapOfEntry } from './LapWriter.ts';
import { appendGhostLaps, calculateLapEnergyRows, type LapTableRow } from './lap-rows.ts';
import { RunClosedContext } from './RunClosedContext.ts';

export interface PlacedRow {
  key: string;
  /** In the order of the run. */
  index: number;
  row: LapTableRow;
  /** Shows what the fuel still allows, and nothing is typed there. */
  isGhost: boolean;
}

/** KPIs come only when they are asked for, so those of laps that arrive later are asked for again. */
function useLapKpis(block: LapTableBlock, laps: readonly Lap[]) {
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id) ?? '';
  const lapKPI = useMemo(
    () => (block.lapKPIs ?? []).map((kpi) => kpi?.field?.split('.')[0]).filter(notNullish),
    [block.lapKPIs],
  );
  const enabled = !!id && lapKPI.length > 0;
  const { data, refetch } = useGetLapsWithSelectedKpiForRunSheetQuery({ id, lapKPI }, { enabled });
  const state = useMemo(() => JSON.stringify(laps.map(({ _id, lapKPI }) => [_id, lapKPI])), [laps]);
  const [asked, setAsked] = useState(state);
  useEffect(() => {
    if (state === asked) return;
    setAsked(state);
    if (enabled) void refetch();
  }, [state, asked, enabled, refetch]);

  return useMemo(() => {
    const entries = data?.runSheet?.laps?.filter(notNullish) ?? [];
    return new Map(entries.map((lap) => [lap._id, lap.lapKPI]));
  }, [data]);
}

/** The run sheet holds no KPIs but those that are typed and not yet saved. */
const withTyped = (kpis: object | undefined | '', typed: object | null | undefined) =>
  typed && Object.keys(typed).length ? { ...(kpis || undefined), ...typed } : kpis;

/** Each row keeps its key for life: the cursor stays in a row that becomes a lap. */
function keysOf(laps: readonly Lap[], entries: readonly Entry[]) {
  const keys = new Map<string, string>();
  const open: Entry[] = [];
  for (const entry of entries) {
    const lap = lapOfEntry(entry, laps);
    if (lap) keys.set(lap._id, entry.key);
    else if (!entry.isSeen) open.push(entry);
  }
  return { ofLaps: laps.map(({ _id }) => keys.get(_id) ?? _id), open };
}

const isSameRow = (a: PlacedRow, b: PlacedRow) =>
  a.index === b.index &&
  Object.keys(b.row).length === Object.keys(a.row).length &&
  Object.entries(b.row).every(([name, value]) => Object.is(a.row[name as keyof LapTableRow], value));

/** The rows of the table in the order of the run. One in which nothing changes stays the same object. */
export function useLapRows(event: EventInfo | undefined): PlacedRow[] {
  const { block, writer, isManual, options } = useLapTable();
  const { showGhostLaps } = options;
  const runSheet = useRunSheetContext((view) => view.runSheet);
  const laps = useRunSheetContext((view) => view.laps);
  const entries = useSyncExternalStore(writer.subscribe, writer.getEntries);
  const kpis = useLapKpis(block, laps);
  const isRunClosed = use(RunClosedContext);

  const fresh = useMemo(() => {
    const { ofLaps, open } = keysOf(laps, entries);
    const keys = isManual ? [...ofLaps, ...open.map(({ key }) => key)] : ofLaps;
    const shown = appendGhostLaps({ laps, event, runSheet, entries: isManual ? open : [], showGhostLaps });
    return calculateLapEnergyRows(event, shown, runSheet, isRunClosed).map((row, index) => ({
      key: keys[index] ?? `ghost ${index}`,
      index,
      isGhost: !keys[index],
      row: { ...row, lapKPI: withTyped(row._id && kpis.get(row._id), row.lapKPI) },
    }));
  }, [laps, entries, event, runSheet, isRunClosed, kpis, isManual, showGhostLaps]);

  const [rows, setRows] = useState(fresh);
  const [source, setSource] = useState(fresh);
  if (source === fresh) return rows;
  const before = new Map(rows.map((placed) => [placed.key, placed]));
  const kept = fresh.map((placed) => {
    const old = before.get(placed.key);
    return old && isSameRow(old, placed) ? old : placed;
  });
  setSource(fresh);
  setRows(kept);
  return kept;
}
