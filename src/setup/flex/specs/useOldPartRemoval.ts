import { saveValue } from '../../../api/edits/edits.ts';
import { pathOf } from '../../../api/edits/record-path.ts';
import { useRemovePartInstanceMutation } from '../../../api/generated/operations/RemovePartInstance.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { Withdrawn } from '../../../api/writeCheck.ts';
import { pathReader } from '../../../domain/paths.ts';
import { findPartInstance } from '../../runtime/part-instances.ts';
import { cornerToReadingLocation } from '../../runtime/reading-locations.ts';
import { useLatestSetup } from '../../runtime/SetupContext.tsx';
import { placeOf } from './offered-specs.ts';

/**
 * The part that is built in for a specification goes when another one is chosen, but not before that choice is stored:
 * the car would have neither. Answers a function that notes what is fitted, and gives back what removes its part.
 */
export function useOldPartRemoval(idName: string) {
  const latest = useLatestSetup();
  const remove = useWrite({
    useMutation: useRemovePartInstanceMutation,
    failed: null,
    log: 'The part of the former specification was not removed',
  });
  return () => {
    const readingLocation = cornerToReadingLocation(placeOf(idName));
    const specificationID = pathReader(idName)(latest().carSetup);
    if (!readingLocation || typeof specificationID !== 'string') return undefined;
    return () => {
      // A part that was chosen a moment ago has arrived by now.
      const { carSetup, query: view, isForwarded } = latest();
      const part = findPartInstance(carSetup, { specificationID, readingLocation });
      if (!part || !carSetup) return;
      remove({ id: part._id }).catch((error) => {
        // The part stays on the car, and so does what it is made to.
        if (error instanceof Withdrawn)
          saveValue('UpdateCarSetupMutation', carSetup._id, pathOf(idName), specificationID, {
            view,
            isForwarded,
          }).catch(() => {});
      });
    };
  };
}
