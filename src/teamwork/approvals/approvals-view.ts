import { sumBy } from 'es-toolkit';
import type { OpenValue } from '../../api/edits/edits.ts';
import { createLive } from '../../frame/base/createLive.tsx';
import { type HoursEntry, hoursAt, type Sheet, sheetOf } from '../hours/sheet.ts';
import type { Approved } from './useApproval.ts';

export const groupings = { personID: 'User', projectID: 'Project' } as const;
export type Grouping = keyof typeof groupings;

export interface Named {
  _id: string;
  name?: string | null;
}

/** What the cells of all grids read, each the smallest part that it shows. */
interface ApprovalsView {
  days: readonly string[];
  sheets: ReadonlyMap<string, Sheet>;
  /** Ticks that the server has not confirmed yet, by what they are for. */
  asked: ReadonlyMap<string, boolean>;
  approve: (what: Approved, isApproved: boolean) => Promise<void>;
}

const nothing: ApprovalsView = { days: [], sheets: new Map(), asked: new Map(), approve: async () => {} };

export const {
  LiveProvider: ApprovalsProvider,
  useLive: useApprovalsView,
  useLatest: useLatestApprovals,
} = createLive(nothing);

interface Approvee extends Named {
  timeSheetEntries?: readonly (HoursEntry | null)[] | null;
}

export const sheetsOf = (approvees: readonly Approvee[], open: readonly OpenValue[]) =>
  new Map(
    approvees.map(({ _id, timeSheetEntries }) => [
      _id,
      sheetOf(_id, (timeSheetEntries ?? []) as readonly HoursEntry[], open),
    ]),
  );

/** What one approval is about */
export interface Extent {
  personIDs: readonly string[];
  projectIDs: readonly string[];
  days: readonly string[];
}

/** By person and day: the absence, and the hours of each project. */
export const hoursWithin = (sheets: ReadonlyMap<string, Sheet>, { personIDs, projectIDs, days }: Extent) =>
  personIDs.map((personID) => {
    const sheet = sheets.get(personID);
    return days.map((day) => [
      sheet?.absenceOn(day)?._id,
      ...projectIDs.map((projectID) => (sheet ? hoursAt(sheet, projectID, day) : 0)),
    ]);
  });

/** The grid of a person has the projects as its rows, that of a project the persons. */
export const idsOf = (grouping: Grouping, groupID: string, rowID: string) =>
  grouping === 'personID' ? { personID: groupID, projectID: rowID } : { personID: rowID, projectID: groupID };

export function hoursIn({ sheets }: ApprovalsView, ids: ReturnType<typeof idsOf>, day: string): number {
  const sheet = sheets.get(ids.personID);
  return sheet ? hoursAt(sheet, ids.projectID, day) : 0;
}

export const weekHoursIn = (view: ApprovalsView, ids: ReturnType<typeof idsOf>) =>
  sumBy(view.days, (day) => hoursIn(view, ids, day));

export const hasHoursIn = (view: ApprovalsView, ids: ReturnType<typeof idsOf>) =>
  view.days.some((day) => hoursIn(view, ids, day) !== 0);
