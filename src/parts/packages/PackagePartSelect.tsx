/*
 * Offers the parts that were made to the specifications which the key of an item allows. The key
 * may stand for several specifications, so one query runs for each and the answers are merged into
 * a single list. The form field holds just the id of the part, and its label is looked up in that
 * list.
 */
import { useQueries } from '@tanstack/react-query';
import { useMemo } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetPartsBySpecIdForPackagePageDocument } from '../../api/generated/operations/GetPartsBySpecIdForPackagePage.ts';
import { present } from '../../domain/guards.ts';
import { SearchSelect } from '../../ui/SearchSelect.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { specificationsOfPartKey } from './package-choices.ts';
import type { PackageChassisSpec } from './package-keys.ts';

interface PackagePartSelectProps {
  name: string;
  path: string;
  chassisSpec: PackageChassisSpec;
  disabled: boolean;
}

/** Chooses the part that a package builds in. */
export function PackagePartSelect({ name, path, chassisSpec, disabled }: PackagePartSelectProps) {
  const { value, onChange } = useStatefulField(name);
  const specificationIDs = useMemo(() => specificationsOfPartKey(path, chassisSpec), [path, chassisSpec]);
  // useQueries takes a list of changing length, which a query hook called in a loop could not.
  const { parts, isLoading } = useQueries({
    queries: specificationIDs.map((specID) => ({
      queryKey: ['GetPartsBySpecIdForPackagePage', { specID }],
      queryFn: fetcher(GetPartsBySpecIdForPackagePageDocument, { specID }),
    })),
    // Parts that have already come are offered while others still load; an unanswered query adds
    // undefined.
    combine: (answers) => ({
      parts: answers.map(({ data }) => data?.partsAdvancedFilter?.items),
      isLoading: answers.some((answer) => answer.isLoading),
    }),
  });
  const options = useMemo(
    () => parts.flatMap(present).map(({ _id, reference }) => ({ label: reference ?? '', value: _id })),
    [parts],
  );
  const chosen = options.find((option) => option.value === value);
  // Keeps a stored id visible when no option has it. The label stays blank during loading, as the
  // part may still turn up.
  const missing = { label: isLoading ? '' : 'A part that is not in use any more', value };
  return (
    <SearchSelect
      condensed
      aria-label="Part"
      options={options}
      value={value ? (chosen ?? missing) : null}
      isLoading={isLoading}
      isDisabled={disabled}
      onChange={(option) => option && onChange(option.value)}
    />
  );
}
