import { useFormContext } from 'react-hook-form';
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';

/** Puts a model that another program has written into the field `target` of the form around. The form's Save stores it. */
export function ImportSimulationModelFromJson({ target }: { target: string }) {
  // It is no field: as one it would make an empty record where there is none.
  const { getValues, setValue } = useFormContext();
  function read({ target: reader }: ProgressEvent<FileReader>, file: File) {
    try {
      const custom: unknown = JSON.parse(String(reader?.result));
      setValue(target, { ...getValues(target), custom }, { shouldDirty: true });
      showSuccessNotification(`"${file.name}" is read, and stored with the next save`);
    } catch {
      showErrorNotification(`"${file.name}" is no JSON file`);
    }
  }
  return (
    <ImportFromFileButton autoWidth onReaderLoad={read}>
      Import custom Model from File
    </ImportFromFileButton>
  );
}
