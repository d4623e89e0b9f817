import { dropRightWhile } from 'es-toolkit';
import { getAccess } from '../../api/endpoints.ts';
import type { UpdateTyreHandlingFromTyrePageMutationVariables } from '../../api/generated/types.ts';
import { changesOf, emptyAsNull } from '../../records/write.ts';
import type { UploadEntry } from '../../ui/upload/useUploadTracker.ts';
import { wearMarkerNames } from '../wear-markers.ts';
import type { TyreHandling } from './handlings.ts';

/** Depths in metres and the weight in kilograms, as they are stored. */
export interface HandlingValues {
  description: string;
  comments: string;
  handledAt: string | null;
  tyreWeight: number | null;
  wearMeasurements: { value: number | null }[];
}

export const handlingToForm = (handling: TyreHandling): HandlingValues => ({
  description: handling.description ?? '',
  comments: handling.comments ?? '',
  handledAt: handling.handledAt,
  tyreWeight: handling.tyreWeight,
  wearMeasurements: wearMarkerNames.map((_, index) => ({ value: handling.wearMeasurements?.[index] ?? null })),
});

type Changes = Omit<UpdateTyreHandlingFromTyrePageMutationVariables, 'id' | 'files'>;

/**
 * What was changed in the form. The depths are one list on the server, so those that were not typed are taken from the
 * entry as it is stored by now.
 */
export function handlingChanges(before: HandlingValues, after: HandlingValues, stored: TyreHandling): Changes {
  const { wearMeasurements, ...changes } = changesOf(before, after);
  if (!wearMeasurements) return emptyAsNull(changes);
  const depths = wearMeasurements.map(({ value }, index) =>
    value === before.wearMeasurements[index].value ? (stored.wearMeasurements?.[index] ?? null) : value,
  );
  // An entry without measurements doesn't get empty ones behind the last.
  const isFirst = !stored.wearMeasurements?.length;
  return {
    ...emptyAsNull(changes),
    wearMeasurements: isFirst ? dropRightWhile(depths, (depth) => depth === null) : depths,
  };
}

/** An uploaded picture as the entry keeps it. What has no thumbnail is still found by its own address. */
export const attachmentOf = ({ id, fileName, mimeType, size, storageId, thumbnailUrl }: UploadEntry) => ({
  id,
  fileName,
  mimeType,
  size,
  targetType: 'tyreHandling',
  downloadUrl: thumbnailUrl ?? getAccess().server.fileDownload(storageId ?? ''),
  thumbnailUrl: thumbnailUrl ?? null,
});
