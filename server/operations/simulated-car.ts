import type { Fields, Value } from '../store.ts';
import { newId } from '../write.ts';

/** What the invented curves depend on, in SI units: both wheels of an axle together */
interface Car {
  hRideF: number;
  hRideR: number;
  kSpringF: number;
  kSpringR: number;
  kBarF: number;
  kBarR: number;
  wing: number;
}

/** Looks up a specification that a setup names. */
type SpecOf = (id: string | undefined) => Fields | undefined;

/** A value of a setup as it is stored, or as one level. */
const at = (setup: Fields, path: string): Value =>
  setup[path] ?? path.split('.').reduce<Value>((value, step) => value?.[step], setup);

/** What a setup doesn't say is as on any car. */
export function carOf(setup: Fields = {}, specOf: SpecOf = () => undefined): Car {
  const ofWheels = (axle: string, read: (wheel: string) => Value, usual: number) => {
    const known = [`${axle}Left`, `${axle}Right`, axle].map(read).filter((value) => typeof value === 'number');
    const both = known.slice(0, 2);
    return both.length ? both.reduce((sum, value) => sum + value, 0) / both.length : usual;
  };
  const height = (axle: string, usual: number) => ofWheels(axle, (wheel) => at(setup, `${wheel}.hRide`), usual);
  const spring = (axle: string) =>
    ofWheels(
      axle,
      (wheel) => {
        const { kSpring } = specOf(at(setup, `${wheel}.spring.specificationID`)) ?? {};
        return kSpring ?? at(setup, `${wheel}.spring.specification.kSpring`);
      },
      200_000,
    );
  const bar = (axle: string): number => {
    const { specificationID, position1 } = at(setup, `${axle}.antiRollBar`) ?? {};
    const steps: Fields[] = specOf(specificationID)?.antiRollBarConfigs ?? [];
    return steps.find((step) => step.position1 === position1)?.kARB ?? 300_000;
  };
  return {
    hRideF: height('front', 0.055),
    hRideR: height('rear', 0.065),
    kSpringF: spring('front'),
    kSpringR: spring('rear'),
    kBarF: bar('front'),
    kBarR: bar('rear'),
    wing: at(setup, 'aeroPackage.aeroElements.0.position') ?? 5,
  };
}

const GRAVITY = 9.81;
const MASS = 1_365;
const TRACK = 1.65;
const SPEEDS = Array.from({ length: 40 }, (_, index) => 10 + 2 * index);

/** The air where nobody has measured it, at sea level */
export const MILD_DAY = { TAmbient: 293.15, pAmbient: 101_300 };
type Air = typeof MILD_DAY;

const densityOf = ({ pAmbient, TAmbient }: Air) => pAmbient / (287 * TAmbient);

/** Downforce grows with the square of the speed, and the springs give way in line. Close to the ground the nose gains. */
function atSpeed({ hRideF, hRideR, kSpringF, kSpringR, wing }: Car, speed: number, density: number) {
  const pressure = (density * speed ** 2) / 2;
  const CzR = 1.43 + 0.09 * wing;
  const front = hRideF - (1.25 * pressure) / (2 * kSpringF);
  const CzF = 1.25 + 5 * (0.045 - front);
  return {
    hRideF: front,
    hRideR: hRideR - (CzR * pressure) / (2 * kSpringR),
    FAeroF: CzF * pressure,
    FAeroR: CzR * pressure,
    rAeroF: CzF / (CzF + CzR),
    FDrag: (0.87 + 0.036 * wing) * pressure,
  };
}

const units: Record<string, string> = {
  vCar: 'm/s',
  hRideF: 'm',
  hRideR: 'm',
  FAeroF: 'N',
  FAeroR: 'N',
  rAeroF: '',
  FDrag: 'N',
  gLat: 'm/s²',
  aRoll: 'rad',
  rRollF: '',
};

/** Channels over the speed */
const overSpeed = (valuesAt: (speed: number) => Record<string, number>): Fields[] => {
  const points = SPEEDS.map((vCar) => ({ vCar, ...valuesAt(vCar) }) as Record<string, number>);
  return Object.keys(points[0]).map((channelName) => ({
    _id: newId(),
    channelName,
    unit: units[channelName],
    channelValue: points.map((point) => Number(point[channelName].toPrecision(6))),
  }));
};

export const straightLine = (car: Car, air: Air) => overSpeed((speed) => atSpeed(car, speed, densityOf(air)));

/** At the limit in a corner of each speed, the side that the car leans on */
export const lateral = (car: Car, air: Air) => {
  const roll = (spring: number, bar: number) => (spring * TRACK ** 2) / 2 + bar;
  const [front, rear] = [roll(car.kSpringF, car.kBarF), roll(car.kSpringR, car.kBarR)];
  return overSpeed((speed) => {
    const { hRideF, hRideR, FAeroF, FAeroR } = atSpeed(car, speed, densityOf(air));
    const gLat = 1.45 * (GRAVITY + (FAeroF + FAeroR) / MASS);
    const aRoll = (MASS * gLat * 0.45) / (front + rear);
    const lean = (aRoll * TRACK) / 2;
    return { gLat, aRoll, rRollF: front / (front + rear), hRideF: hRideF - lean, hRideR: hRideR - lean };
  });
};

interface Lap {
  /** Metres */
  length: number;
  /** Seconds */
  tLap: number;
  /** Of several laps each is a little different. */
  wave?: number;
}

const POINTS = 200;

/** A lap with three fast parts of different length: speed, engine speed and throttle over the distance */
export function lapChannels({ length, tLap, wave = 0 }: Lap): Fields[] {
  const rounded = (value: number, decimals: number) => Number(value.toFixed(decimals));
  const time = Array.from({ length: POINTS }, (_, index) => rounded((tLap * index) / POINTS, 2));
  const speed = time.map((_, index) =>
    rounded(47 + 19 * Math.sin(index / 11) + 6 * Math.sin(index / 4.3) + 0.4 * wave * Math.cos(index / 17), 2),
  );
  const channels = {
    vCar: ['m/s', speed],
    nEngine: ['rpm', speed.map((value) => Math.round(5200 + (value % 14) * 160))],
    rThrottle: ['%', speed.map((value, index) => (value > (speed[index - 1] ?? 0) ? 100 : 0))],
    sLap: ['m', time.map((_, index) => rounded((length * index) / POINTS, 1))],
  } as const;
  return Object.entries(channels).map(([channelName, [unit, channelValue]]) => ({
    _id: newId(),
    channelName,
    unit,
    channelValue,
    channelTime: time,
    isTimeChannel: false,
  }));
}

/** Seconds: a low nose and a wing that fits the track make a fast car. */
export const lapTimeOf = ({ hRideF, wing }: Car) => 96 + 0.12 * (wing - 5) ** 2 + 60 * (hRideF - 0.05);
