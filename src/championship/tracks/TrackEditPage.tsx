/*
 * Assembles the page that edits one track from its form fields, its map picture and its linked
 * layouts. Only the form fields end up in the update: the other two parts are taken out of the
 * record before it is sent.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetTrackInfoDocument } from '../../api/generated/operations/GetTrackInfo.ts';
import { useUpdateTrackMutation } from '../../api/generated/operations/UpdateTrack.ts';
import { tracksPaths } from '../../frame/base/paths.ts';
import { editPage } from '../../records/editPage.tsx';
import { LinkedLayouts } from './LinkedLayouts.tsx';
import { TrackFormFields } from './TrackFormFields.tsx';
import { TrackMapImage } from './TrackMapImage.tsx';
import { trackQueries } from './track-queries.ts';
import { useTrack } from './useTrack.ts';

export const TrackEditPage = editPage({
  title: 'Editing Track Info',
  missing: 'Track not found.',
  useRecord: useTrack,
  // Fetches the track straight from the server, separately from the hook that supplies the record
  // for display.
  read: async (id) => (await fetcher(GetTrackInfoDocument, { id })()).track,
  fields: (
    <>
      <TrackFormFields />
      <TrackMapImage />
      <LinkedLayouts />
    </>
  ),
  useMutation: useUpdateTrackMutation,
  // The picture and the layouts are stored by themselves.
  variables: ({ layouts, layoutIDs, trackPicture, ...record }, id) => ({ id, record }),
  done: 'Track updated',
  failed: 'Unable to update track',
  refresh: trackQueries,
  closesTo: tracksPaths.getIndexPath(),
});
