import type { NamedSession } from '../session-names.ts';
import type { ComparedSetup } from '../setup-values.ts';
import type { Instant } from '../zones.ts';

type ID = string | null;

export type PlotLap = {
  lapType?: string | null;
  NLapRun?: number | null;
  tDay?: string | null;
  tLapMax?: number | null;
  tLapManual?: number | null;
};

export type PlotSession = NamedSession & {
  tSessionStart?: Instant;
  tSessionEnd?: Instant;
  event?: { track?: { timeZone?: string | null } | null } | null;
};

export type PlotRunSheet = {
  _id?: ID;
  contestantID?: ID;
  sessionID?: ID;
  NRun?: number | null;
  NRunTiming?: number | null;
  startTime?: Instant;
  contestant?: { _id?: ID; startNumber?: string | number | null } | null;
  session?: PlotSession | null;
  setup?: ComparedSetup | null;
  laps?: readonly (PlotLap | null)[] | null;
};

/** A run as the analysis pages load it; channels may name any other value in it. */
export type LoadedRun = {
  runSheet?: PlotRunSheet | null;
  simResults?: unknown;
  color?: string;
  /** Its number among the loaded runs of its contestant, from 1 */
  NRunConsecutive?: number;
};

export type PreparedLap = PlotLap & { calculations?: Record<string, unknown> };
export type PreparedRun = Omit<LoadedRun, 'runSheet'> & {
  runSheet: Omit<PlotRunSheet, 'laps'> & { laps: PreparedLap[] };
  preFilterLapCount: number;
};
