/*
 * Provides the fields for a setup's title and for the chassis version it belongs to. The form
 * itself stores only the version; the spec is a step on the way that narrows the list of versions.
 * It is therefore derived from the form's version until the person picks one, and from local state
 * after that.
 */
import { useState } from 'react';
import { useGetChassisSpecsForCarSetupCreateModalQuery } from '../../api/generated/operations/GetChassisSpecsForCarSetupCreateModal.ts';
import type { GetChassisSpecsForCarSetupCreateModalQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { versionText } from '../../domain/version-text.ts';
import { timeLocale } from '../../frame/base/timeLocale.ts';
import { RecordOptions } from '../../records/RecordOptions.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledSelect } from '../../ui/stateful-form/StyledSelect.tsx';

/**
 * Filtering makes a new array, so the sort doesn't reorder the data in the query cache. Entries
 * without an `_id` are dropped, as they couldn't be chosen.
 */
const itemsOf = ({ specifications }: GetChassisSpecsForCarSetupCreateModalQuery) =>
  (specifications?.items ?? [])
    .filter(notNullish)
    .filter((spec) => '_id' in spec)
    .sort(sortByName);
type Iteration = NonNullable<NonNullable<ReturnType<typeof itemsOf>[number]['iterations']>[number]>;

/**
 * A missing or unreadable date gives NaN, which becomes 0 and so sorts behind later dates. NaN
 * itself would make the comparison unreliable.
 */
const releaseOf = ({ releaseDate }: Iteration) => Date.parse(releaseDate ?? '') || 0;

/** What is still being worked on, then the newest release. */
const newestFirst = (iterations: readonly (Iteration | null)[]) =>
  iterations
    .filter(notNullish)
    .sort((a, b) => Number(a.released ?? false) - Number(b.released ?? false) || releaseOf(b) - releaseOf(a));

/**
 * The date fields are taken out first, and what remains of the iteration goes to `versionText`.
 */
function textOf({ releaseDate, decommissioned, ...version }: Iteration) {
  const time = releaseDate ? new Date(releaseDate).toLocaleString(timeLocale(), { hourCycle: 'h23' }) : 'Unreleased';
  return `Released: ${time} - Version ${versionText(version)} ${decommissioned ? '(Decommissioned)' : ''}`;
}

/** The title of a new setup, and the version of the car that it is for. */
export function NewSetupFormFields() {
  useClock();
  const { data: specs = [] } = useGetChassisSpecsForCarSetupCreateModalQuery(undefined, { select: itemsOf });
  const version = useStatefulField('chassisSpecID');
  // Undefined means that nobody has picked a spec yet, which differs from the empty string of the
  // blank choice: that one matches no spec and empties the list of versions.
  const [chosenID, setChosenID] = useState<string>();
  // The form may have a version from before.
  const spec = specs.find(({ _id, iterations }) =>
    chosenID === undefined ? iterations?.some((one) => one?._id === version.value) : _id === chosenID,
  );
  return (
    <>
      <InputFormField name="title" label="Title" required />
      <StyledSelect
        label="Chassis Spec"
        canFail
        value={spec?._id ?? ''}
        onChange={({ target }) => {
          // The choice has to be remembered here, because clearing the version removes the only
          // other clue to the spec.
          setChosenID(target.value);
          // The old version belongs to the former spec. Left in place, the form would hold an id
          // that the new list doesn't offer.
          version.onChange('');
        }}
      >
        <RecordOptions records={specs} />
      </StyledSelect>
      <InputFormField as="select" name="chassisSpecID" label="Version" required>
        <option value="" />
        {newestFirst(spec?.iterations ?? []).map((iteration) => (
          <option key={iteration._id} value={iteration._id} disabled={!!iteration.decommissioned}>
            {textOf(iteration)}
          </option>
        ))}
      </InputFormField>
    </>
  );
}
