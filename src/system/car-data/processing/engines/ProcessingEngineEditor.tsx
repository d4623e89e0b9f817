/*
 * Draws the settings of one processing engine. Its fields, calculations and exporters write to the
 * form by themselves, each under a path that begins with `name`, so the owner has to deal only
 * with the removal. The engine's own name is the exception among the fields: it is read from one
 * member and typed into another, which `EngineNameField` brings together in a single input.
 */
import { useWatch } from 'react-hook-form';
import { EnumCarDataServiceProcessingEngineConfigImporter } from '../../../../api/generated/enumerations/EnumCarDataServiceProcessingEngineConfigImporter.ts';
import { IconButton } from '../../../../ui/Button.tsx';
import { Trash2 } from '../../../../ui/icons.ts';
import { StyledSelectSmall } from '../../../../ui/StyledSelectSmall.tsx';
import { InputFormField } from '../../../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../../../ui/stateful-form/StatefulForm.tsx';
import { StyledInput } from '../../../../ui/stateful-form/StyledInput.tsx';
import { ConfigBox } from '../ConfigSection.tsx';
import { TextList } from '../TextList.tsx';
import { useQueueOptions } from '../useNameOptions.tsx';
import { ExporterList } from './ExporterList.tsx';

/** `name` is where the engine stands in the form. */
type ProcessingEngineEditorProps = { name: string; onRemove: () => void };

export function ProcessingEngineEditor({ name, onRemove }: ProcessingEngineEditorProps) {
  // The queue is stored by its name, so these options have to offer the names of the queues. The
  // select of a calculation needs its empty option, because `TextList` adds a new entry as an
  // empty text; without it the select would show `KPI_CALCULATION` while the form still held
  // nothing.
  const queueOptions = useQueueOptions();
  return (
    <div className="flex flex-col gap-2 rounded-sm border border-line bg-page p-2">
      <div className="flex items-center gap-2">
        <EngineNameField name={name} />
        <InputFormField name={`${name}.QueueName`} label="QueueName" as="select" required>
          {queueOptions}
        </InputFormField>
        <InputFormField name={`${name}.Instances`} label="Instances" as="number" />
        <InputFormField name={`${name}.Importer`} label="Importer" as="select" required>
          <option value="" aria-label="None" />
          {Object.values(EnumCarDataServiceProcessingEngineConfigImporter).map((importer) => (
            <option key={importer}>{importer}</option>
          ))}
        </InputFormField>
        <IconButton
          icon={Trash2}
          label="Remove engine"
          isBesideField
          className="enabled:hover:text-error"
          onClick={onRemove}
        />
      </div>
      <div className="grid gap-2 md:grid-cols-2">
        <ConfigBox
          title="Calculations:"
          hint="Specify the calculations which should be done. KPI_CALCULATIONS will configure the data service to calculate the KPI."
        >
          <TextList
            name={`${name}.Calculations`}
            label="Calculation"
            addText="Add Calculation"
            control={(calculation, change) => (
              <StyledSelectSmall
                aria-label="Calculation"
                className="w-72"
                value={calculation}
                onChange={({ currentTarget }) => change(currentTarget.value)}
              >
                <option value="" aria-label="None" />
                <option>KPI_CALCULATION</option>
                <option>EXAMPLE_CHANNEL_CALCULATION</option>
              </StyledSelectSmall>
            )}
          />
        </ConfigBox>
        <ExporterList name={`${name}.Exporters`} />
      </div>
    </div>
  );
}

/** The stored name stays until the save: it tells which engine this is, when somebody else has changed it, too. */
function EngineNameField({ name }: { name: string }) {
  // Only watched, not bound to the input, so that typing leaves `Name` as it was but the field
  // still follows when the form gets another value for it.
  const stored = useWatch({ name: `${name}.Name` });
  // What is typed goes to `ConfigName`. While that is null or undefined, the stored name is shown;
  // an empty text counts as typed, since `??` doesn't pass over it. With `Name` as `A` and no
  // `ConfigName` the input shows `A`, and with `ConfigName` as an empty text it stays empty. With
  // `||` the stored name would spring back as soon as one clears the field. The last fallback
  // keeps the input controlled for an engine that has neither.
  const { value, ref, onChange, onBlur } = useStatefulField(`${name}.ConfigName`);
  return (
    <StyledInput
      ref={ref}
      name={`${name}.ConfigName`}
      label="Name"
      required
      canFail
      value={value ?? stored ?? ''}
      onChange={onChange}
      onBlur={onBlur}
    />
  );
}
