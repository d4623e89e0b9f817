import { useMemo } from 'react';
import { pathOf, valueAt } from '../../../api/edits/record-path.ts';
import { versionIn } from '../../../domain/specification-versions.ts';
import type { ServerValue } from '../../../domain/values.ts';
import { useLatestSetup, useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { FieldNote } from '../FieldHint.tsx';
import { FlexSetupSheetField } from '../FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { fieldPropsOf } from '../plain-fields.tsx';
import type { SpecificationKind } from './specification-kinds.ts';
import { useOldPartRemoval } from './useOldPartRemoval.ts';
import { useSpecsOfChassis } from './useSpecsOfChassis.tsx';

/** Chooses which specification of an element is fitted, among those that the setup's chassis has for the place. */
export function SpecificationSelect({ kind, ...props }: LayoutFieldProps & { kind: SpecificationKind }) {
  const { fieldKey } = props;
  const name = kind.savedAt?.(fieldKey) ?? `${fieldKey}ID`;
  const path = useMemo(() => pathOf(name), [name]);
  const storedID: string | null | undefined = useSetupFlexContext(({ carSetup }) => valueAt(carSetup, path));
  const storedName: string | null | undefined = useSetupFlexContext(
    ({ carSetup }) => valueAt(carSetup, [...path.slice(0, -1), path[path.length - 1].replace(/ID$/, '')])?.name,
  );
  const specs = useSpecsOfChassis(kind, fieldKey);
  const all = specs?.all;
  const converter = useMemo(
    () => ({ fromServer: (id: ServerValue) => versionIn(all, id as string | null)?._id ?? id }),
    [all],
  );
  const removeOldPart = useOldPartRemoval(name);
  const latest = useLatestSetup();
  if (!specs && kind.loading) return <FieldNote>{kind.loading}</FieldNote>;
  // What is fitted shows, also when it is offered no more.
  const chosen = versionIn(all, storedID) ?? (storedID ? { _id: storedID, name: storedName ?? storedID } : undefined);
  const former = specs?.offered.some(({ _id }) => _id === chosen?._id) ? undefined : chosen;
  return (
    <FlexSetupSheetField
      {...fieldPropsOf(props)}
      name={name}
      changeKey={kind.changedAt?.(fieldKey)}
      type="select"
      savesChoice
      textAlign="left"
      converter={converter}
      below={(id) => kind.below?.(fieldKey, versionIn(all, id as string | null), latest().carSetup) ?? {}}
      onSave={kind.hasPart ? removeOldPart : undefined}
    >
      <option value="" />
      {former && <option value={former._id}>{former.name}</option>}
      {specs?.options}
    </FlexSetupSheetField>
  );
}

/** The selector of one kind of element, as the table of field keys takes it. */
export const selectOf = (kind: SpecificationKind) => (props: LayoutFieldProps) => (
  <SpecificationSelect {...props} kind={kind} />
);
