/*
 * Loads the timing configuration named in the route and hands it to its form. An update event for
 * that id invalidates the query, so it is fetched again, and the result goes through useOpenRecord
 * before the form sees it. Until that gives a configuration, RecordState stands in with the
 * query's data and error flag.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useParams } from 'react-router';
import { useGetTimingServiceConfigForTimingServiceConfigPageQuery } from '../../api/generated/operations/GetTimingServiceConfigForTimingServiceConfigPage.ts';
import { TimingServiceConfigUpdatedDocument } from '../../api/generated/operations/TimingServiceConfigUpdated.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { TimingServiceConfigForm } from './TimingServiceConfigForm.tsx';

export function TimingServiceConfigPage() {
  const { id = '' } = useParams();
  const client = useQueryClient();
  const { data, isError } = useGetTimingServiceConfigForTimingServiceConfigPageQuery(
    { id },
    { select: ({ timingServiceConfig }) => timingServiceConfig },
  );
  // Somebody may start the service while the page is open, which closes its fields.
  useSubscription(
    { query: TimingServiceConfigUpdatedDocument, variables: { timingServiceConfigID: id } },
    () => void client.invalidateQueries({ queryKey: ['GetTimingServiceConfigForTimingServiceConfigPage', { id }] }),
  );
  const config = useOpenRecord(id, data);
  // The key remounts the form when the route changes to another id, so that no typed values carry
  // over.
  if (config) return <TimingServiceConfigForm key={id} config={config} />;
  return <RecordState data={data} isError={isError} missing="This timing service config does not exist any more." />;
}
