import { present } from '../../domain/guards.ts';

/** The records of a list that may hold several types: one that wasn't asked for comes without its fields. */
export const known = <Item extends object>(items: readonly (Item | null)[] | null | undefined) =>
  present(items).filter((item) => '_id' in item) as Extract<Item, { _id: string }>[];
