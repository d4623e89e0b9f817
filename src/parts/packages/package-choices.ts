/*
 * Finds what may be chosen for a key of a package, from the lists in the chassis specification.
 * choicesAt tries the patterns of special keys first and then treats the key as one that takes a
 * specification, while specificationsOfPartKey answers for the keys of parts. What is offered
 * comes as label and text value, whatever the type of the source.
 */
import { uniq } from 'es-toolkit';
import { present } from '../../domain/guards.ts';
import { pathReader } from '../../domain/paths.ts';
import { specsNamed } from '../../domain/specification-versions.ts';
import type { OfferedSpec } from '../../setup/flex/specs/offered-specs.ts';
import { specificationKindOf } from '../../setup/flex/specs/specificationKindOf.ts';
import type { PackageChassisSpec } from './package-keys.ts';

export interface Choice {
  label: string;
  value: string;
}

export interface Choices {
  choices: Choice[];
  /** No more offered, but a package may still hold them. */
  former?: Choice[];
}

/**
 * Duplicates go before the conversion to text: 3, 4, 3 give "3" and "4", whereas the number 3 and
 * the text "3" would both stay.
 */
export const choicesOf = (texts: readonly (string | number | null | undefined)[]): Choices => ({
  choices: uniq(present(texts)).map((text) => ({ label: String(text), value: String(text) })),
});

const specChoices = (offered: readonly OfferedSpec[], all: readonly OfferedSpec[] = []): Choices => {
  const toChoice = ({ _id, name }: OfferedSpec): Choice => ({ label: name ?? '', value: _id });
  // Compares by identity, so both lists must hold the same objects. Without a second list nothing
  // is former.
  return { choices: offered.map(toChoice), former: all.filter((spec) => !offered.includes(spec)).map(toChoice) };
};

const elementsOf = ({ aeroPackageSpecs }: PackageChassisSpec) =>
  present(aeroPackageSpecs).flatMap((one) => present(one.aeroElementSpecs));

/** The specifications of this chassis that fit where the key chooses one. */
function fittingSpecs(key: string, chassisSpec: PackageChassisSpec) {
  const kind = specificationKindOf(key);
  const all = kind ? present(pathReader(kind.list)(chassisSpec) as (OfferedSpec | null)[] | null) : [];
  return { all, fitting: kind?.fits ? all.filter((spec) => kind.fits?.(spec, key)) : all };
}

type Bar = { antiRollBarConfigs?: readonly (Partial<Record<string, string | null>> | null)[] | null };

/** What a setup chooses by its key: a specification, or a position or build of one. */
export function choicesAt(path: string, chassisSpec: PackageChassisSpec): Choices {
  const [, groupID] = /^specGroup\.(\w+)\.specification$/.exec(path) ?? [];
  if (groupID)
    return specChoices(present(chassisSpec.customSpecs).filter((spec) => spec.specificationGroupID === groupID));

  // An aero element is named in its key and not given by id. The name may contain spaces, as in
  // "aero.Rear wing.positions".
  const [, element, list] = /^aero\.(.+)\.(positions|positionNames)$/.exec(path) ?? [];
  if (element) {
    return choicesOf(
      specsNamed(elementsOf(chassisSpec), element).flatMap(
        (one): (string | number | null)[] => (list === 'positions' ? one.positions : one.positionNames) ?? [],
      ),
    );
  }
  const [, bar, position] = /^(\w+\.antiRollBar)\.(position[12])$/.exec(path) ?? [];
  if (bar) {
    // The key of the bar itself tells which bars fit: front.antiRollBar.position1 looks up
    // front.antiRollBar.specification and collects position1 from the configurations of all that
    // fit.
    const bars = fittingSpecs(`${bar}.specification`, chassisSpec).fitting as Bar[];
    return choicesOf(bars.flatMap((one) => present(one.antiRollBarConfigs).map((config) => config[position])));
  }
  if (path.endsWith('.differentialConfig')) {
    const { fitting } = fittingSpecs(path.replace(/Config$/, 'Spec'), chassisSpec);
    return choicesOf(fitting.flatMap((one) => present(one.differentialConfigs).map(({ name }) => name)));
  }
  // Of the springs soft, old (decommissioned) and rear, the front left offers soft; old and rear
  // become former, since that list takes whatever isn't offered.
  const { all, fitting } = fittingSpecs(path, chassisSpec);
  return specChoices(
    fitting.filter((spec) => !spec.decommissioned),
    all,
  );
}

/**
 * From the kind in a part key to the list in the chassis specification; three kinds of stops share
 * bumpRubberSpecs.
 */
const partLists = {
  antiRollBarSpecs: 'antiRollBarSpecs',
  bumpStopSpecs: 'bumpRubberSpecs',
  damperSpecs: 'damperSpecs',
  droopStopSpecs: 'bumpRubberSpecs',
  externalBumpStopSpecs: 'bumpRubberSpecs',
  helperSpringSpecs: 'helperSpringSpecs',
  reboundSpringSpecs: 'reboundSpringSpecs',
  springSpecs: 'springSpecs',
} as const;

/**
 * The first versions of the specifications that a part at this key may be made to: the one that the key names
 * (part.custom.<specification>.FRONT), or where it names only a place (part.springSpecs.FRONT_LEFT), all of that kind.
 */
export function specificationsOfPartKey(path: string, chassisSpec: PackageChassisSpec): string[] {
  const [, kind, id] = path.split('.');
  if (Object.hasOwn(partLists, kind)) {
    const specs: readonly (OfferedSpec | null)[] | null = chassisSpec[partLists[kind as keyof typeof partLists]];
    // Versions with a common root count once, and one without a root stands for itself.
    return uniq(present(specs).map(({ _id, rootSpecificationID }) => rootSpecificationID ?? _id));
  }
  const element = elementsOf(chassisSpec).find(({ _id }) => _id === id);
  // Only aero elements are looked up: part.aero.wing2 gives "wing", while the id in
  // part.custom.disc.FRONT is returned as it is.
  return id ? [element?.rootSpecificationID ?? id] : [];
}
