import { corners } from '../corners.ts';
import type { Fields } from '../store.ts';
import { bar, type Demo, mm } from './add.ts';
import type { MasterData } from './master-data.ts';

type Corner = (typeof corners)[number];

type Status = 'New' | 'Used' | 'Damaged';

/** The sets of one car, in the order of their numbers. Who scans the last one finds no codes yet. */
const sets: { compound: string; status: Status; isCoded: boolean }[] = [
  { compound: 'Soft', status: 'Used', isCoded: true },
  { compound: 'Soft', status: 'New', isCoded: true },
  { compound: 'Medium', status: 'Used', isCoded: true },
  { compound: 'Medium', status: 'Used', isCoded: true },
  { compound: 'Medium', status: 'Used', isCoded: true },
  { compound: 'Wet', status: 'New', isCoded: false },
];

const DAY = 86_400_000;

/** A car's tyres: six sets and two spares that it takes everywhere, and an old set that is worn out. */
export function addTyres(demo: Demo, car: string, { userEnums }: MasterData) {
  const { add, now } = demo;
  const statuses = userEnums.USER_ENUM_TYRE_STATUS;
  const daysAgo = (days: number) => new Date(now.getTime() - days * DAY).toISOString();

  function addTyre(name: string, corner: Corner, status: Status, more: Fields) {
    const isFront = corner[0] === 'F';
    return add('Tyre', {
      name,
      axle: isFront ? 'FRONT' : 'REAR',
      type: 'Dry',
      manufacturer: 'Astera Tyres',
      manufacturingDate: daysAgo(90),
      initialCondition: 'NEW',
      constructionSpec: 'C2',
      mTyre: isFront ? 11.4 : 12.6,
      kTyre: 285_000,
      CTyre: { FL: 2.08, FR: 2.083, RL: 2.208, RR: 2.214 }[corner],
      pTyreMinRegulation: bar(1.5),
      sRunInitial: 0,
      userEnumTyreStatusIDs: [statuses[status]],
      ...more,
    });
  }

  function addSet(number: number, compound: string, tyreOf: (name: string, corner: Corner) => string) {
    const name = `${car}-${compound[0]}${number}`;
    const tyreIDs = corners.map((corner) => tyreOf(`${name} ${corner}`, corner));
    const ids = Object.fromEntries(corners.map((corner, place) => [`tyreID${corner}`, tyreIDs[place]]));
    return { id: add('TyreSet', { name, number, ...ids }), tyreIDs, compound };
  }

  const tyreSets = sets.map(({ compound, status, isCoded }, index) => {
    const number = index + 1;
    return addSet(number, compound, (name, corner) => {
      const code = `${car}${number}${corner}`;
      const codes = {
        barcodeRegulation: `REG${code}`,
        barcodeRim: `RIM${code}`,
        barcodeTPMS: `TP${code}`,
        batteryTPMS: `${96 - 7 * index} %`,
      };
      const tyreID = addTyre(name, corner, status, {
        compound,
        type: compound === 'Wet' ? 'Wet' : 'Dry',
        barcodeManufacturer: `AS${code}`,
        heatingSchedule: compound === 'Wet' ? undefined : heating,
        ...(isCoded && codes),
      });
      if (status === 'Used') {
        addHandling(demo, tyreID, daysAgo(40 - index), 3, { description: 'Mounted', tyreWeight: 11.4 });
        addHandling(demo, tyreID, daysAgo(1 + index), 2.9 - 0.1 * index, {
          description: 'Cleaned and measured',
          comments: 'Light graining at the inner shoulder.',
          tyreWeight: 11.2 - 0.1 * index,
        });
      }
      return tyreID;
    });
  });

  const spares = [
    addTyre(`${car}-X1 FL`, 'FL', 'New', { compound: 'Medium', barcodeManufacturer: `AS${car}X1FL` }),
    addTyre(`${car}-X2 RR`, 'RR', 'Damaged', {
      compound: 'Soft',
      compoundComment: 'Cut in the shoulder after contact in turn 4, kept for the inspection by the maker',
      barcodeManufacturer: `AS${car}X2RR`,
      BTyreScrapped: true,
      sRunInitial: 84_000,
    }),
  ];
  const wornOut = addSet(7, 'Medium', (name, corner) =>
    addTyre(name, corner, 'Used', {
      compound: 'Medium',
      manufacturingDate: daysAgo(420),
      initialCondition: 'SCRUBBED',
      BTyreScrapped: true,
      sRunInitial: 412_000,
    }),
  );
  return { tyreSets, spares, wornOut };
}

/** As the heating oven shows it: degrees Celsius and minutes. */
const heating = [
  { temperature: 60, duration: 90 },
  { temperature: 85, duration: 45 },
];

/** What the tyre fitter noted: the tread in mm at the outer shoulder, and the weight in kg. */
function addHandling({ add, context }: Demo, mongoTyreId: string, handledAt: string, tread: number, texts: Fields) {
  const place = context.store.all('TyreHandling').length.toString(16).padStart(12, '0');
  const id = `00000000-0000-4000-8000-${place}`;
  const wearMeasurements = [0, 0.02, 0.04, 0.07, 0.12].map((worn) => mm(tread - worn * (3.1 - tread) * 5));
  add('TyreHandling', { _id: id, id, mongoTyreId, handledAt, wearMeasurements, ...texts });
}

/** Tread over the tyre's width after this distance (m): 3 mm at first, most worn inside. */
export const treadAfter = (distance: number) => [0.55, 0.5, 0.45].map((wear) => mm(3 - (distance / 100_000) * wear));

/** The same at the five points where wear is measured, from the outer shoulder to the inner one. */
export const wearMarkersAfter = (distance: number) =>
  Object.fromEntries(
    Object.entries({ O1: 0.45, OM2: 0.48, M3: 0.5, MI4: 0.53, I5: 0.55 }).map(([marker, wear]) => [
      marker,
      mm(3 - (distance / 100_000) * wear),
    ]),
  );
