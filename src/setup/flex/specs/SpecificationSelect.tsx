/*
 * Draws the select for one kind of element, with the kind deciding where the id is stored, which
 * specifications fit and what else changes with them. The stored id and name are matched with the
 * list of the chassis to find the current entry. Options are the former entries followed by the
 * offered ones. On a change, the left choices translate the id, add the dependent values and note
 * what is being replaced.
 */
import { uniqBy } from 'es-toolkit';
import { useMemo } from 'react';
import { pathOf, valueAt } from '../../../api/edits/record-path.ts';
import { versionIn } from '../../../domain/specification-versions.ts';
import { useLatestSetup, useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { FieldNote } from '../FieldHint.tsx';
import { FlexSetupSheetField } from '../FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { fieldPropsOf } from '../plain-fields.tsx';
import type { SpecificationKind } from './specification-kinds.ts';
import { useLeftChoices } from './useLeftChoices.ts';
import { useSpecsOfChassis } from './useSpecsOfChassis.tsx';

/** Chooses which specification of an element is fitted, among those that the setup's chassis has for the place. */
export function SpecificationSelect({ kind, ...props }: LayoutFieldProps & { kind: SpecificationKind }) {
  const { fieldKey } = props;
  // For example, "frontLeft.spring.specification" becomes "frontLeft.spring.specificationID",
  // while a gear key "powertrainCentral.gears.3" becomes
  // "powertrainCentral.gears[gearNumber=3].specificationID".
  const name = kind.savedAt?.(fieldKey) ?? `${fieldKey}ID`;
  const path = useMemo(() => pathOf(name), [name]);
  const storedID: string | null | undefined = useSetupFlexContext(({ carSetup }) => valueAt(carSetup, path));
  // The name lies beside the id, under the same last key without "ID": "specificationID" leads to
  // "specification" and its name.
  const storedName: string | null | undefined = useSetupFlexContext(
    ({ carSetup }) => valueAt(carSetup, [...path.slice(0, -1), path[path.length - 1].replace(/ID$/, '')])?.name,
  );
  const specs = useSpecsOfChassis(kind, fieldKey, storedID, storedName);
  const all = specs?.all;
  // What is fitted shows, also when it is offered no more.
  const chosen = versionIn(all, storedID) ?? (storedID ? { _id: storedID, name: storedName ?? storedID } : undefined);
  const latest = useLatestSetup();
  const left = useLeftChoices({
    idName: name,
    all,
    entry: chosen,
    // Reads the setup when it is called, not when it was rendered, so the values are compared with
    // the latest state.
    below: (id) => kind.below?.(fieldKey, versionIn(all, id as string | null), latest().carSetup, all) ?? {},
    hasPart: kind.hasPart,
  });
  // Kinds without a loading text skip this and show the select at once, with the stored choice as
  // an option.
  if (!specs && kind.loading) return <FieldNote>{kind.loading}</FieldNote>;
  // The current entry goes first so that it wins over a left one with the same id. Those that are
  // offered anyway are removed, or they would be listed twice.
  const former = uniqBy([...(chosen ? [chosen] : []), ...left.entries], ({ _id }) => _id).filter(
    ({ _id }) => !specs?.offered.some((one) => one._id === _id),
  );
  return (
    <FlexSetupSheetField
      {...fieldPropsOf(props)}
      name={name}
      changeKey={kind.changedAt?.(fieldKey)}
      type="select"
      savesChoice
      textAlign="left"
      converter={{ fromServer: (id) => versionIn(all, id as string | null)?._id ?? id, toServer: left.idOf }}
      below={left.valuesWith}
      onSave={left.leave}
    >
      <option value="" />
      {former.map(({ _id, name }) => (
        <option key={_id} value={_id} children={name} />
      ))}
      {specs?.options}
    </FlexSetupSheetField>
  );
}

/** The selector of one kind of element, as the table of field keys takes it. */
export const selectOf = (kind: SpecificationKind) => (props: LayoutFieldProps) => (
  <SpecificationSelect {...props} kind={kind} />
);
