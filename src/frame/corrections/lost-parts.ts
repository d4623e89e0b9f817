import { fetcher } from '../../api/fetcher.ts';
import { GetCarSetupForSetupSheetFlexDocument } from '../../api/generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { present } from '../../domain/guards.ts';
import { pathReader } from '../../domain/paths.ts';
import type { Item } from './move.ts';

const KINDS: Record<string, string> = { antiRollBar: 'AntiRollBarSpec', damper: 'DamperSpec' };

/** Whether a setup's car loses a part with these items: what was made to a specification leaves the car with it. */
export async function losesPart(setupID: string, items: readonly Item[]): Promise<boolean> {
  const { carSetup } = await fetcher(GetCarSetupForSetupSheetFlexDocument, { id: setupID })();
  const car = carSetup?.chassisAssembly;
  const built = car && 'nestedPartInstances' in car ? present(car.nestedPartInstances) : [];
  const parts = built.filter(({ partID }) => partID);
  return items.some(({ path, value }) => {
    const [, end, slot] = /^(\w+)\.(\w+)\.specification$/.exec(path ?? '') ?? [];
    if (!end) return false;
    if (end === 'specGroup')
      return parts.some((part) => part.specificationGroupID === slot && part.specificationID !== value);
    if (pathReader(`${end}.${slot}.specificationID`)(carSetup) === value) return false;
    const place = end.replace(/[A-Z]/, '_$&').toUpperCase();
    // The part may be made to an older version of the specification.
    const kind = KINDS[slot] ?? 'ElasticSpec';
    return parts.some((part) => part.readingLocation === place && part.specification?.__typename === kind);
  });
}
