import type { SharedTyre } from './useSharedTyres.ts';

type Text = string | null | undefined;

interface Named {
  _id: string;
  name?: Text;
}

/** A set, and the tyres in its corners; a corner without one has an entry without id. */
export interface TyreSetForDelete extends Named {
  tyres: readonly { tyreId?: Text }[];
}

/** A chosen row: `tyres` are there for sets. */
export interface ChosenRow extends Named {
  isTyreSet: boolean;
  tyres?: TyreSetForDelete['tyres'];
}

/** What the user is asked before tyres or sets go for good, and about which. */
export type TyreConfirmation =
  | { type: 'singleTyreDeletion' | 'singleTyreScrap'; data: { tyreID: string; tyreName?: Text } }
  | { type: 'multipleTyresDelete' | 'multipleTyresScrap'; data: readonly Named[] }
  | { type: 'multipleTyreSetsDelete' | 'tyreSetsDissolve'; data: readonly TyreSetForDelete[] }
  | { type: 'multipleTyreSetsAndTyresDelete'; data: readonly ChosenRow[] };

/** Each tyre once, also one that two of the sets have. */
export const tyreIDsOfSets = (sets: readonly Pick<ChosenRow, 'tyres'>[]): string[] => [
  ...new Set(sets.flatMap(({ tyres }) => tyres?.flatMap(({ tyreId }) => tyreId || []) ?? [])),
];

/** The tyres that go for good, or are scrapped. */
export function tyresThatGo({ type, data }: TyreConfirmation): string[] {
  if (type === 'tyreSetsDissolve') return [];
  if ('tyreID' in data) return [data.tyreID];
  const rows: readonly (Named & Pick<ChosenRow, 'tyres'>)[] = data;
  return [...new Set([...rows.flatMap(({ _id, tyres }) => (tyres ? [] : [_id])), ...tyreIDsOfSets(rows)])];
}

/**
 * The same without the tyres that stay: those of a set that goes, while another one that has them stays. A tyre that was
 * chosen itself goes.
 */
export function withoutKept<Confirmation extends TyreConfirmation>(
  confirmation: Confirmation,
  shared: readonly SharedTyre[],
): { data: Confirmation['data']; kept: readonly SharedTyre[] } {
  const { data } = confirmation;
  if ('tyreID' in data) return { data, kept: [] };
  const rows: readonly (Named & Pick<ChosenRow, 'tyres'>)[] = data;
  const chosen = new Set(rows.map(({ _id }) => _id));
  const kept = shared.filter(({ _id, sets }) => !chosen.has(_id) && sets.some((set) => !chosen.has(set._id)));
  const isKept = (id: Text) => kept.some(({ _id }) => _id === id);
  const left = rows.map((row) =>
    row.tyres ? { ...row, tyres: row.tyres.filter(({ tyreId }) => !isKept(tyreId)) } : row,
  );
  return { data: left as Confirmation['data'], kept };
}
