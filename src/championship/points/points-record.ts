/*
 * Converts points systems between the query, the form and the mutation. `pointsSystemsOf` takes
 * the rows from the answer, and the other types are derived from its result, so they follow the
 * query; `pointsRecord` makes form values ready to be saved.
 */
import type { GetPointsSystemsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { emptyAsNull } from '../../records/write.ts';
import { convertStringToNumberArray } from './convertStringToNumberArray.ts';

export const pointsSystemsOf = ({ pointsSystems }: GetPointsSystemsQuery) =>
  (pointsSystems?.items ?? []).filter(notNullish);

/**
 * Derived from the function, so null items are already ruled out.
 */
export type PointsSystem = ReturnType<typeof pointsSystemsOf>[number];

type Lists = 'laptimeDriverPoints' | 'laptimeTeamPoints' | 'positionalDriverPoints' | 'positionalTeamPoints';

/** A list of points is a text once it has been typed. */
export type PointsValues = Partial<Omit<PointsSystem, Lists> & Record<Lists, PointsSystem[Lists] | string>>;

/**
 * The converted lists stand after the spread and so replace the values from it. "25, 18" becomes
 * [25, 18], an untouched array is copied, and an empty or missing list becomes null.
 */
export const pointsRecord = (values: PointsValues) => ({
  ...emptyAsNull(values),
  laptimeDriverPoints: convertStringToNumberArray(values.laptimeDriverPoints),
  laptimeTeamPoints: convertStringToNumberArray(values.laptimeTeamPoints),
  positionalDriverPoints: convertStringToNumberArray(values.positionalDriverPoints),
  positionalTeamPoints: convertStringToNumberArray(values.positionalTeamPoints),
});

/** The queries that show points systems. */
export const pointsQueries = ['GetPointsSystems', 'GetPointsSystemByID'] as const;
