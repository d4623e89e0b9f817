/*
 * Edits the settings of the run tree panel: the data group, which sections and filters appear, and
 * the types of simulation results to show. No draft is kept here; each input builds a complete new
 * config through `change` and hands it to `setConfig`, and the fields show what comes back as
 * `config`.
 */
import { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { simTypeString } from '../../domain/names.ts';
import { randomId } from '../../domain/randomId.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import type { PanelSettingsProps } from '../../workspace/panel-settings.ts';
import type { RunTreeSettings } from './run-tree-settings.ts';

/**
 * The keys are field names of the settings, which `checkBoxes` reads and writes, so they must
 * match `RunTreeSettings`. The values are the visible labels.
 */
const sections = {
  showEventSelection: 'Show Event Selection',
  showRunSelection: 'Show Run Selection',
  showSimulationSelection: 'Show Simulation Selection',
};
const filters = {
  showContestantFilter: 'Show Contestant Filter',
  showHiddenContestants: 'Show Hidden Contestants',
};

export function RunTreeConfig({ config, setConfig }: PanelSettingsProps<RunTreeSettings | undefined>) {
  // Spreads the old config first, so fields that aren't being changed survive. Spreading an
  // undefined config is allowed and gives just the new fields.
  const change = (fields: Partial<RunTreeSettings>) => setConfig({ ...config, ...fields });
  const types = config?.simResultFilter ?? [];
  // `!!` turns a field that isn't set into `false`, which keeps the check box controlled from the
  // first render.
  const checkBoxes = (labels: Record<string, string>) =>
    Object.entries(labels).map(([name, label]) => (
      <StyledCheckBox
        key={name}
        label={label}
        checked={!!config?.[name]}
        onChange={({ target }) => change({ [name]: target.checked })}
      />
    ));

  // The type list is replaced, never changed in place: `with` copies it with one entry exchanged,
  // and the spread of `type` keeps that entry's id. The id serves as the React key, with the index
  // standing in where there is none, so a select keeps its identity when its value changes. The
  // same type can be added more than once.
  return (
    <div className="flex flex-col gap-2">
      <StyledInput
        label="Data Selection Group:"
        containerClassName="w-40"
        value={config?.dataGroup ?? ''}
        placeholder="A"
        onChange={({ target }) => change({ dataGroup: target.value })}
      />
      {checkBoxes(sections)}
      <h3 className="mt-2 text-xs text-muted">Filter Settings:</h3>
      {checkBoxes(filters)}
      <h3 className="mt-2 text-xs text-muted">Filter Sim Results:</h3>
      {types.map((type, index) => (
        <StyledSelectSmall
          key={type.id ?? index}
          aria-label={`Type ${index + 1}`}
          value={type.value}
          onChange={({ target }) =>
            change({
              simResultFilter: types.with(index, { ...type, value: target.value as EnumSimResultSimType }),
            })
          }
        >
          {Object.values(EnumSimResultSimType).map((value) => (
            <option key={value} value={value}>
              {simTypeString(value)}
            </option>
          ))}
        </StyledSelectSmall>
      ))}
      <div className="flex gap-1">
        <IconButton
          icon={Plus}
          label="Add a type"
          onClick={() => change({ simResultFilter: [...types, { id: randomId(), value: 'DEVELOPMENT' }] })}
        />
        <Button condensed disabled={types.length === 0} onClick={() => change({ simResultFilter: [] })}>
          Clear
        </Button>
      </div>
    </div>
  );
}
