/*
 * Draws the form section for the processing engines: text fields for the shared folders and files,
 * then one editor for each entry of a list. It holds no values itself. They live in the
 * react-hook-form form around it, which has to be there as context, and names built from one path
 * tie the inputs to their places in it.
 */
import { useFieldArray } from 'react-hook-form';
import { Button } from '../../../../ui/Button.tsx';
import { Plus } from '../../../../ui/icons.ts';
import { InputFormField } from '../../../../ui/stateful-form/InputFormField.tsx';
import { ConfigHeading, ConfigSection } from '../ConfigSection.tsx';
import { ProcessingEngineEditor } from './ProcessingEngineEditor.tsx';

const path = 'PostProcessingConfig.ProcessingEnginesConfiguration';
/**
 * The field array and the names of the editors share this path, so the first entry is edited under
 * this text plus ".0".
 */
const engines = `${path}.ProcessingEngineConfiguration`;

/**
 * Each text is the member under the path as well as the label and key, so changing one also
 * changes where its value is kept.
 */
const folders = [
  'ImportersFolder',
  'ParameterMapFile',
  'InternalCalculationsFolder',
  'UserCalculationsFolder',
  'ExportersFolder',
];

const hint = [
  'Here you can specify the analysis engines.',
  'Name: the name',
  'QueueName: use a queue name from your defined queues.',
  'Instances: how many processes to use (some data software is allowing more than 1)',
  'Calculation: use defined calculations',
  'Exporters: use defined exporters',
].join('\n');

const newEngine = { Name: '', QueueName: '', Importer: '', Instances: 1, Calculations: [], Exporters: [] };

export function ProcessingEnginesSection() {
  // The id stays with its entry. As the key it keeps an editor with its own engine when an earlier
  // one is removed, while the index in the name moves up.
  const { fields, append, remove } = useFieldArray({ name: engines });
  return (
    <ConfigSection title="Processing Engines Configuration">
      {folders.map((folder) => (
        <InputFormField key={folder} name={`${path}.${folder}`} label={folder} />
      ))}
      <ConfigHeading hint={hint}>Processing Engine Configuration:</ConfigHeading>
      {fields.map(({ id }, index) => (
        <ProcessingEngineEditor key={id} name={`${engines}.${index}`} onRemove={() => remove(index)} />
      ))}
      <Button condensed icon={Plus} className="w-fit" onClick={() => append(newEngine)}>
        Add Processing Engine Configuration
      </Button>
    </ConfigSection>
  );
}
