import { useParams } from 'react-router';
import { SetupFlexContextProvider } from '../../setup/runtime/SetupContext.tsx';

/** Only starts what a setup sheet needs, to see whether a setup can be opened at all. */
export function DataCheckSetupPlaceholderPage() {
  const { id = '' } = useParams();
  return <SetupFlexContextProvider setupID={id}>a</SetupFlexContextProvider>;
}
