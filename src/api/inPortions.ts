import { chunk, mapValues, maxBy } from 'es-toolkit';
import { fetcher } from './fetcher.ts';
import type { Operation } from './operation.ts';

type Listing = Readonly<Record<string, { items?: readonly unknown[] | null } | null | undefined>>;

/**
 * Some operations find records by their ids, but answer only so many at once. This reads them all: it takes the ids in
 * portions and gives one answer, as if the operation had no limit.
 */
export const inPortions =
  <Answer extends { [Name in keyof Answer]: unknown }, Variables extends object>(
    document: Operation<Answer, Variables>,
    variables: NoInfer<Variables>,
    size: number,
  ) =>
  async (): Promise<Answer> => {
    const portions = mapValues(variables as Record<string, unknown>, (value) =>
      Array.isArray(value) ? chunk(value, size) : undefined,
    );
    const count = maxBy(Object.values(portions), (list) => list?.length ?? 0)?.length || 1;
    const answers = await Promise.all(
      Array.from({ length: count }, (_, at) => {
        const portion = mapValues(variables as Record<string, unknown>, (value, name) =>
          portions[name] ? (portions[name][at] ?? []) : value,
        );
        return fetcher<Answer, object>(document as Operation<Answer, object>, portion)();
      }),
    );
    if (answers.length === 1) return answers[0];
    const names = Object.keys(answers[0]) as (keyof Answer & string)[];
    return Object.fromEntries(
      names.map((name) => {
        const lists = answers.map((answer) => (answer as Listing)[name]);
        return [name, { ...lists[0], items: lists.flatMap((list) => list?.items ?? []) }];
      }),
    ) as Answer;
  };
