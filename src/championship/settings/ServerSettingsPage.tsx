import { useServerSettingsQuery } from '../../api/generated/operations/ServerSettings.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { ServerSettingsForm, settingsOf } from './ServerSettingsForm.tsx';

export function ServerSettingsPage() {
  // The form takes its values once, so they must not be those of the last visit.
  const { data, isFetchedAfterMount, isError } = useServerSettingsQuery(undefined, { refetchOnMount: 'always' });
  // Both settings are saved together: a form with guessed ones would overwrite what it could not read.
  if (isError || !data || !isFetchedAfterMount) return <RecordState data={undefined} isError={isError} />;
  return <ServerSettingsForm settings={settingsOf(data)} />;
}
