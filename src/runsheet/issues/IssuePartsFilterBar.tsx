/*
 * Lets a person put together a filter for parts and hands it over on Apply. Each input writes into
 * a draft kept here, so the caller's filter, and with it the query, stays as it was while someone
 * types. The same query fills both selects, and the box for active parts also decides which
 * statuses are offered.
 */
import { type ChangeEvent, useState } from 'react';
import { useGetPartTypeUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartTypeUserEnumsForPartEditPage.ts';
import { type ChoiceChain, withCleared } from '../../domain/choice-chain.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { StyledInput } from '../../ui/older-form/StyledInput.tsx';
import { StyledSelect } from '../../ui/older-form/StyledSelect.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { noPartsFilter, type PartsFilter } from './parts-filter.ts';

type UserEnum = { _id?: string; name?: string | null; active?: boolean | null } | null;

/**
 * The blank first entry stands for no choice. Null entries and those without an ID are skipped,
 * since an ID is needed both as key and as value.
 */
const Options = ({ of }: { of?: readonly UserEnum[] | null }) => (
  <>
    <option value="" />
    {of?.map(
      (entry) =>
        entry?._id && (
          <option key={entry._id} value={entry._id}>
            {entry.name}
          </option>
        ),
    )}
  </>
);

/**
 * The chosen status depends on the active box: once the box changes, the list of statuses does
 * too, and an earlier choice may no longer be in it.
 */
const chain: ChoiceChain<PartsFilter> = {
  nothing: noPartsFilter,
  below: { userEnumPartStatusActive: ['userEnumPartStatusID'] },
};

/** Nothing is read again before one applies what is chosen here. */
export function IssuePartsFilterBar({ onApply }: { onApply: (filter: PartsFilter) => void }) {
  const [filter, setFilter] = useState(noPartsFilter);
  // Enables Apply. It tells that something was touched, not that the draft differs: typing a
  // letter and removing it again leaves the button enabled.
  const [hasChanged, setHasChanged] = useState(false);
  const { data } = useGetPartTypeUserEnumsForPartEditPageQuery({});
  const statuses = data?.partStatusEnums?.items as UserEnum[] | undefined;

  // The result of withCleared is spread last, so that what it resets wins over the values in the
  // draft.
  const change = (values: Partial<PartsFilter>) => {
    setFilter({ ...filter, ...withCleared(chain, values) });
    setHasChanged(true);
  };
  const text = (name: 'userEnumPartTypeID' | 'userEnumPartStatusID' | 'partReference' | 'partNumber') => ({
    value: filter[name],
    onChange: ({ target }: ChangeEvent<HTMLInputElement | HTMLSelectElement>) => change({ [name]: target.value }),
  });
  // Flips the value in the draft and does not read the event.
  const box = (name: 'hideDummyParts' | 'userEnumPartStatusActive') => ({
    checked: filter[name],
    onChange: () => change({ [name]: !filter[name] }),
  });
  // Hands over the whole filter, not just the changes, so the caller can replace its own.
  const apply = () => {
    onApply(filter);
    setHasChanged(false);
  };
  // With the active box ticked, one active and one inactive status give one option; unticked, they
  // give two. Without the ADMIN role the box is disabled, and the value stays at the true it
  // starts with.
  return (
    <fieldset>
      <legend className="pb-1 font-semibold text-strong">Filter:</legend>
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-4">
        <StyledSelect label="User part type" {...text('userEnumPartTypeID')}>
          <Options of={data?.partTypeEnums?.items as UserEnum[] | undefined} />
        </StyledSelect>
        <StyledInput label="Part reference" {...text('partReference')} />
        <StyledInput label="Part number" {...text('partNumber')} />
        <StyledSelect label="User part status" {...text('userEnumPartStatusID')}>
          <Options of={statuses?.filter((status) => status?.active || !filter.userEnumPartStatusActive)} />
        </StyledSelect>
      </div>
      <div className="flex flex-wrap items-center gap-4 pt-2">
        <StyledCheckBox label="Hide dummy parts" {...box('hideDummyParts')} />
        <StyledCheckBox
          label="Show active parts only"
          tooltip="Only allowed to show non-active parts in this list if you are admin."
          disabled={!hasRequiredRoles(['ADMIN'])}
          {...box('userEnumPartStatusActive')}
        />
        <Button disabled={!hasChanged} onClick={apply}>
          Apply
        </Button>
      </div>
    </fieldset>
  );
}
