/*
 * Shows the edit form of a part, with the caller's panels beside it. The part is turned into form
 * values, react-hook-form holds the edits, and a submit hands the save both the values last known
 * and the edited ones. The two buttons of the bar leave through the guard, which is told whether
 * the form is dirty or submitting.
 */
import { type ReactNode, useMemo } from 'react';
import { useForm } from 'react-hook-form';
import type { PartForPartEditPageVars } from '../../api/generated/types.ts';
import { partsPaths } from '../../frame/base/paths.ts';
import { FullPageFormRHC } from '../../ui/form/FullPageFormRHC.tsx';
import { useFollowedRecord } from '../../ui/form/useFollowedRecord.ts';
import { ArrowLeft, List } from '../../ui/icons.ts';
import { useLeaveGuard } from '../../ui/useLeaveGuard.ts';
import { PartDetailFieldsRHC } from '../fields/PartDetailFieldsRHC.tsx';
import { PartDetailSpecInfo } from '../fields/PartDetailSpecInfo.tsx';
import { partToFormValues } from '../fields/part-record.ts';
import { useSavePart } from '../fields/useSavePart.ts';
import { EntityNavBar } from '../frame/EntityNavBar.tsx';

interface PartDetailsFormProps {
  part: PartForPartEditPageVars;
  /** Beside the form. */
  children: ReactNode;
}

/** It stays open after a save, since the life of the part stands beside it. */
export function PartDetailsForm({ part, children }: PartDetailsFormProps) {
  // Memoised on the part, so that useFollowedRecord gets a new object only when the part itself
  // changes, not on each render.
  const values = useMemo(() => partToFormValues(part), [part]);
  const form = useForm({ defaultValues: values });
  const { isDirty, isSubmitting } = form.formState;
  const { known, keepSaved } = useFollowedRecord(form, values);
  const { save, question } = useSavePart(part);
  const { leave } = useLeaveGuard(isDirty, isSubmitting);
  // The known values are read from their ref when the submit runs, not when the form is drawn.
  // Edits are kept as saved only if the save resolves to a truthy answer. A rejected save is
  // swallowed here, so the submit still settles normally.
  const submit = form.handleSubmit((edited) =>
    save(known.current, edited).then(
      (isSaved) => isSaved && keepSaved(edited),
      () => {},
    ),
  );
  return (
    <div className="flex flex-col gap-2">
      <EntityNavBar
        title={part.reference ?? undefined}
        buttons={[
          { label: 'Back', icon: ArrowLeft, onClick: () => leave(-1) },
          { label: 'Parts List', icon: List, onClick: () => leave(partsPaths.getIndexPath({})) },
        ]}
      />
      <div className="grid grid-cols-[minmax(0,1fr)] items-start gap-4 xl:grid-cols-[26rem_minmax(0,1fr)]">
        <FullPageFormRHC
          className="max-w-none"
          isDirty={isDirty}
          isSubmitting={isSubmitting}
          onSubmit={submit}
          question={question}
        >
          <PartDetailSpecInfo part={part} />
          <PartDetailFieldsRHC control={form.control} part={part} />
        </FullPageFormRHC>
        <div className="flex min-w-0 flex-col gap-2">{children}</div>
      </div>
    </div>
  );
}
