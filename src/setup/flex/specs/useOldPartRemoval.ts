import { useRemovePartInstanceMutation } from '../../../api/generated/operations/RemovePartInstance.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { pathReader } from '../../../domain/paths.ts';
import { findPartInstance } from '../../runtime/part-instances.ts';
import { cornerToReadingLocation } from '../../runtime/reading-locations.ts';
import { useLatestSetup } from '../../runtime/SetupContext.tsx';
import { placeOf } from './offered-specs.ts';

/**
 * The part that is built in for a specification goes when another one is chosen, but not before that choice is stored:
 * the car would have neither. Answers a function that finds the part, and gives back what removes it.
 */
export function useOldPartRemoval(idName: string) {
  const latest = useLatestSetup();
  const remove = useWrite({
    useMutation: useRemovePartInstanceMutation,
    failed: null,
    log: 'The part of the former specification was not removed',
  });
  return () => {
    const { carSetup } = latest();
    const readingLocation = cornerToReadingLocation(placeOf(idName));
    const specificationID = pathReader(idName)(carSetup);
    const part =
      readingLocation && typeof specificationID === 'string'
        ? findPartInstance(carSetup, { specificationID, readingLocation })
        : undefined;
    return part && (() => remove.start({ id: part._id }));
  };
}
