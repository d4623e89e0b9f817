import { useParams } from 'react-router';
import { RecordState } from '../../records/RecordState.tsx';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { AssemblyEditor } from './AssemblyEditor.tsx';
import { useAssemblyWithLiveUpdates } from './useAssemblyWithLiveUpdates.ts';

/** One assembly: a car as it was built for a setup, or what is built into one. */
export function AssemblyEditPage() {
  const { id = '' } = useParams();
  const { data, isError } = useAssemblyWithLiveUpdates(id);
  const assembly = useOpenRecord(id, data);
  if (!assembly)
    return <RecordState data={assembly} isError={isError} loading="Loading..." missing="Assembly not found." />;
  return <AssemblyEditor key={id} assembly={assembly} />;
}
