/*
 * Turns a row of the warehouse query into the seasons or events of a set with the cars that have
 * it, and into the texts for them. Both kinds end in the same shape, but find their cars
 * differently: a season by the season id of each contestant, an event by the set ids that its
 * contestants hold.
 */
import type { GetBasicTyreSetListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

export type WarehouseRow = NonNullable<NonNullable<NonNullable<GetBasicTyreSetListQuery['tyreSets']>['items']>[number]>;

/** A set belongs to the pool of a whole season, or is taken to one event. */
export type AssignmentKind = 'season' | 'event';

export interface WarehouseContestant {
  _id: string;
  startNumber?: string | null;
}

/** A season or an event that has a set, and whose cars. */
export interface Assignment {
  kind: AssignmentKind;
  _id: string;
  name: string;
  contestants: WarehouseContestant[];
}

export const startNumberText = ({ startNumber }: WarehouseContestant) => `#${startNumber ?? '?'}`;

/**
 * No cars join to an empty text, and the dash takes its place: ` - #7, #12`, but ` - -` without
 * any.
 */
export const carsText = ({ contestants }: Assignment) => ` - ${contestants.map(startNumberText).join(', ') || '-'}`;

export const assignmentText = (assignment: Assignment) => `${assignment.name}${carsText(assignment)}`;

export function assignmentsOf({ _id, assignment }: WarehouseRow, kind: AssignmentKind): Assignment[] {
  if (kind === 'season') {
    const contestants = (assignment?.seasonContestants ?? []).filter(notNullish);
    return (assignment?.seasons ?? []).filter(notNullish).map((season) => ({
      kind,
      _id: season._id,
      name: season.name ?? '',
      contestants: contestants.filter(({ seasonID }) => seasonID === season._id),
    }));
  }
  // Start numbers for events are looked up here by contestant id; an id that isn't found shows as
  // `#?`.
  const numbers = new Map(assignment?.eventContestants?.map((one) => [one?._id, one?.startNumber]));
  return (assignment?.events ?? []).filter(notNullish).map((event) => {
    const holders = (event.contestants ?? []).filter((one) => one?.tyreSetIDs?.includes(_id));
    // A contestant with two entries that hold the set counts once, at its first place: c2, c4, c2
    // gives c2, c4. Entries without an id are left out.
    const ids = [...new Set(holders.flatMap((one) => one?._id ?? []))];
    return {
      kind,
      _id: event._id,
      name: event.name ?? '',
      contestants: ids.map((id) => ({ _id: id, startNumber: numbers.get(id) })),
    };
  });
}
