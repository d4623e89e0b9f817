/*
 * Draws the settings of a layout as controlled fields over `draft`. Each field hands its new value
 * to `onChange` as a partial draft, and the owner merges it and passes the result back down. The
 * only data fetched here is the list of persons for the target users. The chassis specifications
 * come from the owner, and `missing` marks the field that stopped a save.
 */
import { type ReactNode, useMemo } from 'react';
import { EnumPersonRole } from '../../../api/generated/enumerations/EnumPersonRole.ts';
import { EnumSetupSheetStyleTargetEventType } from '../../../api/generated/enumerations/EnumSetupSheetStyleTargetEventType.ts';
import { EnumSetupSheetStyleType } from '../../../api/generated/enumerations/EnumSetupSheetStyleType.ts';
import { useGetBasicPersonListQuery } from '../../../api/generated/operations/GetBasicPersonList.ts';
import type { GetBasicPersonListQuery } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { cn } from '../../../ui/cn.ts';
import { useClock } from '../../../ui/domain/useClock.ts';
import { FormRow } from '../../../ui/FormRow.tsx';
import { FieldLabel, formFields } from '../../../ui/fieldLook.tsx';
import { ownOptions } from '../../../ui/form/ownOptions.ts';
import { PlainCustomSelect } from '../../../ui/form/PlainCustomSelect.tsx';
import { PlainInput } from '../../../ui/form/PlainInput.tsx';
import { TreeView } from '../../../ui/form/TreeView.tsx';
import { StyledCheckBox } from '../../../ui/StyledCheckBox.tsx';
import { NativeSelect } from '../../../ui/StyledSelectSmall.tsx';
import { type ChassisSpecInfo, chassisSpecOptions } from './chassis-spec-options.ts';
import type { LayoutDraft } from './layout-draft.ts';

/**
 * The roles do not change while the program runs, so the options are built once for the module.
 */
const roles = ownOptions(Object.values(EnumPersonRole));
/**
 * The options have no `value` attribute, so the browser gives their text, which is the key of the
 * enumeration, to the change handler. The handlers cast that text to the enumeration's type, which
 * holds only while keys and values are the same.
 */
const optionsOf = (values: object) => Object.keys(values).map((value) => <option key={value}>{value}</option>);

/**
 * Null entries and persons without a name are left out, as there would be nothing to show for
 * them. Of a person named "Ann", a null and a person with an empty name, one option is left. Being
 * defined outside the component, the function keeps its identity, so the query need not run the
 * selection again on each render.
 */
const personsOf = ({ people }: GetBasicPersonListQuery) =>
  (people?.items ?? []).filter(notNullish).flatMap(({ _id, name }) => (name ? [{ label: name, value: _id }] : []));

interface LayoutSettingsProps {
  /**
   * In the draft an empty string means that no chassis specification is chosen. The select is
   * given null in its place, and a cleared select is turned back into an empty string.
   */
  draft: LayoutDraft;
  /**
   * The values must be merged into the latest draft, since each call carries a single field.
   */
  onChange: (change: Partial<LayoutDraft>) => void;
  /**
   * While this is undefined the specification select is not drawn at all; an empty list draws it
   * without options.
   */
  chassisSpecs?: readonly ChassisSpecInfo[];
  /**
   * The specification can be chosen only while this is true. Otherwise the select is disabled and
   * its tooltip points to the upgrade.
   */
  isNew: boolean;
  /** What Save has missed. */
  missing?: 'name' | 'chassisSpecID';
}

/** In a narrow window a whole line, since the names are long. */
const wide = 'min-w-0 max-lg:col-span-2';

/** What a layout is called, for which chassis it is made, and who sees it. */
export function LayoutSettings({ draft, onChange, chassisSpecs, isNew, missing }: LayoutSettingsProps) {
  // The clock is not read inside the memo. It stands in the dependencies so that the options are
  // built again when it changes, even if the specifications are the same.
  const clock = useClock();
  const specOptions = useMemo(() => chassisSpecOptions(chassisSpecs ?? []), [chassisSpecs, clock]);
  // Until the list has arrived, or if it cannot be loaded, the users already chosen serve as the
  // options, so the tree still has an entry for each of them.
  const { data: persons = draft.targetUsers } = useGetBasicPersonListQuery(undefined, { select: personsOf });
  return (
    <div className={cn(formFields, 'grid grid-cols-[2fr_2fr_1fr_1fr] items-start gap-x-4 gap-y-2 max-lg:grid-cols-2')}>
      <div className={wide}>
        <PlainInput
          label="SetupSheet Style Name:"
          status={missing === 'name' ? 'error' : 'normal'}
          value={draft.name}
          onChange={(name) => onChange({ name })}
        />
      </div>
      <div className={wide}>
        {chassisSpecs && (
          <PlainCustomSelect
            select="single"
            label="Chassis Specification:"
            options={specOptions}
            valuesNotInOptions="show-value-as-label"
            disabled={!isNew}
            toolTipText={
              isNew ? undefined : 'Specification can only be set if the setup sheet layout is new. Use upgrade spec.'
            }
            status={missing === 'chassisSpecID' ? 'error' : 'normal'}
            value={draft.chassisSpecID || null}
            onChange={(chassisSpecID) => onChange({ chassisSpecID: chassisSpecID ?? '' })}
          />
        )}
      </div>
      <FormRow label="SetupSheet Style Type:">
        <NativeSelect
          size="form"
          value={draft.type}
          onChange={({ target }) => onChange({ type: target.value as EnumSetupSheetStyleType })}
        >
          {optionsOf(EnumSetupSheetStyleType)}
        </NativeSelect>
      </FormRow>
      <FormRow label="Event Type:">
        <NativeSelect
          size="form"
          value={draft.targetEventType}
          onChange={({ target }) => onChange({ targetEventType: target.value as EnumSetupSheetStyleTargetEventType })}
        >
          {optionsOf(EnumSetupSheetStyleTargetEventType)}
        </NativeSelect>
      </FormRow>
      <Labelled text="Target Users:">
        <TreeView
          data={persons}
          label="Target Users"
          value={draft.targetUsers}
          onChange={(targetUsers) => onChange({ targetUsers })}
          overflowSelection
        />
      </Labelled>
      <Labelled text="Target Roles:">
        <TreeView
          data={roles}
          label="Target Roles"
          value={ownOptions(draft.targetRoles)}
          onChange={(chosen) => onChange({ targetRoles: chosen.map(({ value }) => value as EnumPersonRole) })}
          overflowSelection
        />
      </Labelled>
      <StyledCheckBox
        className="mt-5"
        label="Hide Add Part Button"
        checked={draft.hideAddPartButton ?? false}
        onChange={({ target }) => onChange({ hideAddPartButton: target.checked })}
      />
      <StyledCheckBox
        className="mt-5"
        label="Hide Units"
        checked={draft.hideUnits ?? false}
        onChange={({ target }) => onChange({ hideUnits: target.checked })}
      />
    </div>
  );
}

/**
 * This constant stands below its use, which works because `LayoutSettings` reads it only when it
 * renders, after the module has been evaluated. `min-w-0` lets the grid cell become narrower than
 * its content, so a long selection does not widen the column.
 */
const Labelled = ({ text, children }: { text: string; children: ReactNode }) => (
  <div className="min-w-0">
    <FieldLabel>{text}</FieldLabel>
    {children}
  </div>
);
