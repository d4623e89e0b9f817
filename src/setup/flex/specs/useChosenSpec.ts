/*
 * Resolves the damper or anti-roll bar that the setup has at a place to its full specification. Id
 * and embedded specification are read from the setup separately, then weighed against the list of
 * the chassis.
 */
import { valueAt } from '../../../api/edits/record-path.ts';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { type Choice, chosenSpec, type OfferedSpec, placeOf } from './offered-specs.ts';
import { specificationKinds } from './specification-kinds.ts';
import { useSpecsOfChassis } from './useSpecsOfChassis.tsx';

/** The specification whose adjusters or positions stand beside its selector. */
export function useChosenSpec(slot: 'antiRollBar' | 'damper', fieldKey: string): OfferedSpec | null | undefined {
  const place = placeOf(fieldKey);
  const specificationID: Choice['specificationID'] = useSetupFlexContext(({ carSetup }) =>
    valueAt(carSetup, [place, slot, 'specificationID']),
  );
  const specification: Choice['specification'] = useSetupFlexContext(({ carSetup }) =>
    valueAt(carSetup, [place, slot, 'specification']),
  );
  const specs = useSpecsOfChassis(specificationKinds[slot], fieldKey, specificationID);
  // The embedded specification wins while its id equals the chosen one; otherwise the list is
  // searched by id.
  return chosenSpec({ specificationID, specification }, specs?.all);
}
