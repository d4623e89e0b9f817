/*
 * Lets the user set the position of one element of the chosen aero package. The packages are
 * queried by the chassis specification of the setup, and the element is found in them by the name
 * in the field key. The select works with step numbers, and a converter translates between these
 * and the stored position and its name. What is saved is a single element, or the whole list while
 * that still has elements of another package.
 */
import { useMemo } from 'react';
import { pathOf } from '../../../api/edits/record-path.ts';
import { useGetChassisAeroSpecByIdQuery } from '../../../api/generated/operations/GetChassisAeroSpecById.ts';
import { notNullish } from '../../../domain/guards.ts';
import { specsNamed, versionIn } from '../../../domain/specification-versions.ts';
import type { ServerValue } from '../../../domain/values.ts';
import { useLatestSetup, useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { FieldHint } from '../FieldHint.tsx';
import { FlexSetupSheetField } from '../FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { fieldPropsOf } from '../plain-fields.tsx';
import {
  type AeroElement,
  elementAtStep,
  elementOf,
  elementsOfPackage,
  stepOfElement,
  stepsOf,
} from './aero-positions.ts';
import { useCorrectedSpecs } from './useCorrectedSpecs.ts';

function useAeroPackages(chosenID: string | null | undefined) {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpecID) ?? '';
  const { data, refetch } = useGetChassisAeroSpecByIdQuery({ id }, { enabled: !!id });
  // filter makes a new array each time; the memo keeps the same one for as long as the data stays
  // the same.
  const packages = useMemo(() => {
    const spec = data?.specification;
    return spec && 'aeroPackageSpecs' in spec ? spec.aeroPackageSpecs?.filter(notNullish) : undefined;
  }, [data]);
  useCorrectedSpecs(packages, chosenID, refetch);
  return packages;
}

/** What the setup has, and the element doesn't offer any more. */
const FORMER = 'former';

/** The position of an element of the chosen package: "aero.Rear wing.positions", or "positionNames" to read names. */
export function AeroElementPositionSelect(props: LayoutFieldProps) {
  const { fieldKey } = props;
  // The name is all between the prefix and the last dot, so it may contain dots itself. "aero.Rear
  // wing.positions" gives "Rear wing" and "positions".
  const [name, list] = [fieldKey.slice('aero.'.length, fieldKey.lastIndexOf('.')), fieldKey.split('.').at(-1)];
  const isNamed = list === 'positionNames';
  const packageID = useSetupFlexContext(({ carSetup }) => carSetup?.aeroPackage?.specificationID);
  const packages = useAeroPackages(packageID);
  const elements = useSetupFlexContext(({ carSetup }) => carSetup?.aeroPackage?.aeroElements);
  const latest = useLatestSetup();
  const specs = versionIn(packages, packageID)?.aeroElementSpecs?.filter(notNullish) ?? [];
  const [spec] = specsNamed(specs, name);
  // Without packages, as while they load, an empty box stands in, because the hint below would
  // wrongly ask for a choice.
  if (!packages) return <div className="h-6" />;
  if (!spec) return <FieldHint text="Please select an aero package before you can set the wing level." />;

  const element = elementOf(spec, elements);
  // The stored element is addressed by its own ID; that of the specification stands in where the
  // setup has no such element yet.
  const place = `aeroPackage.aeroElements[specificationID=${element?.specificationID ?? spec._id}]`;
  // An element that has no positions can only be told by its name.
  const field = isNamed || !spec.positions?.length ? 'positionName' : 'position';
  const isOfFormerPackage = elements?.some((one) => !versionIn(specs, one?.specificationID));
  // A stored value without a matching step shows as FORMER, not as blank. The loose comparison
  // leaves out null and undefined only, so a stored position of 0 counts as set.
  const choiceOf = (element: AeroElement | null | undefined) =>
    stepOfElement(spec, element, isNamed) ?? (element?.[field] == null ? '' : FORMER);
  // Only a list that still has elements of another package is sent anew: else each element is changed by itself.
  const converter = {
    fromServer(stored: ServerValue) {
      // The path below decides whether the whole list or one element arrives; a single one is
      // wrapped, so that elementOf gets a list either way.
      const all = (isOfFormerPackage ? stored : [stored]) as unknown as (AeroElement | null)[] | null;
      return choiceOf(elementOf(spec, all));
    },
    toServer(step: ServerValue) {
      // FORMER has no step, and Number would make NaN of it.
      if (step === FORMER) return undefined;
      // The empty option has to be caught before Number, which turns an empty string into 0 and
      // would choose the first step.
      const chosen = elementAtStep(spec, step === null || step === '' ? undefined : Number(step));
      // Read at the moment of the choice, so the list is built from the latest elements and not
      // from those of the last render.
      const now = latest().carSetup?.aeroPackage?.aeroElements;
      // In the list, only the element of this specification is replaced. For a single element,
      // position and name go together, so that neither is left over from an earlier choice.
      const value = isOfFormerPackage
        ? elementsOfPackage(specs, now).map((one) => (one.specificationID === spec._id ? chosen : one))
        : { position: chosen.position, positionName: chosen.positionName };
      return value as unknown as ServerValue;
    },
  };
  // The name points at one value, but the path at the element or the list, which is the shape that
  // the converter takes and returns. The two must change together.
  return (
    <FlexSetupSheetField
      {...fieldPropsOf(props)}
      name={`${place}.${field}`}
      path={pathOf(isOfFormerPackage ? 'aeroPackage.aeroElements' : place)}
      type="select"
      savesChoice
      textAlign="left"
      converter={converter}
    >
      <option value="" />
      {choiceOf(element) === FORMER && <option value={FORMER}>{element?.[field]}</option>}
      {stepsOf(spec, isNamed).map((position, step) => (
        <option key={step} value={step} children={position} />
      ))}
    </FlexSetupSheetField>
  );
}
