/*
 * Builds trees of labelled paths for the suspension of a car, according to what its specification
 * has. An axle and a wheel each have their own entry point; both gather entries from the same
 * helpers and pass the lot through inOrder, so the sequence in which the parts are gathered
 * doesn't decide how they are shown. The helpers take a place, which is compared with the
 * specification, and a path, which begins the values. For an axle these are the same word; for a
 * wheel they are "Front Left" and "frontLeft".
 */
import { camelCase } from 'es-toolkit';
import { notNullish } from '../../../domain/guards.ts';
import type { TreeEntry } from '../../../domain/reading-positions.ts';
import { isAllowedAt, type Placeable } from './allowed-places.ts';

/**
 * The list and each of its entries can be null, so whoever reads one has to guard against both.
 */
type List<T> = readonly (T | null)[] | null;
type Reading = { readingsRequired?: string | null } | null;

interface ExternalKinematics {
  axle?: string | null;
  aCamber?: Reading;
  aCaster?: Reading;
  aToe?: Reading;
  hRide?: Reading;
}

export interface SuspensionSpec {
  antiRollBarSpecs?: List<{ antiRollBarDisplayLocation?: string | null }>;
  bumpRubberSpecs?: List<Placeable>;
  damperSpecs?: List<Placeable>;
  springSpecs?: List<Placeable>;
  helperSpringSpecs?: List<Placeable>;
  reboundSpringSpecs?: List<Placeable>;
  torsionBarSpecs?: List<Placeable>;
  kinematicsExternalSpecs?: List<ExternalKinematics>;
  kinematicsInternalSpecs?: List<{ axle?: string | null }>;
  measurements?: { toeMeasurementMethod?: string | null } | null;
}

export interface StopOptions {
  /** The stops offer their specification itself. */
  showSpecAsPath?: boolean;
  /** The anti-roll bar by name and positions, the stops without details of their specification. */
  elasticProperties?: boolean;
}

const leaf = (label: string, value: string): TreeEntry => ({ label, value });
const leaves = (path: string, words: readonly string[]) => words.map((word) => leaf(word, `${path}.${word}`));

/** Branches first, those with more in them before others; within that by label, capitals before small letters. */
const inOrder = (entries: TreeEntry[]) =>
  entries
    .toSorted((a, b) => (a.label < b.label ? -1 : a.label > b.label ? 1 : 0))
    .toSorted((a, b) => (b.children?.length ?? 0) - (a.children?.length ?? 0));

/** What is set on the suspension, where its readings are taken once for the axle or at both of its wheels. */
function readingKeys(
  specs: ExternalKinematics[],
  path: string,
  readings: 'SINGLE' | 'LEFT_RIGHT',
  spec: SuspensionSpec,
) {
  // One matching specification is enough, and several don't repeat an entry. The same reading can
  // be SINGLE in one and LEFT_RIGHT in another; it then appears for the axle and for the wheels,
  // under different paths.
  const isRead = (name: 'aCamber' | 'aCaster' | 'aToe' | 'hRide') =>
    specs.some((one) => one[name]?.readingsRequired === readings);
  // Toe needs its reading and a fitting method. ANGLE gives the aToe pair, LENGTH the xToe pair,
  // and BOTH gives all four entries.
  const toeIn = (...methods: string[]) =>
    isRead('aToe') && methods.includes(spec.measurements?.toeMeasurementMethod ?? '');
  return leaves(path, [
    ...(isRead('aCamber') ? ['aCamber', 'aCamberMeasurement'] : []),
    ...(isRead('aCaster') ? ['aCaster', 'aCasterMeasurement'] : []),
    ...(toeIn('ANGLE', 'BOTH') ? ['aToe', 'aToeMeasurement'] : []),
    ...(toeIn('LENGTH', 'BOTH') ? ['xToe', 'xToeMeasurement'] : []),
    ...(isRead('hRide') ? ['hRide', 'hRideChassis', 'hRideMeasurement', 'hRideRegulation'] : []),
  ]);
}

/**
 * The word for the path beside the list that decides whether it is offered. Without "as const" the
 * second would be a plain string and could not index the specification.
 */
const springs = [
  ['spring', 'springSpecs'],
  ['helperSpring', 'helperSpringSpecs'],
  ['reboundSpring', 'reboundSpringSpecs'],
] as const;

const springKeys = (spec: SuspensionSpec, place: string, path: string): TreeEntry[] =>
  springs
    .filter(([, list]) => isAllowedAt(spec[list], place))
    .map(([word]) => ({
      label: word,
      value: word,
      children: leaves(`${path}.${word}`, ['specification', 'xSecondSpringTransition', 'xSpringPreload']),
    }));

/**
 * Each stop with the name of its gap. All three depend on the one list of bump rubbers, so a place
 * offers either all of them or none.
 */
const stops = [
  ['bumpStop', 'xBumpStopGap'],
  ['externalBumpStop', 'xExternalBumpStopGap'],
  ['droopStop', 'xDroopStopGap'],
];

const stopKeys = (
  spec: SuspensionSpec,
  place: string,
  path: string,
  { showSpecAsPath, elasticProperties }: StopOptions = {},
): TreeEntry[] =>
  !isAllowedAt(spec.bumpRubberSpecs, place)
    ? []
    : stops.map(([word, gap]) => {
        const stop = `${path}.${word}`;
        const specification = `${stop}.specification`;
        const details = [
          leaf('name', `${specification}.name`),
          ...(showSpecAsPath ? [leaf('specification', specification)] : []),
          ...leaves(specification, ['kSpring', 'xFree']),
        ];
        // This entry carries the path of the stop itself, such as frontLeft.bumpStop, as its
        // parent does. The path that ends in ".specification" is offered only as a leaf among the
        // details, when showSpecAsPath is set. With elasticProperties the spread adds nothing, so
        // the entry has no children and is a leaf.
        const choice = { label: 'specification', value: stop, ...(!elasticProperties && { children: details }) };
        return { label: word, value: stop, children: [choice, leaf(gap, `${stop}.${gap}`)] };
      });

const elementKeys = (spec: SuspensionSpec, place: string, path: string): TreeEntry[] => [
  ...(isAllowedAt(spec.torsionBarSpecs, place) ? [leaf('torsionBar', `${path}.torsionBar.specification`)] : []),
  ...(isAllowedAt(spec.damperSpecs, place) ? [leaf('damper', `${path}.damper.specification`)] : []),
  ...springKeys(spec, place, path),
];

/** What a setup holds for an axle as a whole. */
export function axleKeys(
  spec: SuspensionSpec,
  axle: 'front' | 'rear',
  { elasticProperties }: StopOptions,
): TreeEntry[] {
  // The specification writes axles in capitals: "front" has to be compared as "FRONT". Kinematics
  // without an axle don't match here, while cornerKeys counts them for its wheels.
  const isOfAxle = (one: { axle?: string | null } | null) => one?.axle === axle.toUpperCase();
  const external = (spec.kinematicsExternalSpecs ?? []).filter(notNullish).filter(isOfAxle);
  const hasBar = spec.antiRollBarSpecs?.some((one) => one?.antiRollBarDisplayLocation === axle.toUpperCase());
  const bar = `${axle}.antiRollBar`;
  const barByName = {
    label: 'antiRollBar',
    value: bar,
    children: [leaf('name', `${bar}.name`), leaf('P1', `${bar}.position1`), leaf('P2', `${bar}.position2`)],
  };
  return inOrder([
    ...(hasBar ? [elasticProperties ? barByName : leaf('antiRollBar', `${bar}.specification`)] : []),
    ...(external.length ? [leaf('External Kinematics', `${axle}.kinematicsExternalSpec`)] : []),
    ...(spec.kinematicsInternalSpecs?.some(isOfAxle)
      ? [leaf('Internal Kinematics', `${axle}.kinematicsInternalSpec`)]
      : []),
    ...readingKeys(external, axle, 'SINGLE', spec),
    ...elementKeys(spec, axle, axle),
    ...stopKeys(spec, axle, axle),
  ]);
}

/** What a setup holds for one wheel. `socket` is its name in the specification: "Front Left". */
export function cornerKeys(spec: SuspensionSpec, socket: string, options: StopOptions): TreeEntry[] {
  // "Front Left" becomes "frontLeft" for the values. The filter below keeps the socket's words
  // instead: in small letters "front left" contains "front", so kinematics of the FRONT axle
  // apply, and those of REAR don't.
  const corner = camelCase(socket);
  // Kinematics without an axle are those of all wheels.
  const external = (spec.kinematicsExternalSpecs ?? [])
    .filter(notNullish)
    .filter(({ axle }) => socket.toLowerCase().includes(axle?.toLowerCase() ?? ''));
  // Sorted, the springs come first with three children each, then the stops with two, then the
  // leaves. Among the leaves "Target Pressure" precedes "aCamber" because of its capital.
  return inOrder([
    leaf('Target Pressure', `${corner}.pTyreTarget`),
    ...readingKeys(external, corner, 'LEFT_RIGHT', spec),
    ...elementKeys(spec, socket, corner),
    ...stopKeys(spec, socket, corner, options),
  ]);
}
