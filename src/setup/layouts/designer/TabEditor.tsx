/*
 * Draws the body of the open tab according to its kind, with the select for that kind below it.
 * Changes take two ways: fields of the tab itself go through `onChange` as a partial tab, while
 * changes to groups, rows and items go through `edit`, which is passed on to `GroupsEditor`.
 */
import type { EnumSetupSheetStyleTabType } from '../../../api/generated/enumerations/EnumSetupSheetStyleTabType.ts';
import { FormRow } from '../../../ui/FormRow.tsx';
import { StyledCheckBox } from '../../../ui/StyledCheckBox.tsx';
import { NativeSelect } from '../../../ui/StyledSelectSmall.tsx';
import type { LayoutBlock, LayoutTab } from '../../flex/layout-field.ts';
import { type BlockEditing, groupsOf } from './block-editing.ts';
import { GroupsEditor } from './GroupsEditor.tsx';
import { tabKinds } from './tab-kinds.ts';

/**
 * The keys are stored as `massOption` and the texts are shown. The select puts an empty option
 * before them for a tab without a choice.
 */
const massOptions = {
  massOutOfGarage: 'Out Of Garage',
  massRegulation: 'Regulation',
  massSetup: 'Setup',
  massTeam: 'Team',
};

interface TabEditorProps {
  block: LayoutBlock;
  tab: LayoutTab;
  /**
   * The place of the tab in `block.tabs`, from which its groups are looked up; it has to belong to
   * the same tab as `tab`.
   */
  tabIndex: number;
  selectedID?: string;
  edit: BlockEditing;
  /**
   * Top-level fields are replaced as a whole. The mass select therefore spreads the present
   * `massConfig` into its change to keep the other fields, while the mileage box sends a config
   * with its one flag.
   */
  onChange: (change: Partial<LayoutTab>) => void;
}

/** What the open tab holds, and which kind of tab it is. */
export function TabEditor({ block, tab, tabIndex, selectedID, edit, onChange }: TabEditorProps) {
  // A tab without a type counts as CUSTOM and so shows its groups. Choosing another kind sends
  // `type` alone: groups and configs are not cleared here, only no longer drawn if the new kind
  // does not use them.
  const kind = tab.type ?? 'CUSTOM';
  return (
    <div className="flex flex-col p-1">
      {kind === 'CHASSIS_MEASUREMENT' && (
        <p className="p-2 text-muted">
          This will display a table of chassis measurement points and allows you to change their values.
        </p>
      )}
      {kind === 'MASS' && (
        <FormRow label="Select Mass Option:" className="mb-2 w-60">
          <NativeSelect
            size="form"
            value={tab.massConfig?.massOption ?? ''}
            onChange={({ target }) =>
              onChange({ massConfig: { ...tab.massConfig, massOption: target.value } as LayoutTab['massConfig'] })
            }
          >
            <option value="" />
            {Object.entries(massOptions).map(([option, label]) => (
              <option key={option} value={option}>
                {label}
              </option>
            ))}
          </NativeSelect>
        </FormRow>
      )}
      {kind === 'MILEAGE' && (
        <StyledCheckBox
          label="Show Manual Input"
          className="mb-2"
          checked={tab.mileageConfig?.showManualInput ?? false}
          onChange={({ target }) => onChange({ mileageConfig: { showManualInput: target.checked } })}
        />
      )}
      {(kind === 'CUSTOM' || kind === 'XE_CALCULATIONS') && (
        <GroupsEditor groups={groupsOf(block, tabIndex)} tabIndex={tabIndex} selectedID={selectedID} edit={edit} />
      )}
      <FormRow label="Tab Type:" className="w-60">
        <NativeSelect
          size="form"
          value={kind}
          onChange={({ target }) => onChange({ type: target.value as EnumSetupSheetStyleTabType })}
        >
          {tabKinds.map(({ value, label }) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </NativeSelect>
      </FormRow>
    </div>
  );
}
