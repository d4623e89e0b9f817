import { pickBy } from 'es-toolkit';
import { EnumLapType } from '../../../api/generated/enumerations/EnumLapType.ts';
import type { GetRunPlannerWithSessionEventDataQuery, RunPlanRunRunSheetVars } from '../../../api/generated/types.ts';
import { hasBegun } from '../../../domain/driven-laps.ts';
import { notNullish } from '../../../domain/guards.ts';
import {
  expectedLapTimes,
  type LapTypeValues,
  mergeReferenceLaptimeOrConsumption,
} from '../../../domain/lap-sequences.ts';
import { lastRunBefore } from '../../../domain/last-run-before.ts';
import { calculateRunPlanRuns } from '../../../domain/run-plan.ts';
import { millisecondsOf } from '../../../domain/zones.ts';
import type { EventTyreMileage, TyreSetMileage } from '../../tyre-mileage/event-tyre-mileage.ts';

type Answer = GetRunPlannerWithSessionEventDataQuery;
export type RunPlan = NonNullable<Answer['runPlan']>;
export type PlannedRun = NonNullable<NonNullable<RunPlan['runs']>[number]>;

const eventOf = (plan: RunPlan | undefined) => plan?.session?.event;
/** What the event knows. Of several layouts the first counts, whatever the plan names. */
export const eventLapTimes = (plan: RunPlan | undefined) => eventOf(plan)?.referenceLaptimes?.[0];
export const eventFuelRequired = (plan: RunPlan | undefined) => eventOf(plan)?.consumptions?.[0]?.fuelRequired;

/** Of an event's record, the lap types that it knows something about: the others stay as the plan has them. */
export const knownLapTypes = (values: LapTypeValues | null | undefined): LapTypeValues =>
  pickBy({ ...values }, (value, name) => name in EnumLapType && notNullish(value));

export const lapTimesOf = (plan: RunPlan | undefined) => expectedLapTimes(plan?.tLapExpected, eventOf(plan));

/** The car's last run before a session, among those of the event. What nobody drove until a session's end never comes. */
export function runBeforeSession(
  sessionID: string,
  runSheets: readonly RunPlanRunRunSheetVars[],
  sessions: EventTyreMileage['availableSessions'],
  now = Date.now(),
) {
  const sessionOf = (id: string | null) => sessions?.find(({ _id }) => _id === id);
  const mayCount = (run: RunPlanRunRunSheetVars) =>
    hasBegun(run, now) || !(millisecondsOf(sessionOf(run.sessionID)?.tSessionEnd) <= now);
  return lastRunBefore(
    sessionID,
    (id) => runSheets.filter((run) => run.sessionID === id && mayCount(run)),
    (id) => sessionOf(id)?.prevSessionID,
  );
}

/** The planned runs on the session's clock, each beside the run sheet that was driven for it. */
export const mergedRunsOf = (
  plan: RunPlan,
  runSheets: readonly RunPlanRunRunSheetVars[],
  tyreMileages: readonly TyreSetMileage[] | null,
  now?: number,
  runBefore?: RunPlanRunRunSheetVars,
) =>
  calculateRunPlanRuns<PlannedRun, RunPlanRunRunSheetVars>(
    plan,
    lapTimesOf(plan),
    mergeReferenceLaptimeOrConsumption(plan.fuelRequired, eventFuelRequired(plan)),
    tyreMileages,
    runSheets,
    now,
    runBefore,
  );

export type MergedRunPlanRun = ReturnType<typeof mergedRunsOf>[number];
