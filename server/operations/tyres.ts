/*
 * Answers queries and changes about tyres, tyre sets and wear, and keeps the lists of which
 * contestant has which of them. Such lists stand in two places: on the contestant for the season,
 * changed through pool, and in the contestant's entry of an event, changed through assign. Both
 * ask changedLists what would differ, which follows a set to its tyres through tyresOf, and write
 * only if something does. In the other direction, the computed field finds the users of a set by
 * searching all contestants and events.
 */
import type { ComputedFields, Context, Operations } from '../context.ts';
import { corners } from '../corners.ts';
import { inOrder, paged } from '../list.ts';
import { listed } from '../resolve.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, removeMany, update } from '../write.ts';
import { updateEntry } from './championship.ts';

export const operations: Operations = {
  tyreSets({ filter, ...args }, context) {
    const { hideScrapped, ...rest } = filter ?? {};
    const isScrapped = (set: Stored) => {
      const tyres = tyresOf(context, set);
      // every() is true for an empty list, so without the length check a set with no tyres would
      // count as scrapped and be hidden.
      return tyres.length > 0 && tyres.every(({ BTyreScrapped }) => BTyreScrapped);
    };
    // Scrapped sets go before paging, so that they take up no places on a page.
    const sets = context.store.all('TyreSet').filter((set) => !hideScrapped || !isScrapped(set));
    return paged(list(context, 'TyreSet', sets, { ...args, filter: rest }), args);
  },

  tyreWears: ({ filter }, context) => ({
    items: inOrder(list(context, 'TyreWear', context.store.all('TyreWear'), { filter }), 'date'),
  }),

  // A measurement without a day couldn't be told from a newer one.
  addTyreWear({ record }, context) {
    // The date comes before the spread, so one given in the record wins.
    const wear = create(context, 'TyreWear', { date: new Date().toISOString(), ...record });
    return { recordId: wear._id, record: wear };
  },

  createTyresForContestant({ contestantID, eventID, tyres, sets }, context) {
    const tyreIDs = (tyres ?? []).map((tyre: Fields) => addTyre(context, tyre));
    const tyreSetIDs = (sets ?? []).map(({ tyreSetName, tyreSetNumber, ...tyreOf }: Fields) => {
      const ids = corners
        .filter((corner) => tyreOf[`tyre${corner}`])
        .map((corner) => {
          return [`tyreID${corner}`, addTyre(context, tyreOf[`tyre${corner}`])];
        });
      // The tyres of new sets join the loose ones: two loose tyres and a set with two filled
      // corners give four tyreIDs.
      tyreIDs.push(...ids.map(([, id]) => id));
      return create(context, 'TyreSet', { name: tyreSetName, number: tyreSetNumber, ...Object.fromEntries(ids) })._id;
    });
    for (const [field, ids] of Object.entries({ tyreIDs, tyreSetIDs })) {
      // The tyres are listed first, so the round for the sets finds theirs already there and adds
      // only the set ids.
      pool(context, contestantID, field, ids, true);
      if (eventID) assign(context, eventID, contestantID, field, ids, true);
    }
    return { success: true, tyreIDs, tyreSetIDs };
  },

  addTyresToContestant: ({ contestantID, tyreIDs }, context) => pool(context, contestantID, 'tyreIDs', tyreIDs, true),
  addTyreSetsToContestant: ({ contestantID, tyreSetIDs }, context) =>
    pool(context, contestantID, 'tyreSetIDs', tyreSetIDs, true),
  removeTyreSetsFromContestant: ({ contestantID, tyreSetIDs }, context) =>
    pool(context, contestantID, 'tyreSetIDs', tyreSetIDs, false),

  // The season's list isn't consulted, so an event may list a tyre that the contestant's own list
  // lacks.
  addTyresToEventContestant: ({ eventID, contestantID, tyreIDs }, context) =>
    assign(context, eventID, contestantID, 'tyreIDs', tyreIDs, true),
  addTyreSetsToEventContestant: ({ eventID, contestantID, tyreSetIDs }, context) =>
    assign(context, eventID, contestantID, 'tyreSetIDs', tyreSetIDs, true),
  removeTyresFromEventContestant: ({ eventID, contestantID, tyreIDs }, context) =>
    assign(context, eventID, contestantID, 'tyreIDs', tyreIDs, false),
  removeTyreSetsFromEventContestant: ({ eventID, contestantID, tyreSetIDs }, context) =>
    assign(context, eventID, contestantID, 'tyreSetIDs', tyreSetIDs, false),

  /** Two people may choose one tyre for two corners at the same moment. */
  updateTyreSet({ _id, record }, context) {
    // The check looks at the set as it will be after the update. Where two corners hold a and b, a
    // record that swaps both passes, while one that only puts b in the first corner is refused, as
    // the second still has it.
    const set = { ...find(context, 'TyreSet', _id), ...record };
    const isTwice = (corner: string) =>
      record[`tyreID${corner}`] &&
      corners.some((other) => other !== corner && set[`tyreID${other}`] === record[`tyreID${corner}`]);
    if (corners.some(isTwice)) throw new Error('This tyre is already in another corner of the set');
    return { recordId: update(context, 'TyreSet', _id, record)._id };
  },

  removeManyTyres: ({ tyreIDs }, context) => ({ deletedCount: removeMany(context, 'Tyre', tyreIDs) }),
  removeManyTyreSets: ({ tyreSetIDs }, context) => ({ deletedCount: removeMany(context, 'TyreSet', tyreSetIDs) }),

  scrapManyTyres({ tyreIDs }, context) {
    // Unknown ids are dropped before the update and aren't counted.
    const tyres = tyreIDs.filter((id: string) => context.store.get('Tyre', id));
    for (const id of tyres) update(context, 'Tyre', id, { BTyreScrapped: true });
    return { updatedCount: tyres.length };
  },

  // Handling entries come from a second store of the real server. Here there is one.
  postgresStatus: () => 'OK',
};

function list(context: Context, typeName: string, records: Stored[], args: Fields): Stored[] {
  return listed(context, context.schema.getType(typeName) as never, records, args);
}

/**
 * Follows the order of the corners but leaves out empty ones and tyres that the store no longer
 * has, so a position in the result doesn't tell the corner.
 */
export const tyresOf = ({ store }: Context, set: Stored): Stored[] =>
  corners.flatMap((corner) => store.get('Tyre', set[`tyreID${corner}`]) ?? []);

function addTyre(context: Context, { wearMarkers, ...record }: Fields): string {
  const tyre = create(context, 'Tyre', record);
  // The markers are kept as a first wear measurement, not on the tyre. It needs the tyre's id, so
  // the tyre is created first.
  if (wearMarkers) create(context, 'TyreWear', { tyreID: tyre._id, date: new Date().toISOString(), wearMarkers });
  return tyre._id;
}

/** Adds ids to a list or takes them out; nothing if that changes nothing. */
function changed(before: string[] = [], ids: string[], isAdded: boolean): string[] | undefined {
  const after = isAdded ? [...new Set([...before, ...ids])] : before.filter((id) => !ids.includes(id));
  // Adding can only lengthen a list without duplicates and removing can only shorten it, so the
  // lengths tell enough: [a, b] with b added stays at two and gives undefined, with c added it
  // grows to three.
  return after.length === before.length ? undefined : after;
}

/** The lists of tyres and sets that change. A set brings its tyres, and takes along those that no other set there has. */
function changedLists(context: Context, before: Fields, field: string, ids: string[], isAdded: boolean): Fields {
  const after = changed(before[field], ids, isAdded);
  const lists: Fields = after ? { [field]: after } : {};
  if (field === 'tyreSetIDs') {
    // A set that the store doesn't have counts as one without tyres, so sets must still exist when
    // they are taken off a list, or their tyres stay on it.
    const tyresIn = (setIDs: string[] = []) =>
      setIDs.flatMap((id) => tyresOf(context, context.store.get('TyreSet', id) ?? { _id: id })).map(({ _id }) => _id);
    // Matters for removal only. If s1 has tyres a and b, and s2 has b and c, taking out s1 removes
    // a but keeps b. Without a change to the sets, the old list is the one that stays.
    const staying = new Set(isAdded ? [] : tyresIn(after ?? before[field]));
    // Starts from the ids asked for, not from those that were new: adding a listed set again
    // brings back tyres that had been removed singly.
    const tyreIDs = tyresIn(ids).filter((id) => !staying.has(id));
    const tyresAfter = changed(before.tyreIDs, tyreIDs, isAdded);
    if (tyresAfter) lists.tyreIDs = tyresAfter;
  }
  return lists;
}

/** The tyres that a contestant has for the season. */
function pool(context: Context, contestantID: string, field: string, ids: string[], isAdded: boolean) {
  const lists = changedLists(context, find(context, 'Contestant', contestantID), field, ids, isAdded);
  const isChanged = Object.keys(lists).length > 0;
  if (isChanged) update(context, 'Contestant', contestantID, lists);
  return { success: true, changed: isChanged };
}

/** The tyres that a contestant takes to an event. */
function assign(
  context: Context,
  eventID: string,
  contestantID: string,
  field: string,
  ids: string[],
  isAdded: boolean,
) {
  const entries: Stored[] = find(context, 'Event', eventID).contestants ?? [];
  // A contestant without an entry is treated as one with empty lists, so a removal finds nothing
  // to change and writes nothing.
  const entry = entries.find(({ _id }) => _id === contestantID) ?? {};
  const lists = changedLists(context, entry, field, ids, isAdded);
  const isChanged = Object.keys(lists).length > 0;
  if (isChanged) updateEntry(context, eventID, contestantID, () => lists);
  return { success: true, changed: isChanged };
}

export const fields: ComputedFields = {
  'TyreSet.assignment'({ _id }, _, { store }) {
    // Fits contestants and event entries alike, as both keep their sets in tyreSetIDs.
    const has = ({ tyreSetIDs }: Fields) => tyreSetIDs?.includes(_id);
    const seasonContestants = store.all('Contestant').filter(has);
    const events = store.all('Event').filter(({ contestants }) => contestants?.some(has));
    const seasonIDs = new Set(seasonContestants.map(({ seasonID }) => seasonID));
    // A contestant who takes the set to two events is named once.
    const entered = new Set(events.flatMap(({ contestants }) => contestants.filter(has).map(({ _id }: Stored) => _id)));
    return {
      events,
      eventContestants: [...entered].flatMap((id) => store.get('Contestant', id) ?? []),
      seasonContestants,
      seasons: [...seasonIDs].flatMap((id) => store.get('Season', id) ?? []),
    };
  },
};
