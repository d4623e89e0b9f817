/*
 * Enlarges one setup of the demo data until its chassis and its sheet are as big as a benchmark
 * needs. The steps build on each other within one transaction: copied parts are added to the
 * chassis, instances with measurements are created for some of them, and the sheet gets fields
 * whose keys contain the ids of the copies.
 */
import type { World } from '../../e2e/world.ts';
import type { Stored } from '../../server/store.ts';
import { create, update } from '../../server/write.ts';

const CORNERS = ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'];
const FIELDS = 300;
const ELEMENTS = 500;

const field = (fieldKey: string) => ({ type: 'INPUT', fieldKey, decimals: 1, colSpan: 1 });
const atCorners = (value: string) => ['frontLeft', 'frontRight', 'rearLeft', 'rearRight'].map((at) => `${at}.${value}`);

/** Gives the chassis of a setup as many elements as a large team has, and its sheet a field for most of what they say. */
export function addLargeSetup({ server }: World): Stored {
  const { store } = server;
  const context = { ...server, claims: null, address: '' };
  const setup = store.where('CarSetup', 'title', 'Quali')[0];
  const spec = store.get('AnySpecification', setup.chassisSpecID) as Stored;
  // The id is left out so that each copy gets its own. Names count from 2, since the original is
  // the first.
  const copies = (id: string, count: number) => {
    const { _id, ...record } = store.get('AnySpecification', id) as Stored;
    return Array.from({ length: count }, (_, place) => {
      const name = `${record.name} ${place + 2}`;
      return create(context, 'AnySpecification', { ...record, name, rootSpecificationID: undefined })._id;
    });
  };
  return store.transaction(() => {
    const lists = ['springSpecIDs', 'helperSpringSpecIDs', 'bumpRubberSpecIDs', 'damperSpecIDs', 'customSpecIDs'];
    // Each of the five lists gets 100 copies of its first entry, so none of them may be empty.
    const more = lists.map((list) => [list, [...spec[list], ...copies(spec[list][0], ELEMENTS / lists.length)]]);
    update(context, 'AnySpecification', spec._id, Object.fromEntries(more));

    // Leaves out the parts that the chassis had before, which leaves the 100 copies.
    const adjusted: string[] = Object.fromEntries(more).customSpecIDs.slice(spec.customSpecIDs.length);
    const keysOfPart = (id: string) => CORNERS.map((at) => `spec.${id}.adjustables.0.${at}`);
    // Both on this car and on that of the run before, with which it is compared.
    const before = store.get('RunSheet', store.get('RunSheet', setup.runSheetID)?.prevRunSheetID)?.setupID;
    // 75 parts at four corners in two setups make 600 instances.
    for (const { chassisAssemblyID: parentID } of [setup, store.get('CarSetup', before) as Stored])
      for (const specificationID of adjusted.slice(0, FIELDS / 4))
        for (const readingLocation of CORNERS) {
          const measurements = [{ idx: 0, value: 0.03 }];
          create(context, 'PartInstance', { parentID, specificationID, readingLocation, measurements });
        }

    const selects = ['spring', 'helperSpring', 'bumpStop', 'damper'].map((element) => `${element}.specification`);
    // Eight names at four corners give 32 keys, and the ballasts make it 100. The parts would add
    // 400, but the cut at 300 leaves the four corners of the first 50.
    const keys = [
      ...['aCamber', 'xToe', 'hRide', 'pTyreTarget', ...selects].flatMap(atCorners),
      ...Array.from({ length: 68 }, (_, place) => `mBallasts.place ${place + 1}`),
      ...adjusted.flatMap(keysOfPart),
    ].slice(0, FIELDS);
    // 75 rows of a label and four keys: the second row has the keys 4 to 7.
    const rows = Array.from({ length: FIELDS / 4 }, (_, row) => {
      const label = { type: 'LABEL', label: `Row ${row + 1}`, colSpan: 1 };
      return { items: [label, ...keys.slice(4 * row, 4 * row + 4).map(field)] };
    });
    // Three blocks side by side, at x 0, 2 and 4, with 25 rows each.
    const blocks = [0, 1, 2].map((place) => {
      const groups = [{ rows: rows.slice(25 * place, 25 * (place + 1)) }];
      return { x: 2 * place, y: 0, width: 2, height: 1, tabs: [{ title: 'Car', type: 'CUSTOM', groups }] };
    });
    for (const { _id, type } of store.where('SetupSheetStyle', 'chassisSpecID', spec._id))
      if (type === 'FULL') update(context, 'SetupSheetStyle', _id, { blocks });
    return setup;
  });
}
