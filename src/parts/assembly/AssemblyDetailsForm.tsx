/*
 * Holds the editable head of an assembly page: navigation buttons above, the form with its save
 * below. The record is narrowed to four plain strings, which serve as form defaults, as the known
 * state to compare with, and as the shape of what is read back before saving. Saving passes the
 * known and the edited values to a merged write that can fetch the stored ones. Each navigation
 * button goes through `leave`, so unsaved input isn't dropped silently.
 */
import { useMemo } from 'react';
import { useForm } from 'react-hook-form';
import { fetcher } from '../../api/fetcher.ts';
import { GetAssemblyForEditAssemblyPageDocument } from '../../api/generated/operations/GetAssemblyForEditAssemblyPage.ts';
import { useUpdateAssemblyMutation } from '../../api/generated/operations/UpdateAssembly.ts';
import { assembliesPaths, setupsheetsPaths } from '../../frame/base/paths.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { FullPageFormRHC } from '../../ui/form/FullPageFormRHC.tsx';
import { useFollowedRecord } from '../../ui/form/useFollowedRecord.ts';
import { HeaderCard } from '../../ui/HeaderCard.tsx';
import { ArrowLeft, ArrowUp, FileText, List } from '../../ui/icons.ts';
import { useLeaveGuard } from '../../ui/useLeaveGuard.ts';
import { EntityNavBar } from '../frame/EntityNavBar.tsx';
import { AssemblyDetailsFields } from './AssemblyDetailsFields.tsx';
import { type Assembly, assemblyOf, isChassis } from './assembly.ts';
import { assemblyQueries } from './assembly-queries.ts';

/** Type and chassis specification are set when an assembly is made. */
const detailsOf = ({ name, reference, assemblyTemplateID, userEnumAssemblyTypeID }: Assembly) => ({
  name: name ?? '',
  reference: reference ?? '',
  assemblyTemplateID: assemblyTemplateID ?? '',
  userEnumAssemblyTypeID: userEnumAssemblyTypeID ?? '',
});
/**
 * Derived from the function, so a field added to `detailsOf` becomes part of the form type, the
 * defaults and the values read before a save.
 */
export type AssemblyDetails = ReturnType<typeof detailsOf>;

/** The head of the page, whose ways on ask before they lose what was typed. */
export function AssemblyDetailsForm({ assembly }: { assembly: Assembly }) {
  const { _id: id, name, parentID, carSetupID } = assembly;
  // `detailsOf` builds a new object on each call. Memoizing it means that the values change only
  // when the record does, not with each render of the form.
  const values = useMemo(() => detailsOf(assembly), [assembly]);
  const form = useForm({ defaultValues: values });
  const { isDirty, isSubmitting } = form.formState;
  const { known, keepSaved } = useFollowedRecord(form, values);
  // A running submit is reported beside the dirty state, because both bear on whether the page may
  // be left.
  const { leave } = useLeaveGuard(isDirty, isSubmitting);
  const { save, question } = useMergedWrite({
    read: async () => {
      // Reads past the cached record and narrows the answer with the same `detailsOf`, so that
      // null and '' count as equal on both sides. If there is no assembly, the missing value
      // itself is returned.
      const stored = assemblyOf((await fetcher(GetAssemblyForEditAssemblyPageDocument, { id })()).assembly);
      return stored && detailsOf(stored);
    },
    useMutation: useUpdateAssemblyMutation,
    variables: (record) => ({ id, record }),
    done: `Assembly: ${name ?? ''} has been updated`,
    failed: 'Unable to update the assembly',
    refresh: assemblyQueries,
  });
  // `known.current` is read at the moment of submitting, not when the form was rendered. The
  // edited values become the saved ones only if `save` resolves to something truthy; after a
  // refusal or a rejection the input stays as typed and the form stays dirty.
  const submit = form.handleSubmit((edited) =>
    save(known.current, edited).then(
      (isSaved) => isSaved && keepSaved(edited),
      () => {},
    ),
  );

  return (
    <>
      <EntityNavBar
        title={`Edit Assembly: ${name ?? ''}`}
        buttons={[
          { label: 'Back', icon: ArrowLeft, testId: 'assembly-nav-back', onClick: () => leave(-1) },
          { label: 'Assembly List', icon: List, onClick: () => leave(assembliesPaths.getIndexPath({})) },
          ...(parentID
            ? [
                {
                  label: 'Parent Assembly',
                  icon: ArrowUp,
                  testId: 'assembly-nav-parent',
                  onClick: () => leave(assembliesPaths.getIdPath({ id: parentID })),
                },
              ]
            : []),
          ...(isChassis(assembly)
            ? [
                {
                  label: 'Setup Sheet',
                  icon: FileText,
                  testId: 'assembly-nav-setup-sheet',
                  disabled: !carSetupID,
                  tooltip: 'This assembly is not assigned to a car setup',
                  // The button is disabled without a setup, so the '' fallback is there for the
                  // type only.
                  onClick: () => leave(setupsheetsPaths.getIdPath({ id: carSetupID ?? '' })),
                },
              ]
            : []),
        ]}
      />
      <HeaderCard>
        <FullPageFormRHC
          className="max-w-none"
          footerClassName="static border-0 bg-transparent pb-0"
          isDirty={isDirty}
          isSubmitting={isSubmitting}
          onSubmit={submit}
          onRevert={() => form.reset()}
          question={question}
        >
          <AssemblyDetailsFields assembly={assembly} control={form.control} />
        </FullPageFormRHC>
      </HeaderCard>
    </>
  );
}
