/*
 * Edits one simulation model, or makes a new one, and stores the list with it. The form works on
 * `ModelValues`, where the settings are text; `modelOf` turns them back before the list goes to
 * `store`. The list and the server's state are held from the moment of opening, so that `store`
 * can tell this person's change from those of others.
 */
import { useState } from 'react';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { isValidJsonObject } from '../../ui/isValidJsonObject.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { type ModelValues, modelOf, modelValuesOf, newModel } from './simulation-model.ts';
import { useSimulationModels } from './useSimulationModels.ts';

/**
 * Empty text passes, because the settings are optional. Other text has to be checked here, since
 * `modelOf` parses it and `JSON.parse` throws on bad syntax.
 */
const checkData = (text: unknown) => (!text || isValidJsonObject(String(text)) ? undefined : 'Invalid JSON format');

/** The dialog of a model at its place in the list; without a place it is a new one. */
export function SimulationModelModal({ open, setOpen, row: place }: RowDialogProps<number | undefined>) {
  // Compared with undefined, as 0 is the place of the first model.
  const isNew = place === undefined;
  const { models: current, stored, store, question } = useSimulationModels(isNew ? 'created' : 'updated');
  // Others may change the list meanwhile, and with it what stands at this place.
  const [{ models, known }] = useState({ models: current, known: stored });
  return (
    <>
      <ModalForm<ModelValues>
        title={`${isNew ? 'Create' : 'Edit'} Custom Simulation Model`}
        open={open}
        setOpen={setOpen}
        modalGrowHorizontal
        modalClassNames="w-160"
        initialValues={isNew ? newModel : modelValuesOf(models[place])}
        onSubmit={async (values) => {
          const model = modelOf(values);
          // A new model goes to the end. An edit at place 1 of three replaces the second and keeps
          // the other two as they are.
          const next = isNew ? [...models, model] : models.map((one, at) => (at === place ? model : one));
          // If nothing was stored, the dialog stays open with what was typed.
          if (!(await store(next, known))) return false;
          setOpen(false);
        }}
      >
        <div className="grid grid-cols-2 gap-x-4 gap-y-2">
          <InputFormField name="name" label="Name" required />
          <InputFormField name="version" label="Version" required />
          <InputFormField name="endPoint" label="Server Endpoint" required />
          <InputFormField name="serverPort" label="Port" as="number" step={1} min={1} max={65535} required />
        </div>
        <InputFormField name="dataMapping" label="Data Mapping" as="select" required>
          <option value="">{'\u00a0'}</option>
          <option>Flat</option>
          <option>Standard</option>
        </InputFormField>
        <InputFormField name="data" label="Data" as="textarea" rows={10} validate={checkData} />
      </ModalForm>
      {question}
    </>
  );
}
