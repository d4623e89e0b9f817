/*
 * Draws the form for one item of a layout. It keeps no state: the controls show what `item` holds,
 * and a change goes to `onChange` as an object with just the field that was touched, so the caller
 * has to merge it. The item's type decides what is drawn. A LABEL gets a text input, the other
 * types get a field key select, and an INPUT also gets roles and a background colour.
 */
import { EnumPersonRole } from '../../../api/generated/enumerations/EnumPersonRole.ts';
import type { EnumSetupSheetStyleItemType } from '../../../api/generated/enumerations/EnumSetupSheetStyleItemType.ts';
import { notNullish } from '../../../domain/guards.ts';
import { Button } from '../../../ui/Button.tsx';
import { ColorPicker } from '../../../ui/ColorPicker.tsx';
import { FormRow } from '../../../ui/FormRow.tsx';
import { FieldLabel } from '../../../ui/fieldLook.tsx';
import { ownOptions } from '../../../ui/form/ownOptions.ts';
import { PlainInput } from '../../../ui/form/PlainInput.tsx';
import { PlainValueInput } from '../../../ui/form/PlainValueInput.tsx';
import { TreeView } from '../../../ui/form/TreeView.tsx';
import { Trash2 } from '../../../ui/icons.ts';
import { NativeSelect } from '../../../ui/StyledSelectSmall.tsx';
import type { LayoutItem } from '../../flex/layout-field.ts';
import type { FieldKeyNode } from '../field-keys/buildAvailableTreeViewKeys.ts';
import { FieldKeySelect } from './FieldKeySelect.tsx';

/**
 * The keys are what is stored and the texts are what is shown. `satisfies` rejects a key that the
 * enumeration lacks, while `Partial` lets a type be left out; such a type has no option in the
 * select.
 */
const types = { LABEL: 'Label', INPUT: 'Input', READONLY_FIELD: 'Readonly Field' } satisfies Partial<
  Record<EnumSetupSheetStyleItemType, string>
>;
/**
 * 'Default' is written to the item as a string like the other choices. A stored alignment that is
 * empty or not a key here is shown as 'Default', but the item keeps its old value until the user
 * chooses.
 */
const alignments = { Default: 'Default', left: 'Left', center: 'Center', right: 'Right' };
const roles = ownOptions(Object.values(EnumPersonRole));

/**
 * Turns a map of stored value to text into options: `READONLY_FIELD: 'Readonly Field'` shows
 * "Readonly Field" and gives `READONLY_FIELD` to the change handler.
 */
const optionsOf = (choices: Record<string, string>) =>
  Object.entries(choices).map(([value, label]) => (
    <option key={value} value={value}>
      {label}
    </option>
  ));

interface WholeNumberProps {
  /**
   * A null or 0 leaves the input empty, so that the placeholder can show.
   */
  label: string;
  value?: number | null;
  placeholder?: string;
  onChange: (value: number | null) => void;
}

/**
 * Reports whole numbers and uses null for "not set". A typed 2.7 becomes 2, while an empty input,
 * 0 and 0.4 all end as 0 after `Math.trunc` and are reported as null. A caller therefore never
 * receives 0.
 */
const WholeNumber = ({ label, value, placeholder, onChange }: WholeNumberProps) => (
  <PlainValueInput<number | null>
    label={label}
    min={0}
    placeholder={placeholder}
    value={value || null}
    onChange={(typed) => onChange(Math.trunc(typed ?? 0) || null)}
  />
);

interface LayoutItemEditorProps {
  item: LayoutItem;
  tree: readonly FieldKeyNode[];
  /** The keys that the layout shows already. */
  taken: ReadonlySet<string>;
  /**
   * Gets one field at a time. A change of type sends `type` alone, so this form does not clear a
   * field key, roles or colour that belonged to the former type.
   */
  onChange: (change: Partial<LayoutItem>) => void;
  onDelete: () => void;
}

/**
 * The value sent for "nothing chosen" differs by field: a cleared colour becomes null, cleared
 * roles become an empty list and the number inputs give null. Null entries in the stored roles are
 * dropped before they are shown, so the next choice of roles also writes the list without them.
 */
export const LayoutItemEditor = ({ item, tree, taken, onChange, onDelete }: LayoutItemEditorProps) => (
  <>
    {item.type === 'LABEL' ? (
      <div data-start>
        <PlainInput label="Label" value={item.label ?? ''} onChange={(label) => onChange({ label })} />
      </div>
    ) : (
      // Only an item without a key begins with its choice, since the list lies over what is below.
      <div data-start={item.fieldKey ? undefined : true}>
        <FieldLabel>Field Key</FieldLabel>
        <FieldKeySelect
          value={item.fieldKey ?? ''}
          tree={tree}
          taken={taken}
          onChange={(fieldKey) => onChange({ fieldKey })}
        />
      </div>
    )}
    <div className="grid grid-cols-3 gap-2">
      <FormRow label="Type">
        <NativeSelect
          size="form"
          value={item.type ?? ''}
          onChange={({ target }) => onChange({ type: target.value as EnumSetupSheetStyleItemType })}
        >
          {optionsOf(types)}
        </NativeSelect>
      </FormRow>
      <WholeNumber label="Decimals" value={item.decimals} onChange={(decimals) => onChange({ decimals })} />
      <FormRow label="alignment">
        <NativeSelect
          size="form"
          value={item.alignment && item.alignment in alignments ? item.alignment : 'Default'}
          onChange={({ target }) => onChange({ alignment: target.value })}
        >
          {optionsOf(alignments)}
        </NativeSelect>
      </FormRow>
    </div>
    <div className="grid grid-cols-2 items-end gap-2">
      <WholeNumber
        label="width ratio (e.g. '1' or '2')"
        placeholder="1"
        value={item.colSpan}
        onChange={(colSpan) => onChange({ colSpan })}
      />
      <WholeNumber
        label="width in % (overrides ratio)"
        value={item.widthRatio}
        onChange={(widthRatio) => onChange({ widthRatio })}
      />
    </div>
    {item.type === 'INPUT' && (
      <>
        <div>
          <FieldLabel>Restrict edit to only these roles (leave blank to allow everyone)</FieldLabel>
          <TreeView
            data={roles}
            label="Roles that may edit"
            value={ownOptions((item.restrictedToRoles ?? []).filter(notNullish))}
            onChange={(chosen) => onChange({ restrictedToRoles: chosen.map(({ value }) => value as EnumPersonRole) })}
          />
        </div>
        <ColorPicker
          label="Customize Background Color"
          canBeNullOrUndefined
          currentColor={item.backgroundColor}
          updateFunction={(colour) => onChange({ backgroundColor: colour?.hex ?? null })}
        />
      </>
    )}
    <Button icon={Trash2} ghost destructive className="self-start" onClick={onDelete}>
      Delete Item
    </Button>
  </>
);
