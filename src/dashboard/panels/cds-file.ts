/*
 * Checks files of runs and gives them their types. Opened text goes through readCdsFile to
 * parseCdsRuns, while a record kept earlier enters at parseCdsRuns directly.
 */
import { z } from 'zod';

/**
 * Loose, so that keys not named here survive parsing: the plots offer them as channels.
 */
const lapSchema = z.looseObject({ lapname: z.string().optional(), NLap: z.number().optional() }, 'is no lap');
const runSchema = z.looseObject(
  {
    runInfo: z.looseObject({ runname: z.string('is no text') }, 'is missing'),
    runKPI: z
      .looseObject({
        stintKPI: z.array(z.looseObject({ lapKPI: z.array(lapSchema, 'is no list').nullish() })).nullish(),
      })
      .nullish(),
  },
  'is no run',
);
const fileSchema = z.array(runSchema, 'is no list of runs').min(1, 'has no runs');

export type CdsLap = z.infer<typeof lapSchema>;
export type CdsRun = z.infer<typeof runSchema>;

/** Runs with the KPIs of their laps; fails with what is wrong. */
export function parseCdsRuns(value: unknown): CdsRun[] {
  const { data, error } = fileSchema.safeParse(value);
  if (data) return data;
  // Only the first problem is told. A second run without runInfo has the path [1, "runInfo"] and
  // gives "Run 2, runInfo: is missing."; an empty list has no path and gives "It has no runs."
  const [{ path, message }] = error.issues;
  if (path.length === 0) throw new Error(`It ${message}.`);
  const [run, ...rest] = path;
  throw new Error(`Run ${Number(run) + 1}${rest.length ? `, ${rest.join('.')}` : ''}: ${message}.`);
}

export function readCdsFile(text: string): CdsRun[] {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    throw new Error(text.trim() ? 'It is no JSON.' : 'It is empty.');
  }
  return parseCdsRuns(value);
}

/** The first stint has them. */
export const lapsOfRun = ({ runKPI }: CdsRun): readonly CdsLap[] => runKPI?.stintKPI?.[0]?.lapKPI ?? [];
