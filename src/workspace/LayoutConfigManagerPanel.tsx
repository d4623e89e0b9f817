/*
 * Shows the saved layouts of the page in a table, where the roles and users that each is meant for
 * can be changed. The panel loads the layouts and the people, and passes the people to the rows as
 * options. Each row holds its own unsaved changes and saves them by itself, so saving one leaves
 * what is pending in the others.
 */
import { useMemo, useState } from 'react';
import { EnumPersonRole } from '../api/generated/enumerations/EnumPersonRole.ts';
import { useGetBasicPersonListQuery } from '../api/generated/operations/GetBasicPersonList.ts';
import { notNullish } from '../domain/guards.ts';
import { IconButton } from '../ui/Button.tsx';
import { DataState } from '../ui/DataState.tsx';
import { PlainCustomSelect } from '../ui/form/PlainCustomSelect.tsx';
import type { SelectOption } from '../ui/form/selectOptions.ts';
import { Save } from '../ui/icons.ts';
import { useFlexLayoutContext } from './FlexLayoutContext.ts';
import { type LayoutDetails, type SavedLayout, useEditLayout, useSavedLayouts } from './saved-layouts.ts';

const roles: SelectOption<EnumPersonRole>[] = Object.values(EnumPersonRole).map((role) => ({
  label: role,
  value: role,
}));
const heads = ['Name', 'Author', 'Status', 'Role', 'Target Users', 'Actions'];

/** For whom the saved layouts of the page are meant. */
export function LayoutConfigManagerPanel() {
  const { data, isError } = useSavedLayouts(useFlexLayoutContext((layout) => layout.intendedFor));
  const { data: persons } = useGetBasicPersonListQuery();
  // People without a name are left out of the options. Where such a person is already a target,
  // the select shows the id instead, through `valuesNotInOptions`.
  const people = useMemo(
    () =>
      (persons?.people?.items ?? [])
        .filter(notNullish)
        .flatMap(({ _id, name }) => (name ? [{ label: name, value: _id }] : [])),
    [persons],
  );
  // Loading, failure and an empty list all end here, so the table has at least one row.
  if (!data?.length) return <DataState data={data} isError={isError} empty="No saved layouts yet" />;
  return (
    <div className="h-full overflow-auto p-2">
      <table className="w-full min-w-160">
        <thead className="text-left text-xs text-muted">
          <tr>
            {heads.map((head) => (
              <th key={head} scope="col" className="h-6 border-b border-line px-2 font-medium">
                {head}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {data.map((layout) => (
            <LayoutConfigManagerRow key={layout._id} layout={layout} people={people} />
          ))}
        </tbody>
      </table>
    </div>
  );
}

const cell = 'border-b border-line-soft px-2 py-1';

function LayoutConfigManagerRow({ layout, people }: { layout: SavedLayout; people: SelectOption[] }) {
  // `question` has to be drawn by the row, which does so beside the save button.
  const { save, isPending, question } = useEditLayout(layout);
  // What isn't changed here follows the others.
  const [changes, setChanges] = useState<{ targetRoles?: EnumPersonRole[]; targetUserIDs?: string[] }>({});
  // The layout that the changes started from. It follows `layout` while nothing is changed and
  // stands still from the first change on, so `save` gets the state the person began with even if
  // a newer one has been loaded meanwhile.
  const [opened, setOpened] = useState<LayoutDetails>(layout);
  // Counts the fields that were touched, not real differences: choosing the old roles again still
  // leaves the row changed.
  const isChanged = Object.keys(changes).length > 0;
  // Setting state during rendering makes React run the row again at once. The comparison ends this
  // after one more pass, since `opened` is `layout` by then.
  if (!isChanged && opened !== layout) setOpened(layout);
  // Changes are dropped only if they were saved and nothing was chosen meanwhile. If roles are
  // sent and a user is picked before the answer, `newest` is another object than `changes`, so
  // both fields stay for the next save. A failed or declined save keeps them too.
  const saveChanges = () =>
    save(opened, changes).then(
      (isSaved) => isSaved && setChanges((newest) => (newest === changes ? {} : newest)),
      () => {},
    );
  return (
    <tr>
      <td className={cell}>{layout.name}</td>
      <td className={cell}>{people.find(({ value }) => value === layout.authorID)?.label}</td>
      <td className={cell}>{layout.isPublic ? 'Public' : 'Private'}</td>
      <td className={`${cell} w-1/4`}>
        <PlainCustomSelect
          select="multiple"
          enableSearch
          aria-label={`Roles of ${layout.name}`}
          options={roles}
          value={changes.targetRoles ?? (layout.targetRoles ?? []).filter(notNullish)}
          onChoose={(targetRoles) => setChanges({ ...changes, targetRoles })}
        />
      </td>
      <td className={`${cell} w-1/4`}>
        <PlainCustomSelect
          select="multiple"
          enableSearch
          aria-label={`Target users of ${layout.name}`}
          options={people}
          value={changes.targetUserIDs ?? (layout.targetUserIDs ?? []).filter(notNullish)}
          valuesNotInOptions="show-value-as-label"
          onChoose={(targetUserIDs) => setChanges({ ...changes, targetUserIDs })}
        />
      </td>
      <td className={cell}>
        <IconButton
          icon={Save}
          label={`Save targets of ${layout.name}`}
          disabled={isPending || !isChanged}
          onClick={saveChanges}
        />
        {question}
      </td>
    </tr>
  );
}
