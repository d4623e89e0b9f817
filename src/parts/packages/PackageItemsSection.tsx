/*
 * Shows the items of a package as a table inside the package form, where rows are added, edited
 * and removed. The chassis specification is fetched by the id that the form holds, and its keys
 * become the tree that the rows share. Each row gets its place in the field array, so that adding,
 * removing and clearing all work on the same form state. A published package locks the buttons
 * here, and the rows are told of it too.
 */
import { useMemo, useState } from 'react';
import { useFieldArray } from 'react-hook-form';
import { useGetChassisSpecForPackageEditPageQuery } from '../../api/generated/operations/GetChassisSpecForPackageEditPage.ts';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { Plus } from '../../ui/icons.ts';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { PackageItemRow } from './PackageItemRow.tsx';
import type { PackageForm } from './package-form.ts';
import { packageKeys } from './package-keys.ts';

/** What the package sets, by the keys that its chassis specification offers. */
export function PackageItemsSection({ isPublished }: { isPublished: boolean }) {
  const chassisSpecID: string = useStatefulField('chassisSpecID').value;
  // Without a chosen chassis there is no id to ask for, so the query waits.
  const { data } = useGetChassisSpecForPackageEditPageQuery({ id: chassisSpecID }, { enabled: !!chassisSpecID });
  const specification = data?.specification;
  // The answer is a union in which customSpecs marks the chassis specification; one of another
  // kind ends as undefined and hides the section.
  const chassisSpec = specification && 'customSpecs' in specification ? specification : undefined;
  const tree = useMemo(() => (chassisSpec ? packageKeys(chassisSpec) : []), [chassisSpec]);
  const { fields, append, remove, replace } = useFieldArray<PackageForm>({ name: 'items' });
  const [isAsked, setAsked] = useState(false);
  // Stands after the hooks, since React needs them in the same order on every render, also while
  // the answer is on its way.
  if (!chassisSpecID || !chassisSpec) return null;
  return (
    <section aria-labelledby="package-items" className="mt-2 flex flex-col gap-2">
      <div className="flex items-center gap-2">
        <h2 id="package-items" className="text-md font-semibold text-strong">
          Package Items:
        </h2>
        <Button icon={Plus} disabled={isPublished} onClick={() => append({ path: '', value: null })}>
          Add
        </Button>
        <Button disabled={isPublished || !fields.length} onClick={() => setAsked(true)}>
          Clear all
        </Button>
      </div>
      <table className="w-full table-fixed border border-line">
        <thead className="bg-surface text-left text-xs text-muted">
          <tr className="[&>th]:h-6 [&>th]:border-b [&>th]:border-line [&>th]:px-2 [&>th]:font-medium">
            <th>Name</th>
            <th className="w-2/5">Value</th>
            <th className="w-28">Actions</th>
          </tr>
        </thead>
        <tbody>
          {fields.map(({ id }, place) => (
            <PackageItemRow
              key={id}
              place={place}
              tree={tree}
              chassisSpec={chassisSpec}
              isPublished={isPublished}
              remove={remove}
            />
          ))}
        </tbody>
      </table>
      <ModalConfirm
        open={isAsked}
        setOpen={setAsked}
        confirmButtonLabel="Clear all"
        onConfirm={() => {
          // Empties the array in the form alone; no request is sent from here.
          replace([]);
          setAsked(false);
        }}
      >
        Are you sure you wish to delete all packages? Please note that this action is irreversible.
      </ModalConfirm>
    </section>
  );
}
