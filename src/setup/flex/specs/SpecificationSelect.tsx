import { useMemo } from 'react';
import { pathOf, valueAt } from '../../../api/edits/record-path.ts';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { FieldNote } from '../FieldHint.tsx';
import { FlexSetupSheetField } from '../FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { fieldPropsOf } from '../plain-fields.tsx';
import type { OfferedSpec } from './offered-specs.ts';
import type { SpecificationKind } from './specification-kinds.ts';
import { useOldPartRemoval } from './useOldPartRemoval.ts';
import { useSpecsOfChassis } from './useSpecsOfChassis.tsx';

/** Chooses which specification of an element is fitted, among those that the setup's chassis has for the place. */
export function SpecificationSelect({ kind, ...props }: LayoutFieldProps & { kind: SpecificationKind }) {
  const { fieldKey } = props;
  const name = kind.savedAt?.(fieldKey) ?? `${fieldKey}ID`;
  const path = useMemo(() => pathOf(name), [name]);
  const chosenID: string | null | undefined = useSetupFlexContext(({ carSetup }) => valueAt(carSetup, path));
  const specs = useSpecsOfChassis(kind, fieldKey);
  const removeOldPart = useOldPartRemoval(name);
  if (!specs && kind.loading) return <FieldNote>{kind.loading}</FieldNote>;
  // What is fitted shows, also when it is offered no more.
  const isChosen = ({ _id }: OfferedSpec) => _id === chosenID;
  const former = specs?.offered.some(isChosen) ? undefined : specs?.all.find(isChosen);
  return (
    <FlexSetupSheetField
      {...fieldPropsOf(props)}
      name={name}
      changeKey={kind.changedAt?.(fieldKey)}
      type="select"
      savesChoice
      textAlign="left"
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
