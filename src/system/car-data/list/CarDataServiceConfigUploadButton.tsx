/*
 * Imports a configuration in two steps: a file is read and checked first, then a dialog asks for
 * the race series and sends the new record. The parsed file travels from one to the other as the
 * row of the dialog, so nothing is stored if the dialog is left without saving.
 */
import { useState } from 'react';
import { useAddCarDataServiceConfigForUploadCarDataServiceConfigButtonMutation } from '../../../api/generated/operations/AddCarDataServiceConfigForUploadCarDataServiceConfigButton.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { showErrorNotification } from '../../../frame/base/notifications.tsx';
import type { RowDialogProps } from '../../../records/dialogs.ts';
import { useRowDialog } from '../../../records/useRowDialogs.tsx';
import { ModalForm } from '../../../ui/stateful-form/ModalForm.tsx';
import { ImportFromFileButton } from '../../../ui/upload/ImportFromFileButton.tsx';
import { showCarDataConfigs } from './car-data-queries.ts';
import { type ConfigData, importedRecord, readConfigFile } from './config-file.ts';
import { type RaceSeriesOption, RaceSeriesSearchField } from './RaceSeriesSearchField.tsx';

/** Makes a new configuration of a file. */
export function CarDataServiceConfigUploadButton() {
  const [askRaceSeries, dialogs] = useRowDialog(ImportConfigModal);
  return (
    <>
      <ImportFromFileButton
        autoWidth
        accepts=".json"
        onReaderLoad={({ target }, { name }) => {
          // A reader's result may be null by its type. It then counts as an empty text, and
          // readConfigFile decides on that as on any other.
          const config = readConfigFile(String(target?.result ?? ''));
          if (config) askRaceSeries(config);
          else showErrorNotification(`${name} holds no car data service config`);
        }}
      />
      {dialogs}
    </>
  );
}

/** The file tells no race series, since it may be meant for another one. */
function ImportConfigModal({ open, setOpen, row }: RowDialogProps<ConfigData>) {
  // Kept beside the form and not in its values, which is why the form starts from an empty object
  // and saving is disabled by this state.
  const [raceSeries, setRaceSeries] = useState<RaceSeriesOption | null>(null);
  const add = useWrite({
    useMutation: useAddCarDataServiceConfigForUploadCarDataServiceConfigButtonMutation,
    failed: 'Unable to import the car data service config',
    refresh: showCarDataConfigs,
  });
  return (
    <ModalForm
      title="Select Race Series for Config Import"
      open={open}
      setOpen={setOpen}
      initialValues={{}}
      disableSave={!raceSeries}
      onSubmit={async () => {
        // Repeats the condition of the disabled button and assures the type checker of a value
        // below.
        if (!raceSeries) return false;
        await add({ record: importedRecord(row, raceSeries.value) });
        // Comes after the awaited write: if that rejects, the dialog stays open with the choice
        // made.
        setOpen(false);
      }}
    >
      <RaceSeriesSearchField value={raceSeries} onChange={setRaceSeries} />
    </ModalForm>
  );
}
