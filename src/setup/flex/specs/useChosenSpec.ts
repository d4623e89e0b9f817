import { versionIn } from '../../../domain/specification-versions.ts';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { type OfferedSpec, placeOf } from './offered-specs.ts';
import { specificationKinds } from './specification-kinds.ts';
import { useSpecsOfChassis } from './useSpecsOfChassis.tsx';

type Place = 'frontLeft' | 'frontRight' | 'rearLeft' | 'rearRight' | 'front' | 'rear';

/** The specification whose adjusters or positions stand beside its selector. */
export function useChosenSpec(slot: 'antiRollBar' | 'damper', fieldKey: string): OfferedSpec | null | undefined {
  const place = placeOf(fieldKey) as Place;
  const chosenID = useSetupFlexContext(({ carSetup }) => slotOf(carSetup?.[place], slot)?.specificationID);
  const shown = useSetupFlexContext(({ carSetup }) => slotOf(carSetup?.[place], slot)?.specification);
  const specs = useSpecsOfChassis(specificationKinds[slot], fieldKey, chosenID);
  // Until the server has a choice, which takes long without a connection, the setup still shows the former one.
  return shown?._id === chosenID ? shown : versionIn(specs?.all, chosenID);
}

interface Chosen {
  specificationID?: string | null;
  specification?: OfferedSpec | null;
}

/** An anti-roll bar belongs to an axle, and not to a corner. */
const slotOf = (place: object | null | undefined, slot: string) =>
  (place as Readonly<Record<string, Chosen | null>> | null | undefined)?.[slot];
