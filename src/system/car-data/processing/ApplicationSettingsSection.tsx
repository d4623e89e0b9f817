/*
 * Edits the part of the form under `PostProcessingConfig.ApplicationSettingsConfiguration`: the
 * folders, the runsheet matching, a lookup from text to text and a list of triggers. The inputs
 * carry only a path, so the sections must be rendered inside a form that provides its context. The
 * lookup is handled as one field and replaced as a whole, while the triggers are a field array
 * whose rows are added, removed and addressed by index.
 */
import { useFieldArray } from 'react-hook-form';
import { EnumCarDataServiceApplicationSettingsConfigRunsheetMatching } from '../../../api/generated/enumerations/EnumCarDataServiceApplicationSettingsConfigRunsheetMatching.ts';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { Plus, Trash2 } from '../../../ui/icons.ts';
import { InputFormField } from '../../../ui/stateful-form/InputFormField.tsx';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { useWholeField } from '../../forms/useWholeField.ts';
import { ConfigBox, ConfigSection } from './ConfigSection.tsx';
import { KeyValuePairEditor } from './KeyValuePairEditor.tsx';

/**
 * Prefix of every path in this section. A member is joined to it with a dot, so changing it moves
 * the folders, the matching, the lookup and the triggers together.
 */
const settings = 'PostProcessingConfig.ApplicationSettingsConfiguration';

/**
 * Each entry is the member in the form, its label and its tooltip, in the order in which the
 * section destructures them. The member also serves as the React key, so it has to be unique.
 */
const folders = [
  ['ProcessedFolder', 'Processed Folder', 'Folder where the post-processed and augmented files should be saved to'],
  ['ResultsFolder', 'Results Folder', 'Folder where the data service results .json files should be saved to'],
  ['FunctionsFolder', 'Functions Folder', 'Folder containing the custom user functions'],
];

export const ApplicationSettingsSection = () => (
  <ConfigSection title="Application Settings Configuration">
    {folders.map(([name, label, toolTip]) => (
      <InputFormField key={name} name={`${settings}.${name}`} label={label} toolTip={toolTip} />
    ))}
    <InputFormField name={`${settings}.RunsheetMatching`} label="Runsheet Matching" as="select">
      <option value="" aria-label="None" />
      {Object.values(EnumCarDataServiceApplicationSettingsConfigRunsheetMatching).map((matching) => (
        <option key={matching}>{matching}</option>
      ))}
    </InputFormField>
    <DriverContestantLookup />
    <PitstopTriggers />
  </ConfigSection>
);

function DriverContestantLookup() {
  // `change` takes a function that returns the new value. The editor already hands over a complete
  // record, with the pair added or left out, so the function here needs nothing of the former one.
  const [pairs, change] = useWholeField<Record<string, string>>(`${settings}.DriverContestantLookup`);
  return (
    <ConfigBox
      title="DriverContestantLookup:"
      hint="If the contestant start number is not present in the data file name edit these lookups here so that the data service can find the correct runsheet"
    >
      <KeyValuePairEditor
        pairs={pairs}
        onChange={(pairs) => change(() => pairs)}
        warning={
          <WarningMessage condensed classNames="mx-0">
            <p>
              You need to have at least one entry. <br />
              Please use Key=dummy and value=dummy <br />
              if your contestant information is already present in the filename.
            </p>
          </WarningMessage>
        }
      />
    </ConfigBox>
  );
}

const triggers = `${settings}.PitstopTriggers`;

function PitstopTriggers() {
  // The `id` stays with its row and is therefore the key; the index tells where the row stands in
  // the form and therefore makes the path. When the first of three triggers is removed, what was
  // at `PitstopTriggers.1.Value` is found at `PitstopTriggers.0.Value`, yet its row keeps its key.
  // A new trigger starts as `VALUE`, so that its type select shows what the form holds.
  const { fields, append, remove } = useFieldArray({ name: triggers });
  return (
    <ConfigBox
      title="PitstopTriggers:"
      hint="Indicate a channel and a corresponding value for a pitlane state. If this channel is this value, the data service assumes the car is in the pitlane and can split runs and stints accordingly."
    >
      {fields.map(({ id }, index) => (
        <div key={id} className="flex items-center gap-2">
          <InputFormField name={`${triggers}.${index}.ParameterId`} label="ParameterId" required />
          <InputFormField name={`${triggers}.${index}.Value`} label="Value" as="number" step="any" required />
          <InputFormField name={`${triggers}.${index}.Type`} label="Type" as="select" required>
            <option value="VALUE">Value</option>
            <option value="EDGE">Edge</option>
          </InputFormField>
          <IconButton
            icon={Trash2}
            label={`Remove trigger ${index + 1}`}
            isBesideField
            className="enabled:hover:text-error"
            onClick={() => remove(index)}
          />
        </div>
      ))}
      <Button
        condensed
        icon={Plus}
        className="w-fit"
        onClick={() => append({ ParameterId: '', Value: '', Type: 'VALUE' })}
      >
        Add
      </Button>
    </ConfigBox>
  );
}
