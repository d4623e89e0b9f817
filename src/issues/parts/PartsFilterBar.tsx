/*
 * Draws the fields that narrow a list of parts and reports each change as a partial filter, which
 * the owner of the filter merges into the whole. The text fields hold their own text and report it
 * on leaving the field or on Enter, while the selects and checkboxes show the filter passed in and
 * report at once. The options of both selects come from one query, whose answer is split by type
 * name. A field that is emptied reports undefined, which overwrites the earlier value in the
 * merge.
 */
import { type FocusEvent, type KeyboardEvent, useMemo } from 'react';
import { useGetUserEnumsForPartTypeQuery } from '../../api/generated/operations/GetUserEnumsForPartType.ts';
import type { GetUserEnumsForPartTypeQuery } from '../../api/generated/types.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { StyledSelect } from '../../ui/stateful-form/StyledSelect.tsx';

/** What narrows the parts, as the server takes it. */
export interface PartsFilter {
  partReference?: string;
  partNumber?: string;
  manufacturerSerialNumber?: string;
  partType?: string;
  userEnumPartStatusID?: string;
  /**
   * Absent means that nobody has set it yet; unticking the box stores false, not undefined.
   */
  userEnumPartStatusActive?: boolean;
  hideDummyParts: boolean;
}

/**
 * The const assertion keeps the names as literals, so that each can serve as a key of PartsFilter.
 */
const texts = [
  ['partReference', 'Part Ref.'],
  ['partNumber', 'Part #'],
  ['manufacturerSerialNumber', 'Manufacturer Serial'],
] as const;

/**
 * Drops null entries, those without an _id and those without a name. Setting the name again tells
 * the type checker that it is no longer nullable.
 */
const enumsOf = ({ userEnums }: GetUserEnumsForPartTypeQuery) =>
  (userEnums?.items ?? []).flatMap((entry) =>
    entry && '_id' in entry && entry.name ? { ...entry, name: entry.name } : [],
  );

interface PartsFilterBarProps {
  filter: PartsFilter;
  change: (changed: Partial<PartsFilter>) => void;
  /** Only administrators may look at parts that are out of use. */
  onlyActive?: boolean;
}

export function PartsFilterBar({ filter, change, onlyActive }: PartsFilterBarProps) {
  // Until the answer is there, the selects offer just their blank option.
  const { data = [] } = useGetUserEnumsForPartTypeQuery(undefined, { select: enumsOf });
  // The order of the two type names decides which list lands in types and which in statuses.
  const [types, statuses] = useMemo(
    () =>
      ['UserEnumPartType', 'UserEnumPartStatus'].map((kind) => data.filter(({ __typename }) => __typename === kind)),
    [data],
  );
  // The blank option has the value '', which is reported as undefined, so choosing it lifts the
  // restriction. The other way round, a missing value shows as the blank option.
  const select = (name: 'partType' | 'userEnumPartStatusID', label: string, options: typeof data) => (
    <StyledSelect
      label={label}
      value={filter[name] ?? ''}
      onChange={({ target }) => change({ [name]: target.value || undefined })}
    >
      <option value="" />
      {options.map((option) => (
        <option key={option._id} value={option._id}>
          {option.name}
        </option>
      ))}
    </StyledSelect>
  );
  return (
    <div className="flex flex-col gap-2">
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-5">
        {texts.map(([name, label]) => {
          // Typing ' A12 ' into the first field reports { partReference: 'A12' }; spaces alone
          // report undefined and so lift the restriction.
          const apply = ({ currentTarget }: FocusEvent<HTMLInputElement> | KeyboardEvent<HTMLInputElement>) =>
            change({ [name]: currentTarget.value.trim() || undefined });
          // The input is uncontrolled: it starts empty whatever the filter holds, and later
          // changes of the filter don't reach its text.
          return (
            <StyledInput
              key={name}
              label={label}
              defaultValue=""
              onBlur={apply}
              onKeyDown={(event) => {
                // Other keys only edit the text; the filter waits for Enter or for the focus to
                // leave.
                if (event.key !== 'Enter') return;
                // It would save the form around it.
                event.preventDefault();
                apply(event);
              }}
            />
          );
        })}
        {select('partType', 'Part Type', types)}
        {select('userEnumPartStatusID', 'Part Status', statuses)}
      </div>
      <div className="flex flex-wrap gap-4">
        <StyledCheckBox
          label="Active"
          checked={!!filter.userEnumPartStatusActive}
          disabled={onlyActive && !hasRequiredRoles(['ADMIN'])}
          tooltip={onlyActive ? 'Only allowed to show non-active parts in this list if you are admin.' : undefined}
          onChange={({ target }) => change({ userEnumPartStatusActive: target.checked })}
        />
        <StyledCheckBox
          label="Hide dummy parts"
          checked={filter.hideDummyParts}
          onChange={({ target }) => change({ hideDummyParts: target.checked })}
        />
      </div>
    </div>
  );
}
