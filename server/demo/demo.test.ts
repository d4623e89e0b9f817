/*
 * Fills one in-memory store with the demo data at a fixed moment and reads it back in four tests.
 * The first holds the fields of the stored records against the GraphQL schema. The others check
 * how records fit together: chassis links, the times and energy of runs and laps, and the mileage
 * of parts. The store is filled once, before the tests, and they share it.
 */
import { coerceInputValue, type GraphQLInputObjectType } from 'graphql';
import { beforeAll, expect, test } from 'vitest';
import { keyOf } from '../links.ts';
import { lifetimeMileage } from '../operations/tracking.ts';
import { collectionOf, kindOf, nounOf } from '../schema.ts';
import { openServer } from '../server.ts';
import type { Fields } from '../store.ts';
import { addDemoData } from './demo.ts';

const now = new Date('2026-06-06T12:00:00Z');
const { schema, store } = openServer('src/api', ':memory:');
beforeAll(() => addDemoData({ schema, store }, now));

/** The server writes these itself. */
const UNWRITABLE =
  /BestValues.sessionID|ChatThread.personID|Event.updatedAt|ReportNote.eventID|RunSheet.(changesAt|countsFrom|drivenLapCount|hasBegun|sessionOverAt|tSessionRemainingEndRun)|SimResult.simulated|File._id|TyreHandling._id|Field "(_id|(bevelSet|differential|dropGear|gear|gearBox)SpecIDs)" is not defined/;

test('every value is one that the contract knows', () => {
  // A set, so that a fault found in many records is reported once.
  const faults = new Set<string>();
  // Keeps the types whose collection bears their own name, so types that live in the collection of
  // another are not walked a second time.
  const families = Object.values(schema.getTypeMap()).filter((type) => collectionOf(schema, type) === type.name);
  for (const family of families) {
    for (const record of store.all(family.name)) {
      const kind = kindOf(schema, family, record);
      const input = schema.getType(`UpdateById${nounOf(family)}Input`) as GraphQLInputObjectType | undefined;
      for (const [name, value] of Object.entries(record)) {
        const written = input?.getFields()[name];
        const shown = kind?.getFields() ?? {};
        // A stored name may also be the key that `keyOf` derives from a field of the type.
        const isKey = Object.values(shown).some((field) => keyOf(shown, field.name, name.endsWith('s')) === name);
        if (!written && !(name in shown) && !isKey) faults.add(`${family.name}.${name} is unknown`);
        if (written)
          coerceInputValue(value, written.type, (path, _, { message }) => {
            // List positions are numbers in the path and are left out: `laps`, 3, `name` becomes
            // `laps.name`, so the same fault at several positions counts once.
            faults.add(
              `${family.name}.${name} ${path.filter((step) => typeof step === 'string').join('.')}: ${message}`,
            );
          });
      }
    }
  }
  expect([...faults].filter((fault) => !UNWRITABLE.test(fault))).toEqual([]);
});

test('whatever a car is built of names its chassis', () => {
  const elements = store.all('AnySpecification').filter(({ type }) => type !== 'CHASSIS');
  // A missing link or an unknown specification gives no type, which counts as a failure too.
  const chassisOf = ({ chassisSpecID }: Fields) => store.get('AnySpecification', chassisSpecID)?.type;
  expect(elements.filter((element) => chassisOf(element) !== 'CHASSIS').map(({ name }) => name)).toEqual([]);
});

test('an event is going on, and every car has ten runs whose numbers fit together', () => {
  // Comparing as text works only while the stored times have the form that `toISOString` gives.
  const isOn = store.all('Session').filter(({ tSessionStart: start, tSessionEnd: end }) => {
    return start <= now.toISOString() && now.toISOString() <= end;
  });
  expect(isOn.map(({ name }) => name)).toEqual(['Free Practice 2', 'Free Practice 2']);
  const runsOf = ({ _id }: { _id: string }) => store.where('RunSheet', 'contestantID', _id);
  const racing = store.all('Contestant').filter((car) => car.class !== 'TEST');
  expect(racing.map((car) => runsOf(car).length)).toEqual([10, 10, 10, 10]);
  for (const run of racing.flatMap(runsOf)) {
    const laps = store.where('Lap', 'runSheetID', run._id);
    expect(laps).toHaveLength(20);
    expect(run.endTimeLTS < now.toISOString()).toBe(true);
    // What the server works out from the runs before is what the laps begin with, and end with.
    if (run.mFuelAdded) {
      // Three digits allow a difference below 0.0005.
      expect(run.mFuelRunStart).toBeCloseTo(laps[0].mFuelLapStart, 3);
      expect(run.mFuelRunEnd).toBeCloseTo(laps[19].mFuelLapEnd, 3);
    }
    laps.forEach((lap, index) => {
      expect(lap.tSectorsTiming.reduce((sum: number, sector: number) => sum + sector, 0)).toBeCloseTo(lap.tLapMax, 6);
      // The first lap has none before it and is compared with itself.
      expect(lap.mFuelLapStart).toBe(index ? laps[index - 1].mFuelLapEnd : lap.mFuelLapStart);
      expect(lap.mFuelLapEnd ?? lap.rSOCLapEnd).toBeGreaterThan(0);
    });
  }
});

test('a new car has run, though nobody has timed it', () => {
  const [test] = store.all('Contestant').filter((car) => car.class === 'TEST');
  const runs = store.where('RunSheet', 'contestantID', test._id);
  // Dividing by 5000 and rounding down leaves room: 3 stands for 15000 to just under 20000, 8 for
  // 40000 to just under 45000.
  expect(runs.map(({ startTime, mileage }) => [startTime, Math.floor(mileage / 5000)])).toEqual([
    [undefined, 3],
    [undefined, 8],
  ]);
  // The expected array also fixes the count: exactly four uprights, each with the mileage of both
  // runs together.
  const uprights = store.all('Part').filter(({ reference }) => reference.startsWith('H25-001-UP'));
  expect(uprights.map((part) => lifetimeMileage(store, part))).toEqual(
    Array(4).fill(runs[0].mileage + runs[1].mileage),
  );
});
