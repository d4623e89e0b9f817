/*
 * Opens one editor form either empty, for a new package, or filled with a stored one, depending on
 * the id in the route. A new package is sent whole after its empty values are taken out. A stored
 * one is converted to form values, and saving passes the values as opened and as edited to a
 * merging write, which can also read the package again. Both ways share the same sections, and
 * these are locked once the package is public.
 */
import { useMemo } from 'react';
import { useParams } from 'react-router';
import { fetcher } from '../../api/fetcher.ts';
import { useAddPackageMutation } from '../../api/generated/operations/AddPackage.ts';
import {
  GetPackageForPackageEditPageByIdDocument,
  useGetPackageForPackageEditPageByIdQuery,
} from '../../api/generated/operations/GetPackageForPackageEditPageById.ts';
import { useUpdatePackageMutation } from '../../api/generated/operations/UpdatePackage.ts';
import type { PackagesForPackageManagerPageVars as Package } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { withoutEmpty } from '../../records/write.ts';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import type { StatefulFormProps } from '../../ui/stateful-form/StatefulForm.tsx';
import { NEW_PACKAGE } from './new-package.ts';
import { PackageHeaderSection } from './PackageHeaderSection.tsx';
import { PackageItemsSection } from './PackageItemsSection.tsx';
import { PackageTeamsSection } from './PackageTeamsSection.tsx';
import { PublishButton } from './PublishButton.tsx';
import { emptyPackage, type PackageForm, packageQueries, packageToForm } from './package-form.ts';

/** Creates a package by hand, or edits a stored one. */
export function PackageEditPage() {
  const id = useParams().id ?? '';
  // The key mounts the editor afresh for each package, so no state of the one before carries over
  // into the next.
  return id === NEW_PACKAGE ? <NewPackage /> : <StoredPackage key={id} id={id} />;
}

/** The form stays as it is, so that the next package can begin with it. */
function NewPackage() {
  const add = useWrite({
    useMutation: useAddPackageMutation,
    done: 'Package created',
    failed: 'Unable to create package',
    refresh: packageQueries,
  });
  return (
    <EditorForm
      title="Add Package"
      initialValues={emptyPackage}
      onSubmit={(values) => add({ record: withoutEmpty(values) })}
    />
  );
}

/** The entries have no ids of their own: each key is set once. */
const mergeRules = { idFields: ['path'] };

function StoredPackage({ id }: { id: string }) {
  const { data, isError } = useGetPackageForPackageEditPageByIdQuery({ id }, { select: (answer) => answer.package });
  const record = useOpenRecord(id, data);
  // Converted only when the record changes, so that the form doesn't get new initial values on
  // every render.
  const values = useMemo(() => record && packageToForm(record), [record]);
  // The form below gets the same mergeRules, so both sides match items by their path and not by
  // their place in the list.
  const { save, question } = useMergedWrite({
    ...mergeRules,
    // Calls the fetcher directly instead of using the answer that the page has loaded. The result
    // goes through packageToForm as well, because only values of the same shape can be compared
    // with those of the form.
    read: async () => {
      const stored = (await fetcher(GetPackageForPackageEditPageByIdDocument, { id })()).package;
      return stored && packageToForm(stored);
    },
    useMutation: useUpdatePackageMutation,
    variables: (changes) => ({ id, record: changes }),
    done: 'Package updated',
    failed: 'Unable to update package',
    refresh: packageQueries,
  });
  // Covers loading, failure and a package that doesn't exist. The form mounts only once it has its
  // values.
  if (!record || !values) return <RecordState data={record} isError={isError} missing="Package not found." />;
  return (
    <>
      <EditorForm
        title="Update Package"
        stored={record}
        initialValues={values}
        mergeRules={mergeRules}
        onSubmit={(edited, _, opened) => save(opened, edited)}
      />
      {question}
    </>
  );
}

type EditorFormProps = Pick<StatefulFormProps<PackageForm>, 'initialValues' | 'mergeRules' | 'onSubmit'> & {
  title: string;
  stored?: Package;
};

function EditorForm({ stored, ...form }: EditorFormProps) {
  // A new package has no stored record, so it counts as unpublished and every section can be
  // edited.
  const isPublished = !!stored?.isPublic;
  return (
    <FullPageForm<PackageForm> {...form} className="max-w-320" stickyFooter denyNavigationWhenUnsavedChanges>
      <PackageHeaderSection isPublished={isPublished}>
        <PublishButton stored={stored} />
      </PackageHeaderSection>
      <PackageTeamsSection isPublished={isPublished} />
      <PackageItemsSection isPublished={isPublished} />
    </FullPageForm>
  );
}
