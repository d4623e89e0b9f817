import type { SimResultRowVars } from '../../api/generated/types.ts';

/** By which the person may sort a page. Without one the rows stand as the server gives them. */
const keys = {
  simType: ({ simType }: SimResultRowVars) => simType,
  createdAt: ({ createdAt }: SimResultRowVars) => createdAt,
  updatedAt: ({ updatedAt }: SimResultRowVars) => updatedAt,
  status: ({ status }: SimResultRowVars) => status,
  version: ({ version }: SimResultRowVars) => version,
  requester: ({ requester }: SimResultRowVars) => requester?.name,
};
export type SortKey = keyof typeof keys | 'originalIndex';

const compare = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);

/** Upwards; what has no value comes last. */
export function sortedRows(rows: readonly SimResultRowVars[], sortedBy: SortKey): readonly SimResultRowVars[] {
  if (sortedBy === 'originalIndex') return rows;
  const key = keys[sortedBy];
  return rows.toSorted((a, b) => {
    const [first, second] = [key(a), key(b)];
    return first && second ? compare(first, second) : Number(!first) - Number(!second);
  });
}

export type StatusChoice = '' | 'all' | 'none' | 'FAILED' | 'COMPLETE';

/** What a choice ticks, of the rows that the person may delete. */
export const chosenBy = (choice: StatusChoice, rows: readonly SimResultRowVars[]) =>
  rows.filter(({ status }) => choice === 'all' || status === choice).map(({ _id }) => _id);

/** What is deleted, in the words of the question: "all FAILED Sim Results", or "3 Sim Results". */
export function chosenText(choice: StatusChoice, chosen: readonly string[], rows: readonly SimResultRowVars[]) {
  const isWhole = (choice === 'FAILED' || choice === 'COMPLETE') && chosenBy(choice, rows).length === chosen.length;
  if (isWhole) return `all ${choice} Sim Results`;
  return `${chosen.length} Sim Result${chosen.length === 1 ? '' : 's'}`;
}
