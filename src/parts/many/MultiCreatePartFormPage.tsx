/*
 * Holds the start values and the submit of the older form for many parts. Submitting counts the
 * parts, asks for agreement, builds them and sends them off, in that order; a refusal at any point
 * ends with `false` and no success message. The inputs themselves are in `MultiCreatePartFields`.
 */
import { useMemo } from 'react';
import { present } from '../../domain/guards.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import { useNewPart } from '../fields/useNewPart.ts';
import { MultiCreatePartFields } from './MultiCreatePartFields.tsx';
import { buildMultiCreateParts, type MultiCreateValues, numberedParts } from './multi-create-parts.ts';
import { useCreateParts } from './useCreateParts.ts';
import { useManyQuestion } from './useManyQuestion.tsx';

/**
 * The base for `initialValues`, where owners and status are replaced by those of a new part. As it
 * stands, the range '1' asks for a single part.
 */
const firstValues: MultiCreateValues = {
  nameX: '',
  nameY: '',
  partNumberRange: '1',
  leadingZeros: 0,
  format: 'x y n',
  manufacturerSerialNumber: '',
  manufacturerPartID: '',
  manufacturerID: '',
  userEnumPartTypeID: '',
  partStatus: { userEnumPartStatusID: '' },
  teamIDs: [],
  specificationID: '',
};

/** The older page for many parts at once: it is opened by its path alone. */
export function MultiCreatePartFormPage() {
  const { teamIDs, partStatus } = useNewPart();
  const initialValues = useMemo(
    () => ({
      ...firstValues,
      teamIDs: present(teamIDs),
      partStatus: { userEnumPartStatusID: partStatus.userEnumPartStatusID ?? '' },
    }),
    [teamIDs, partStatus],
  );
  const { create } = useCreateParts();
  const { agree, question } = useManyQuestion();
  return (
    <>
      <FullPageForm<MultiCreateValues>
        title="Create multiple parts"
        backButton
        submitButtonText="Create parts"
        initialValues={initialValues}
        onSubmit={async (values) => {
          // Asked before anything is built or sent, so declining leaves nothing to undo.
          if (!(await agree(numberedParts(values).count))) return false;
          const parts = buildMultiCreateParts(values);
          // Anything in the list that `create` returns counts as a failure; only an empty one
          // leads to the success message.
          if ((await create(parts)).length) return false;
          showSuccessNotification(`${parts.length} parts created`);
        }}
      >
        <MultiCreatePartFields />
      </FullPageForm>
      {question}
    </>
  );
}
