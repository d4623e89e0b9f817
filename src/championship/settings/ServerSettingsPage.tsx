import { useServerSettingsQuery } from '../../api/generated/operations/ServerSettings.ts';
import type { ServerSettingsQuery } from '../../api/generated/types.ts';
import { toSimColoringMethod } from '../../domain/sim-coloring.ts';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { ServerSettingsForm, type ServerSettingsValues } from './ServerSettingsForm.tsx';

const valuesOf = ({ serverSettings }: ServerSettingsQuery): ServerSettingsValues => ({
  copyAssembly: { copyInactiveParts: serverSettings?.copyAssembly?.copyInactiveParts ?? false },
  simulationColoring: { method: toSimColoringMethod(serverSettings?.simulationColoring?.method) },
});

export function ServerSettingsPage() {
  // The form takes its values once, so they must not be those of the last visit.
  const { data, isFetchedAfterMount, isError } = useServerSettingsQuery(undefined, { refetchOnMount: 'always' });
  // Both settings are saved together: a form with guessed ones would overwrite what it could not read.
  if (isError) return <WarningMessage text="Unable to connect to the database." classNames="m-4" />;
  if (!data || !isFetchedAfterMount) return <LoadingIndicator />;
  return <ServerSettingsForm settings={valuesOf(data)} />;
}
