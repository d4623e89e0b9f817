import { notNullish } from '../../../domain/guards.ts';

type List<T> = readonly (T | null)[] | null;

export interface AeroElementSpec {
  _id: string;
  name?: string | null;
  positions?: List<number>;
  positionNames?: List<string>;
}

export interface AeroElement {
  specificationID?: string | null;
  position?: number | null;
  positionName?: string | null;
}

/** Which step of the element's list the setup has. */
export function stepOfElement(spec: AeroElementSpec, element: AeroElement | null | undefined, isNamed: boolean) {
  const at = isNamed
    ? (spec.positionNames ?? []).indexOf(element?.positionName ?? null)
    : (spec.positions ?? []).indexOf(element?.position ?? null);
  return element && at >= 0 ? at : undefined;
}

/** What the setup holds of a step; without one the element has no position. */
export const elementAtStep = ({ _id, positions, positionNames }: AeroElementSpec, step?: number): AeroElement => ({
  specificationID: _id,
  position: positions?.[step ?? -1] ?? null,
  positionName: positionNames?.[step ?? -1] ?? null,
});

/** The elements of the chosen package only, each as the setup has it: those of a former package fall out. */
export const elementsOfPackage = (specs: readonly AeroElementSpec[], elements: List<AeroElement> | undefined) =>
  specs.map((spec) => {
    const element = elements?.filter(notNullish).find(({ specificationID }) => specificationID === spec._id);
    const { position = null, positionName = null } = element ?? {};
    return { specificationID: spec._id, position, positionName };
  });
