import { useEffect } from 'react';
import { type SpecificationVersion, versionIn } from '../../../domain/specification-versions.ts';

/**
 * Setups on a draft get its corrected elements at once, also while their sheet is open. A list that was read before lacks
 * them, or has them by their former name, so it is read again when it doesn't know what is chosen.
 */
export function useCorrectedSpecs(
  list: readonly (SpecificationVersion & { name?: string | null })[] | undefined,
  chosenID: string | null | undefined,
  refetch: (options: { cancelRefetch: boolean }) => unknown,
  /** As the setup shows it. */
  chosenName?: string | null,
) {
  const listed = versionIn(list, chosenID);
  const isRenamed = !!chosenName && listed?._id === chosenID && listed?.name !== chosenName;
  const isMissing = !!list && !!chosenID && (!listed || isRenamed);
  // Once for each choice: one that was deleted stays missing. All fields of a sheet share the request.
  useEffect(() => {
    if (isMissing) void refetch({ cancelRefetch: false });
  }, [isMissing, chosenID, chosenName, refetch]);
}
