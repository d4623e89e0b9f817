import { isVersionOf, type SpecificationVersion } from '../../../domain/specification-versions.ts';

type List<T> = readonly (T | null)[] | null;

export interface AeroElementSpec extends SpecificationVersion {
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

/** What the setup holds of an element. */
export const elementOf = (spec: AeroElementSpec, elements: List<AeroElement> | undefined) =>
  elements?.find((one) => isVersionOf(spec, one?.specificationID));

/** What a setup chooses from. An element whose coefficients belong to names has no other positions. */
export const stepsOf = ({ positions, positionNames }: AeroElementSpec, isNamed: boolean) =>
  isNamed || !positions?.length ? (positionNames ?? []) : positions;

/** Which step of the element's list the setup has. */
export function stepOfElement(spec: AeroElementSpec, element: AeroElement | null | undefined, isNamed: boolean) {
  const at =
    isNamed || !spec.positions?.length
      ? (spec.positionNames ?? []).indexOf(element?.positionName ?? null)
      : spec.positions.indexOf(element?.position ?? null);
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
    const { position = null, positionName = null } = elementOf(spec, elements) ?? {};
    return { specificationID: spec._id, position, positionName };
  });
