/*
 * Sets up the editor of one track layout: a query supplies the record, one form spans five tabs,
 * and a mutation stores the result. Each tab is a path built from the layout's id, so the open tab
 * follows from the address. If a lap length was changed, a question about the runs already driven
 * can come up.
 */
import { useLocation, useParams } from 'react-router';
import { fetcher } from '../../api/fetcher.ts';
import {
  GetTrackLayoutWithMapDocument,
  useGetTrackLayoutWithMapQuery,
} from '../../api/generated/operations/GetTrackLayoutWithMap.ts';
import { useUpdateTrackLayoutMutation } from '../../api/generated/operations/UpdateTrackLayout.ts';
import { hasOtherLength } from '../../domain/lap-length.ts';
import { returnPath, trackLayoutPaths } from '../../frame/base/paths.ts';
import { editPage } from '../../records/editPage.tsx';
import { FieldError } from '../../records/FieldError.tsx';
import { TabNavigator } from '../../ui/TabNavigator.tsx';
import { lengthQuestion } from './lengthQuestion.tsx';
import { trackQueries } from './track-queries.ts';

const tabs = [
  ['Overview', trackLayoutPaths.getOverviewPath],
  ['FE Information', trackLayoutPaths.getFeInformationPath],
  ['Track Information', trackLayoutPaths.getTrackInformationPath],
  ['Track Map XY', trackLayoutPaths.getMapXyPath],
  ['Track Map GPS', trackLayoutPaths.getMapLatLongPath],
] as const;

function Tabs() {
  const { id = '' } = useParams();
  const { pathname } = useLocation();
  // The name's own field is on the overview tab, so the other tabs show its error here. Without
  // it, an empty name would be refused there with no visible reason.
  return (
    <>
      {pathname !== trackLayoutPaths.getOverviewPath({ id }) && <FieldError name="name" />}
      <TabNavigator replace tabs={tabs.map(([name, pathOf]) => ({ name, link: pathOf({ id }) }))} />
    </>
  );
}

/** One form over all its tabs. */
export const TrackLayoutEditPage = editPage({
  title: 'Edit Track Layout',
  missing: 'TrackLayout not found.',
  useRecord: (id) => useGetTrackLayoutWithMapQuery({ id }, { select: ({ trackLayout }) => trackLayout }),
  // Asks for the same document as the hook above, but as a plain promise that needs no rendering.
  read: async (id) => (await fetcher(GetTrackLayoutWithMapDocument, { id })()).trackLayout,
  fields: <Tabs />,
  // Its own field checks the name only while its tab is open.
  validate: ({ name }) => ({ name: name ? undefined : 'The layout needs a name' }),
  // Undefined means there is nothing to ask. That is so when no lap length differs, and also when
  // the layout has no runs.
  warn: async (stored, edited) => (hasOtherLength(stored, edited) ? lengthQuestion(stored._id) : undefined),
  useMutation: useUpdateTrackLayoutMutation,
  // `track` is taken out, and the other fields go into the record with the id beside it.
  variables: ({ track, ...record }, id) => ({ id, record }),
  done: 'Track layout updated',
  failed: 'Unable to update track layout',
  refresh: trackQueries,
  staysWithin: (id) => returnPath('/admin/track-layout/:id')({ id }),
  className: 'max-w-224',
});
