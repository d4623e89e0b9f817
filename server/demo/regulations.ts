import { type Demo, round } from './add.ts';
import type { DemoEvent } from './championship.ts';

/** For the first ten of a race. */
export const racePoints = [25, 18, 15, 12, 10, 8, 6, 4, 2, 1];

/** Points for a race, and for pole position. */
export function addPointsSystems({ add }: Demo) {
  const race = {
    positionalDriverPoints: racePoints,
    positionalTeamPoints: racePoints,
    positionalCompletionMinRatio: 0.75,
  };
  return {
    pointsSystemRaceDefaultIDs: [add('PointsSystem', { name: 'Race', sessionType: 'Race', ...race })],
    pointsSystemQualiDefaultIDs: [
      add('PointsSystem', { name: 'Pole position', sessionType: 'Qualifying', positionalDriverPoints: [2] }),
    ],
  };
}

/** A limit in the sessions of an event, one after the other; the last one goes on. */
const at = (values: readonly number[], index: number) => values[Math.min(index, values.length - 1)];

/** From 4000 rpm on; the organiser takes boost at all speeds alike. */
const boost = (highest: number) =>
  Object.fromEntries(
    [0.82, 0.91, 0.97, 1, 0.98, 0.93].map((share, step) => [4000 + 700 * step, round(highest * share, 1)]),
  );

const cars = [
  {
    make: 'Halden',
    carSpec: 'H24 GT',
    highlightColour: '#0ea5e9',
    mass: [1310, 1320, 1315],
    power: [392, 388],
    ride: 54,
    wing: 6,
    turbo: [21.5, 21.5, 21],
  },
  {
    make: 'Norvane',
    carSpec: 'N3 GT',
    highlightColour: '#ef4444',
    mass: [1295, 1295, 1305],
    power: [385, 385, 390],
    ride: 52,
    wing: 5,
  },
  {
    make: 'Castell',
    carSpec: 'CR-S',
    highlightColour: '#eab308',
    mass: [1325, 1310],
    power: [401, 401, 396],
    ride: 56,
    wing: 7,
    turbo: [24.2, 23.6, 24],
  },
  {
    make: 'Ostra',
    carSpec: 'Ostra Tipo 6',
    highlightColour: '#15803d',
    mass: [1280, 1280, 1290, 1285],
    power: [379, 383],
    ride: 51,
    wing: 5.5,
  },
  {
    make: 'Brennan',
    carSpec: 'B-GT Evo',
    highlightColour: '#7c3aed',
    mass: [1335, 1330],
    power: [405, 405, 402],
    ride: 57,
    wing: 8,
    turbo: [22.8],
    joins: 2,
  },
];

/** What the organiser allows each make in the sessions of an event, in the units of its bulletins. */
export function addBop({ add }: Demo, event: DemoEvent) {
  event.sessions.forEach(({ id: sessionID }, index) => {
    add('Bop', {
      name: `Bulletin ${index + 1}`,
      sessionID,
      sessionBop: { fuelType: 'E20', tyreModel: 'Astera C2', mRefuelRateMax: 2.1, xStintlengthMax: 3900 },
      carBop: cars
        .filter(({ joins = 0 }) => index >= joins)
        .map(({ joins, mass, power, ride, turbo, wing, ...car }) => ({
          ...car,
          homologation: 'GT',
          modelYear: '2026',
          mCarWeightEmptyMin: at(mass, index),
          // With the driver and the seat
          mCarWeightTotalMin: at(mass, index) + 85,
          mCarBallastMin: at(mass, index) - 1270,
          PEngineMax: at(power, index),
          nEngineMax: 7500,
          rLambdaMin: 0.9,
          ...(turbo ? { pEngineBoost: boost(at(turbo, index)) } : { xAirRestrictorMax: at([36.5, 37], index) }),
          hRideFmin: ride,
          hRideRmin: ride + 6,
          aWingRmin: wing,
          mFuelMassCapacityMax: at([88, 88, 86], index),
        })),
    });
  });
}
