/*
 * Defines what the tyre mileage context hands out and the value it has while nothing is read. The
 * lists that may be null tell "not there" apart from "empty", whereas the run sheets are at least
 * an empty list.
 */
import type {
  RunPlanForEventTyreMileageContextVars,
  RunPlanRunRunSheetVars,
  TyreMileageAtSessionStartVars,
  tyreSetVars,
} from '../../api/generated/types.ts';
import type { useSessionsFromEventQuery } from '../../championship/events/useSessionsFromEventQuery.ts';

/** Metres that a tyre set has run, measured and planned. */
export interface TyreSetMileage {
  /**
   * Null where there is no set id; the grid then identifies the row by its name.
   */
  tyreSetID: string | null;
  name: string;
  sessions: readonly (TyreMileageAtSessionStartVars & { plannedStartMileage: number; plannedEndMileage: number })[];
}

export interface EventTyreMileage {
  /** The earliest first */
  availableSessions: ReturnType<typeof useSessionsFromEventQuery>['data'] | null;
  availableRunPlans: readonly RunPlanForEventTyreMileageContextVars[] | null;
  availableTyreSets: readonly tyreSetVars[] | null;
  isLoading: boolean;
  /** By `NRunTiming` */
  runSheets: readonly RunPlanRunRunSheetVars[];
  /** The plan that counts in a session, by the session's id. */
  selectedSessionRunPlanID: Readonly<Record<string, string | null>>;
  /**
   * Null as the plan takes the choice for that session away.
   */
  setSelectedSessionRunPlanID: (sessionID: string, runPlanID: string | null) => void;
  actualMileageData: readonly TyreSetMileage[] | null;
}

export const noEventTyreMileage: EventTyreMileage = {
  availableSessions: null,
  availableRunPlans: null,
  availableTyreSets: null,
  isLoading: false,
  runSheets: [],
  selectedSessionRunPlanID: {},
  // Does nothing, so callers need no check while this empty value is in place.
  setSelectedSessionRunPlanID() {},
  actualMileageData: null,
};
