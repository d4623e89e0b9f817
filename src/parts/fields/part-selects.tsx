/*
 * Renders the dropdowns of a part's form, each bound through `control` to one field of it. Apart
 * from the eligible events, which come from an enumeration, the choices are loaded with generated
 * queries, whose `select` reshapes the answer before the component sees it. Until data is there, a
 * select gets an empty list and still renders. The status select also watches its own field, so
 * that a read-only checkbox can follow the choice.
 */
import { useWatch } from 'react-hook-form';
import { EnumPartEligibleEventTypes } from '../../api/generated/enumerations/EnumPartEligibleEventTypes.ts';
import { useGetLocationsForPartEditPageQuery } from '../../api/generated/operations/GetLocationsForPartEditPage.ts';
import { useGetManufacturersForPartEditPageQuery } from '../../api/generated/operations/GetManufacturersForPartEditPage.ts';
import { useGetPartStatusUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartStatusUserEnumsForPartEditPage.ts';
import { useGetPartTypeUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartTypeUserEnumsForPartEditPage.ts';
import { useGetTeamsForPartsPageQuery } from '../../api/generated/operations/GetTeamsForPartsPage.ts';
import { present } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { PlainBase } from '../../ui/form/PlainBase.tsx';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { SelectFieldMultiple, SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import { besideLabel, type PartControl } from './part-control.ts';
import { partStatuses, partTypeOptions } from './part-enums.ts';

interface Named {
  _id: string;
  name: string | null;
}
type Props = { control: PartControl };

/**
 * One shared array instead of a new `[]` at each render, so that the options keep their identity
 * while a query has no data.
 */
const none: SelectOption[] = [];

/**
 * Keeps the order of the records; sorting is up to the caller. A record without a name stays
 * selectable with an empty label: `{ _id: '7', name: null }` becomes `{ label: '', value: '7' }`.
 */
export const namedOptions = (records: readonly (Named | null)[] | null | undefined): SelectOption[] =>
  present(records).map(({ _id, name }) => ({ label: name ?? '', value: _id }));

/**
 * For the single selects that can be set back to nothing. The location select does without it,
 * because it brings an entry of its own for that.
 */
const single = { ...besideLabel, enableSearch: true, nullable: { label: '' } } as const;

export function PartDetailManufacturerSelect({ control }: Props) {
  const { data = none } = useGetManufacturersForPartEditPageQuery(undefined, {
    // Null entries go first, since the comparison reads names. `toSorted` returns a new array and
    // leaves its input in place.
    select: ({ manufacturers }) => namedOptions(present(manufacturers?.items).toSorted(sortByName)),
  });
  return <SelectFieldSingle {...single} control={control} name="manufacturerID" label="Manufacturer:" options={data} />;
}

export function PartDetailUserPartTypeSelect({ control }: Props) {
  // `isPending` separates "still loading" from "there are none": both leave the list empty, but
  // only the first replaces the usual message.
  const { data = none, isPending } = useGetPartTypeUserEnumsForPartEditPageQuery(undefined, {
    select: partTypeOptions,
  });
  return (
    <SelectFieldSingle
      {...single}
      control={control}
      name="userEnumPartTypeID"
      label="User Part Type:"
      options={data}
      emptyMessage={isPending ? 'Loading...' : undefined}
    />
  );
}

export function PartDetailTeamsSelect({ control }: Props) {
  // After a failed load the field is disabled, so that the team ids in the form are not edited
  // against a list that may lack them.
  const {
    data = none,
    isLoading,
    isError,
  } = useGetTeamsForPartsPageQuery(undefined, {
    select: ({ teams }) => namedOptions(present(teams?.items).toSorted(sortByName)),
  });
  return (
    <SelectFieldMultiple
      {...besideLabel}
      control={control}
      name="teamIDs"
      label="Teams:"
      options={data}
      multipleBadgesLayout="multi-line"
      loading={isLoading}
      disabled={isError}
    />
  );
}

export function PartDetailLocationSelect({ control }: Props) {
  const { data = none } = useGetLocationsForPartEditPageQuery(undefined, {
    // Locations stay in the order of the answer. The "Select" entry is part of the loaded options,
    // so it is missing too until the query has data.
    select: ({ locations }) => [{ label: 'Select', value: '' }, ...namedOptions(locations?.items)],
  });
  return (
    <SelectFieldSingle
      {...besideLabel}
      enableSearch
      control={control}
      name="locationID"
      label="Location:"
      options={data}
    />
  );
}

/**
 * The enumeration's values serve as labels as well. The filter bar of the parts list offers the
 * same options.
 */
export const eligibleEventOptions: SelectOption<EnumPartEligibleEventTypes>[] = Object.values(
  EnumPartEligibleEventTypes,
).map((value) => ({ label: value, value }));

export const PartDetailEligibleEventSelect = ({ control }: Props) => (
  <SelectFieldSingle
    {...single}
    control={control}
    name="eligibleEventTypes"
    label="Eligible Events:"
    options={eligibleEventOptions}
  />
);

/** Whether a part may be used follows from its status. */
export function PartDetailStatusSelect({ control }: Props) {
  // The statuses are kept whole here and become options only further down, because the checkbox
  // needs `active`, which an option does not carry.
  const { data: statuses = [] } = useGetPartStatusUserEnumsForPartEditPageQuery(undefined, { select: partStatuses });
  // Subscribes to the field, so the checkbox changes with the selection and not only after saving.
  // No status, or one that is not in the loaded list, shows as not active.
  const statusID: string | null = useWatch({ control, name: 'partStatus.userEnumPartStatusID' });
  return (
    <PlainBase {...besideLabel} labelOnly label="Status / Comment:" className="items-center">
      <PlainCheckbox
        label="Active"
        labelPosition="after"
        disabled
        className="mr-2 w-fit shrink-0"
        value={!!statuses.find(({ _id }) => _id === statusID)?.active}
      />
      <SelectFieldSingle
        enableSearch
        nullable={single.nullable}
        control={control}
        name="partStatus.userEnumPartStatusID"
        aria-label="Status"
        options={namedOptions(statuses)}
      />
    </PlainBase>
  );
}
