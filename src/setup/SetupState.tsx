import { DataState } from '../ui/DataState.tsx';
import { useSetupFlexContext } from './runtime/SetupContext.tsx';

/** Stands in place of the setup around it while that isn't here. */
export function SetupState({ loading }: { loading?: string }) {
  const isMissing = useSetupFlexContext(({ carSetup }) => carSetup === null);
  const isError = useSetupFlexContext(({ error }) => !!error);
  const data = isMissing ? null : undefined;
  return <DataState data={data} isError={isError} loading={loading} missing="Setup not found." />;
}
