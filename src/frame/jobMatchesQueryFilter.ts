import type { FilterFindManyJobInput } from '../api/generated/types.ts';

type Job = Readonly<Record<string, unknown>>;
/** Nothing where only the server can tell. */
type Answer = boolean | undefined;

const all = (answers: readonly Answer[]): Answer => {
  if (answers.includes(false)) return false;
  return answers.includes(undefined) ? undefined : true;
};
const not = (answer: Answer): Answer => (answer === undefined ? undefined : !answer);
const any = (answers: readonly Answer[]) => not(all(answers.map(not)));

/** Against a list one value means "contains", and a list "contains each of these". */
function equals(value: unknown, wanted: unknown): boolean {
  if (Array.isArray(wanted)) return wanted.every((one) => equals(value, one));
  return Array.isArray(value) ? value.includes(wanted) : (value ?? null) === wanted;
}

const operators: Partial<Record<string, (value: unknown, wanted: never) => boolean>> = {
  in: (value, wanted: readonly unknown[]) => wanted.some((one) => equals(value, one)),
  nin: (value, wanted: readonly unknown[]) => !wanted.some((one) => equals(value, one)),
  ne: (value, wanted) => !equals(value, wanted),
};

/** Of a field: `{ in: [...], ne: null }`. What has no value is no condition, except for "is not nothing". */
const compare = (value: unknown, by: object | null | undefined): Answer[] =>
  Object.entries(by ?? {})
    .filter(([operator, wanted]) => wanted !== undefined && (wanted !== null || operator === 'ne'))
    .map(([operator, wanted]) => operators[operator]?.(value, wanted as never));

/** Does a job belong to a list that was asked for with this filter? */
export function jobMatchesQueryFilter(job: Job, filter: FilterFindManyJobInput): Answer {
  const conditions = Object.entries(filter).filter(([, wanted]) => wanted !== undefined);
  return all(
    conditions.flatMap(([name, wanted]): Answer[] => {
      const parts = () => ((wanted ?? []) as FilterFindManyJobInput[]).map((part) => jobMatchesQueryFilter(job, part));
      if (name === 'AND') return parts();
      if (name === 'OR') return parts().length ? [any(parts())] : [];
      if (name === '_operators') return Object.entries(wanted ?? {}).flatMap(([field, by]) => compare(job[field], by));
      return [equals(job[name], wanted)];
    }),
  );
}
