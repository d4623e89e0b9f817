/*
 * Picks the specification of a new part in two steps: first a version of a chassis specification,
 * then one of the part specifications offered for it. The chassis is local state and only decides
 * which options are loaded, while the form holds specificationID alone. A change of chassis leaves
 * that field as it is. The hook at the end therefore fetches a chosen specification that the
 * current options lack and adds it to them.
 */
import { useMemo, useState } from 'react';
import { useWatch } from 'react-hook-form';
import { useGetChassisSpecsForPartDetailFieldsQuery } from '../../api/generated/operations/GetChassisSpecsForPartDetailFields.ts';
import { useGetPartSpecsForChassisSpecForPartDetailFieldsQuery } from '../../api/generated/operations/GetPartSpecsForChassisSpecForPartDetailFields.ts';
import { useGetSpecificationByIdQuery } from '../../api/generated/operations/GetSpecificationById.ts';
import { present } from '../../domain/guards.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import { chassisSpecVersions, partSpecsByKind } from './chassis-spec-versions.ts';
import type { PartControl } from './part-control.ts';

interface PartDetailSpecSelectProps {
  control: PartControl;
  /** The one to start from. */
  chassisSpecID?: string | null;
}

/**
 * Taken from the functions that build the option trees, so the casts of the query answers below
 * follow when their parameters change.
 */
type ChassisSpecs = Parameters<typeof chassisSpecVersions>[0];
type PartSpecs = Parameters<typeof partSpecsByKind>[0];
/**
 * Shared as the default for missing options: a new array on each render would make useWithChosen
 * compute its result again every time.
 */
const none: SelectOption[] = [];

/** To what a new part is made: a specification of the chosen version of a chassis. */
export function PartDetailSpecSelect({ control, chassisSpecID: first = null }: PartDetailSpecSelectProps) {
  // The prop counts for the first render only; a later change of it doesn't move the selection.
  const [chassisSpecID, setChassisSpecID] = useState(first);
  const { data: chassisSpecs } = useGetChassisSpecsForPartDetailFieldsQuery(undefined, {
    select: ({ specifications }) => chassisSpecVersions(present(specifications?.items) as ChassisSpecs),
  });
  // Loads again for each chosen chassis version and stays off until there is one. Until data
  // arrives the options are the shared empty list.
  const { data: offered = none, isFetching } = useGetPartSpecsForChassisSpecForPartDetailFieldsQuery(
    { chassisSpecID: chassisSpecID ?? '' },
    {
      enabled: !!chassisSpecID,
      select: ({ specifications }) => partSpecsByKind(present(specifications?.items) as PartSpecs),
    },
  );
  // Watched, not just read, so that a new choice renders this again: both the added option and the
  // background that marks an empty field depend on it.
  const specificationID: string | null = useWatch({ control, name: 'specificationID' });
  const options = useWithChosen(offered, specificationID, isFetching);

  return (
    <div className="grid grid-cols-2 gap-2 border-b border-line-soft pb-3">
      <h2 className="col-span-2 font-semibold text-strong">Specification:</h2>
      {chassisSpecs ? (
        <PlainCustomSelect
          select="single"
          label="Chassis Specification"
          options={chassisSpecs}
          selectionDisplayLabel="selecteds-and-ancestors"
          value={chassisSpecID ?? undefined}
          onChange={setChassisSpecID}
        />
      ) : (
        <div />
      )}
      <SelectFieldSingle
        control={control}
        name="specificationID"
        rules={{ required: 'Required: please select a part specification' }}
        label="Part Specification"
        nullable={{ label: '' }}
        options={options}
        loading={isFetching}
        emptyMessage={chassisSpecID ? undefined : 'Please select a chassis spec first'}
        toolTipText={
          chassisSpecID ? 'Required: please select a part specification' : 'Please select a chassis spec first'
        }
        inputWrapperClassName={specificationID ? undefined : 'bg-error-soft'}
      />
    </div>
  );
}

/** A specification that was chosen under another chassis stays chosen, so the select names it. */
function useWithChosen(offered: SelectOption[], chosenID: string | null, isFetching: boolean) {
  // Waits for the fetch to end, as before that a chosen id could seem missing merely because its
  // list isn't there yet. The top level of the options holds kinds, so the id is sought among
  // their children. With no chassis chosen the list is empty and nothing is fetching, so an id
  // that is already set counts as missing too.
  const isMissing =
    !!chosenID && !isFetching && !offered.some(({ children }) => children?.some(({ value }) => value === chosenID));
  // Asks for the single record only when the options can't name it, so the usual choice costs no
  // extra request.
  const { data } = useGetSpecificationByIdQuery({ id: chosenID ?? '' }, { enabled: isMissing });
  const specification = data?.specification;
  // Not each type of specification in the answer need have a name; without one no option is added.
  const name = specification && 'name' in specification ? specification.name : undefined;
  // The added option comes first and stands outside the kinds. If there is nothing to add, the
  // offered array itself is returned, so its identity is kept.
  return useMemo(
    () =>
      isMissing && name
        ? [{ label: `${name} (of another chassis specification)`, value: chosenID }, ...offered]
        : offered,
    [isMissing, name, chosenID, offered],
  );
}
