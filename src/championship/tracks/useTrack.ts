/*
 * Reads one track by its id and hands out the track itself.
 */
import { useGetTrackInfoQuery } from '../../api/generated/operations/GetTrackInfo.ts';

export const useTrack = (id: string) => useGetTrackInfoQuery({ id }, { select: ({ track }) => track });
