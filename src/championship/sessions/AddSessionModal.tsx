import { useMemo } from 'react';
import { FormProvider, useForm } from 'react-hook-form';
import { useParams } from 'react-router';
import { useAddSessionMutation } from '../../api/generated/operations/AddSession.ts';
import { ModalFormRHC } from '../../ui/ModalFormRHC.tsx';
import { thisMinute } from '../instantText.ts';
import type { RowDialogProps } from '../pattern/dialogs.ts';
import { useWrite, withoutEmpty } from '../pattern/write.ts';
import { sessionLists } from './DeleteSessionConfirmation.tsx';
import { payloadOf } from './payload.ts';
import { SessionFormFields, type SessionFormValues } from './SessionFormFields.tsx';

const newSession = (): SessionFormValues => ({
  name: '',
  shortName: '',
  sessionType: 'FreePractice',
  tSessionStart: thisMinute(),
  tSessionEnd: thisMinute(),
  isLinkedSession: false,
  disableForwardPropagation: false,
  customSimulationPayload: '',
});

/** A session of the event that the path names. */
export function AddSessionModal({ open, setOpen }: RowDialogProps) {
  const { id: eventID } = useParams();
  const form = useForm({ defaultValues: useMemo(newSession, []) });
  const add = useWrite({
    useMutation: useAddSessionMutation,
    done: 'Session created',
    failed: 'Unable to create session',
    refresh: sessionLists,
  });
  const { isDirty, isSubmitting } = form.formState;

  const save = form.handleSubmit(({ customSimulationPayload: payload, ...session }) =>
    add({
      record: {
        ...withoutEmpty(session),
        ...(payload && { customSimulationPayload: payloadOf(payload) }),
        eventID,
      },
    }).then(
      () => setOpen(false),
      () => undefined,
    ),
  );
  return (
    <ModalFormRHC
      title="Add Session"
      open={open}
      onClose={() => setOpen(false)}
      onSubmit={save}
      isDirty={isDirty}
      formDefaultProps={{ loading: isSubmitting }}
      className="w-176"
    >
      <FormProvider {...form}>
        <SessionFormFields eventID={eventID} />
      </FormProvider>
    </ModalFormRHC>
  );
}
