import { notNullish } from '../../domain/guards.ts';
import type { TrackLengths } from '../../domain/lap-length.ts';
import { getMileageFromLapSequence, type LapSequence } from '../../domain/lap-sequences.ts';

type ID = string | null;
type List<T> = readonly (T | null)[] | null;

interface RunPlan {
  _id: string;
  runs?: List<{ lapSequence?: LapSequence; tyreSetID?: ID }>;
  session?: { event?: { trackLayouts?: List<TrackLengths> } | null } | null;
}

/** Metres that each tyre set runs in a plan, by its id. */
export function getMileageFromRunPlan(runPlan: Omit<RunPlan, '_id'> | null | undefined): ReadonlyMap<string, number> {
  const layout = runPlan?.session?.event?.trackLayouts?.[0];
  const mileages = new Map<string, number>();
  for (const run of runPlan?.runs ?? []) {
    if (!run?.tyreSetID) continue;
    const mileage = getMileageFromLapSequence(run.lapSequence, layout) ?? 0;
    mileages.set(run.tyreSetID, (mileages.get(run.tyreSetID) ?? 0) + mileage);
  }
  return mileages;
}

interface Measured<Session> {
  tyreSetID: ID;
  name: string;
  sessions?: List<Session>;
}

interface Plans {
  runPlans: readonly RunPlan[];
  /** Which plan counts in a session, by its id. */
  chosen: Readonly<Record<string, string | null | undefined>>;
}

/**
 * Adds to what the tyre sets have run what they would run by the chosen plans, session after session. The planned figures
 * hold nothing of the measured ones.
 */
export function withPlannedMileages<Session extends { sessionID?: ID }>(
  measured: readonly Measured<Session>[],
  { runPlans, chosen }: Plans,
) {
  const planned = new Map(
    Object.entries(chosen).map(([sessionID, planID]) => [
      sessionID,
      getMileageFromRunPlan(runPlans.find(({ _id }) => _id === planID)),
    ]),
  );
  return measured.map((set) => {
    let mileage = 0;
    const sessions = (set.sessions ?? []).filter(notNullish).map((session) => {
      const plannedStartMileage = mileage;
      mileage += planned.get(session.sessionID ?? '')?.get(set.tyreSetID ?? '') ?? 0;
      return { ...session, plannedStartMileage, plannedEndMileage: mileage };
    });
    return { ...set, sessions };
  });
}
