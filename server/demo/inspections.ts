/*
 * Defines how brake discs and uprights are inspected, and writes sample findings for single parts.
 * `addInspections` ties tracking items and measuring points to the two specifications.
 * `addFindings` looks them up in the store by specification and adds records for one part, so it
 * has nothing to record unless the definitions were added before.
 */
import { type Demo, mm } from './add.ts';

/** Where a disc is measured: at four places of its ring. */
const discPicture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" font-family="sans-serif" font-size="16">' +
    '<rect width="200" height="200" fill="#fff"/><circle cx="100" cy="100" r="80" fill="#cbd5e1" stroke="#334155"/>' +
    '<circle cx="100" cy="100" r="38" fill="#fff" stroke="#334155"/>' +
    [100, 159, 100, 41].map((x, i) => `<text x="${x - 5}" y="${[47, 106, 165, 106][i]}">${i + 1}</text>`).join('') +
    '</svg>',
)}`;

/** By what parts are tracked beside their mileage. Each is one of the ways to measure. */
const DISC_ITEMS = {
  thickness: {
    name: 'Disc thickness',
    description: 'At the four marks, cold',
    isArray: true,
    arrayElements: 4,
    measurementImage: discPicture,
    displayUnit: 'MILLIMETRES',
    NDecimals: 1,
    operator: 'LESS_THAN_OR_EQUAL',
    warningValue: mm(28),
    criticalValue: mm(26),
  },
  wear: {
    name: 'Disc mass',
    description: 'A disc that has lost too much of it breaks',
    displayUnit: 'KILOGRAMS',
    NDecimals: 2,
    operator: 'LESS_THAN',
    warningValue: 8.6,
    criticalValue: 8.2,
  },
  cracks: { name: 'Crack test', description: 'Dye penetrant, after every event', displayUnit: 'STRING' },
};

const UPRIGHT_POINTS = [
  { name: 'balljoint.upper', displayName: 'Upper ball joint', description: 'Centre of the ball' },
  { name: 'balljoint.lower', displayName: 'Lower ball joint', description: 'Centre of the ball' },
  { name: 'axle', displayName: 'Wheel axis', description: 'At the flange', useInSimulation: true },
];

/**
 * The order of the ids matters: the disc comes first, the upright second.
 */
export function addInspections({ add }: Demo, [discID, uprightID]: string[]) {
  for (const item of Object.values(DISC_ITEMS))
    add('TrackingItem', { ...item, specificationID: discID, active: true, resettable: false });
  // Inactive, and `addFindings` records no values for it.
  add('TrackingItem', {
    name: 'Bearing play',
    displayUnit: 'MILLIMETRES',
    NDecimals: 2,
    active: false,
    specificationID: uprightID,
  });
  for (const point of UPRIGHT_POINTS) add('TrackingMeasurement', { ...point, specificationID: uprightID });
}

const DAY = 86_400_000;

/** What was measured on a disc or an upright that is on a car: before the season, and again since. */
export function addFindings({ add, now, context }: Demo, partID: string, specificationID: string, place: number) {
  const daysAgo = (days: number) => new Date(now.getTime() - days * DAY).toISOString();
  const items = context.store.where('TrackingItem', 'specificationID', specificationID);
  const itemID = (name: string) => items.find((item) => item.name === name)?._id;
  // Does nothing when the specification has no item of that name. That way the same calls serve
  // both kinds of part: for an upright the disc items are not found, and only the points further
  // down get records.
  const record = (name: string, days: number, values: object) =>
    itemID(name) &&
    add('TrackingRecord', { partID, trackingItemID: itemID(name), type: 'VALUE', date: daysAgo(days), ...values });

  // The one at the front left wears fastest.
  const thickness = place ? [31.2, 31.1, 31.2, 31] : [28.2, 27.9, 28.1, 25.9];
  record(DISC_ITEMS.thickness.name, 40, { arrayValues: [32, 32, 32, 32].map(mm), notes: 'New' });
  // At place 0, mark 2 with 27.9 mm is under the warning value of 28, and mark 4 with 25.9 mm is
  // under the critical 26. Elsewhere the thinnest mark still has 31 mm.
  record(DISC_ITEMS.thickness.name, 4, { arrayValues: thickness.map(mm), notes: place ? '' : 'Worn at mark 4' });
  record(DISC_ITEMS.wear.name, 40, { value: 9.41 });
  // 8.55 kg lies below the warning value of 8.6 but above the critical 8.2.
  record(DISC_ITEMS.wear.name, 4, { value: place ? 9.12 : 8.55 });
  // The finding is text here, so `value` is 0 in both cases.
  record(DISC_ITEMS.cracks.name, 4, { value: 0, valueString: place ? 'No cracks' : 'Hairlines, watch it' });

  // Each point is recorded twice, and its y moves a little between the dates: the first point has
  // 812.4 mm 40 days ago and 812.04 mm 4 days ago.
  for (const [index, { _id }] of context.store
    .where('TrackingMeasurement', 'specificationID', specificationID)
    .entries())
    for (const days of [40, 4])
      add('TrackingMeasurementRecord', {
        partID,
        trackingMeasurementID: _id,
        date: daysAgo(days),
        coordinates: { x: mm(2.1 - index), y: mm(812 + index * 3 + days / 100), z: mm(310 - index * 95) },
        rotation: { I: 0, J: 0.9998, K: 0.02 },
      });
}
