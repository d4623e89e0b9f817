import { useVersionsOfChassis } from '../../specifications/version/useVersionsOfChassis.ts';
import type { Assembly } from './assembly.ts';

/**
 * An assembly keeps the version of the chassis specification that it was made for, and its setup may have a later one by
 * now. What can be built in is what that version has. A setup may also have the build of another kind of car.
 */
export function useAssemblyOfToday(assembly: Assembly): Assembly {
  const versions = useVersionsOfChassis(assembly.chassisSpecID ?? '');
  const chassisSpecID = assembly.carSetup?.chassisSpecID;
  return chassisSpecID && versions.includes(chassisSpecID) ? { ...assembly, chassisSpecID } : assembly;
}
