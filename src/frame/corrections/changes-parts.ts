/*
 * Decides whether applying items to a setup would change which parts its car has. It loads the
 * built-in parts and the chassis specification, then asks two questions: does a changed
 * specification drive out a part made to the old one, and do the items name other parts than the
 * car has? The second is asked only if the first says no and the items name parts at all.
 */
import { uniq, xor } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { GetCarSetupForSetupSheetFlexDocument } from '../../api/generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { GetCarSetupSpecForSetupSheetFlexDocument } from '../../api/generated/operations/GetCarSetupSpecForSetupSheetFlex.ts';
import type { GetCarSetupForSetupSheetFlexQuery } from '../../api/generated/types.ts';
import { idInChassisSpec } from '../../domain/chassis-spec-search.ts';
import { present } from '../../domain/guards.ts';
import { pathReader } from '../../domain/paths.ts';
import { findPart, type PartPlace } from '../../domain/setup-parts.ts';
import { type Item, namesParts } from './move.ts';

/**
 * Maps a slot of the setup to the type name of its specification; slots not listed count as
 * `ElasticSpec`.
 */
const KINDS: Record<string, string> = { antiRollBar: 'AntiRollBarSpec', damper: 'DamperSpec' };

type Setup = GetCarSetupForSetupSheetFlexQuery['carSetup'];
type ChassisSpec = Parameters<typeof findPart>[2];

function builtInto(setup: Setup) {
  const car = setup?.chassisAssembly;
  return car && 'nestedPartInstances' in car ? present(car.nestedPartInstances) : [];
}

/** Whether a setup's car has other parts with these items. */
export async function changesParts(setupID: string, items: readonly Item[]): Promise<boolean> {
  const [{ carSetup }, { carSetup: specified }] = await Promise.all([
    fetcher(GetCarSetupForSetupSheetFlexDocument, { id: setupID })(),
    fetcher(GetCarSetupSpecForSetupSheetFlexDocument, { id: setupID })(),
  ]);
  const chassisSpec = specified?.chassisSpec;
  return losesPart(carSetup, items, chassisSpec) || (namesParts(items) && getsOtherParts(carSetup, items, chassisSpec));
}

/** Where a key such as part.custom.<specification>.REAR.select, part.damperSpecs.FRONT_LEFT or part.aero.<element> leads. */
function placeOf(path: string, setup: Setup): PartPlace | undefined {
  // `part.custom.S1.REAR.select` gives the kind `custom` and the steps `S1`, `REAR` and `select`,
  // so the place is specification `S1` at `REAR`.
  const [what, kind, ...steps] = path.split('.');
  if (what !== 'part' || !steps.length) return undefined;
  if (kind === 'custom' || kind === 'aero')
    return { specificationID: steps[0], readingLocation: kind === 'custom' ? steps[1] : undefined };
  // `FRONT_LEFT` becomes `frontLeft`; with the kind `damperSpecs` the path read below is
  // `frontLeft.damper.specificationID`.
  const end = steps[0].toLowerCase().replace(/_(.)/, (_, letter) => letter.toUpperCase());
  const specificationID = pathReader(`${end}.${kind.replace(/Specs$/, '')}.specificationID`)(setup);
  return { specificationID: `${specificationID}`, readingLocation: steps[0] };
}

/** A package may name the parts that the car has already. */
function getsOtherParts(setup: Setup, items: readonly Item[], chassisSpec: ChassisSpec): boolean {
  const built = builtInto(setup);
  // Starts from the parts as built, so that places which the items don't mention keep theirs.
  const after = new Map<unknown, unknown>(built.map((instance) => [instance, instance.partID]));
  for (const { path, value } of items) {
    const place = placeOf(path ?? '', setup);
    // Where no built part is found, the path itself is the key, and the named part counts as an
    // additional one.
    if (place) after.set(findPart(built, place, chassisSpec) ?? path, value);
  }
  // Compares the sets, not the places: with A and B built, naming C for A leaves A and C over and
  // gives true, while swapping A and B gives false.
  return xor(uniq(present(built.map(({ partID }) => partID))), uniq(present([...after.values()]))).length > 0;
}

/** What was made to a specification leaves the car with it. */
function losesPart(setup: Setup, items: readonly Item[], chassisSpec: ChassisSpec): boolean {
  // A package may name the specification in the version of its day.
  const idOf = (id: unknown) => idInChassisSpec(id as string | null, chassisSpec);
  const parts = builtInto(setup).filter(({ partID }) => partID);
  return items.some(({ path, value }) => {
    // `frontLeft.damper.specification` yields `frontLeft` and `damper`. Other paths match nothing
    // and can't cost a part here.
    const [, end, slot] = /^(\w+)\.(\w+)\.specification$/.exec(path ?? '') ?? [];
    if (!end) return false;
    // Here the middle step is the ID of a specification group, and a part of that group is lost if
    // its specification differs from the new one.
    if (end === 'specGroup')
      return parts.some((part) => part.specificationGroupID === slot && idOf(part.specificationID) !== idOf(value));
    // The same specification again drives out no part.
    if (idOf(pathReader(`${end}.${slot}.specificationID`)(setup)) === idOf(value)) return false;
    // Turns `frontLeft` into `FRONT_LEFT`, the form in which parts give their location.
    const place = end.replace(/[A-Z]/, '_$&').toUpperCase();
    // The part may be made to an older version of the specification.
    const kind = KINDS[slot] ?? 'ElasticSpec';
    return parts.some((part) => part.readingLocation === place && part.specification?.__typename === kind);
  });
}
