import { corners } from '../server/corners.ts';
import type { Fields, Stored } from '../server/store.ts';
import { create, update } from '../server/write.ts';
import type { World } from './world.ts';

/**
 * An event that a car goes to with this many new tyre sets, which are in its season's pool, too:
 *
 *   const { eventID, contestantID, seasonID, raceSeriesID, sessionID, tyreSetIDs } = addManyTyres(world, 200);
 *
 * Sets are called "T001" and so on, their tyres "T001 FL". Nobody has scanned a regulation barcode yet; the maker's are
 * "AST001FL". `more` are further fields of each tyre. Whoever signs in afterwards chooses the event by its ids, as
 * `signInFor` of bench/page/long-day.ts does for a session.
 */
export function addManyTyres({ server }: World, count = 200, more: Fields = {}) {
  const { store } = server;
  const context = { ...server, claims: null, address: '' };
  const [run] = store.where('RunSheet', 'info', 'Quali preparation');
  const { contestantID } = run;
  const { _id: knownSessionID, ...session } = store.get('Session', run.sessionID) as Stored;
  const { _id: knownEventID, ...event } = store.get('Event', session.eventID) as Stored;
  const { raceSeriesID } = store.get('Season', event.seasonID) as Stored;
  const contestant = store.get('Contestant', contestantID) as Stored;
  return store.transaction(() => {
    const tyreIDs: string[] = [];
    const tyreSetIDs = Array.from({ length: count }, (_, index) => {
      const name = `T${String(index + 1).padStart(3, '0')}`;
      const ids = corners.map((corner) => {
        const tyre = create(context, 'Tyre', {
          name: `${name} ${corner}`,
          axle: corner[0] === 'F' ? 'FRONT' : 'REAR',
          type: index % 5 === 4 ? 'Wet' : 'Dry',
          compound: ['Soft', 'Medium', 'Hard'][index % 3],
          manufacturer: 'Astera Tyres',
          barcodeManufacturer: `AS${name}${corner}`,
          mTyre: 11.4,
          pTyreMinRegulation: 150_000,
          sRunInitial: 0,
          ...more,
        });
        tyreIDs.push(tyre._id);
        return [`tyreID${corner}`, tyre._id];
      });
      return create(context, 'TyreSet', { name, number: index + 1, ...Object.fromEntries(ids) })._id;
    });
    const entry = { _id: contestantID, driverIDs: contestant.driverIDs, tyreSetIDs, tyreIDs };
    const { _id: eventID } = create(context, 'Event', { ...event, name: 'Tyre test', contestants: [entry] });
    const { _id: sessionID } = create(context, 'Session', { ...session, eventID, name: 'Test day', shortName: 'TD' });
    update(context, 'Contestant', contestantID, {
      tyreSetIDs: [...(contestant.tyreSetIDs ?? []), ...tyreSetIDs],
      tyreIDs: [...(contestant.tyreIDs ?? []), ...tyreIDs],
    });
    return { raceSeriesID, seasonID: event.seasonID, eventID, sessionID, contestantID, tyreSetIDs, tyreIDs };
  });
}
