import { dropRightWhile } from 'es-toolkit';
import { getUrl } from '../../api/endpoints.ts';
import type { Changes } from '../../records/write.ts';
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

/** What was changed in the form, as the server takes it. The depths are one list there, up to the last that was measured. */
export const handlingRecord = ({ wearMeasurements, ...changes }: Changes<HandlingValues>) => ({
  ...changes,
  ...(wearMeasurements && {
    wearMeasurements: dropRightWhile(
      wearMeasurements.map(({ value }) => value),
      (depth) => depth === null,
    ),
  }),
});

/** An uploaded picture as the entry keeps it. What has no thumbnail is still found by its own address. */
export const attachmentOf = ({ id, fileName, mimeType, size, storageId, thumbnailUrl }: UploadEntry) => ({
  id,
  fileName,
  mimeType,
  size,
  targetType: 'tyreHandling',
  downloadUrl: thumbnailUrl ?? getUrl().fileDownload(storageId ?? ''),
  thumbnailUrl: thumbnailUrl ?? null,
});
