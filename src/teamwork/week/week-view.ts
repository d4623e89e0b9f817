/*
 * Defines what the week's cells read, the live value that carries it to them, and the sums over
 * it.
 */
import { sumBy } from 'es-toolkit';
import { createLive } from '../../frame/base/createLive.tsx';
import { hoursAt, type Sheet } from '../hours/sheet.ts';
import type { Project } from '../hours/useProjects.ts';

/** What the cells of the week sheet read, each the smallest part that it shows. */
export interface WeekView {
  sheet: Sheet;
  days: readonly string[];
  projects: readonly Project[];
}

/**
 * Every lookup has an answer here, so cells can read it without checks, and both totals come to 0.
 */
const nothing: WeekView = {
  sheet: { personID: '', entriesAt: () => undefined, absenceOn: () => undefined, workedOn: () => 0 },
  days: [],
  projects: [],
};

export const { LiveProvider: WeekProvider, useLive: useWeek, useLatest: useLatestWeek } = createLive(nothing);

export const projectTotal = ({ sheet, days }: WeekView, projectID: string) =>
  sumBy(days, (day) => hoursAt(sheet, projectID, day));

/**
 * Goes by the listed projects: hours on any other project are left out.
 */
export const dayTotal = ({ sheet, projects }: WeekView, day: string) =>
  sumBy(projects, ({ _id }) => hoursAt(sheet, _id, day));
