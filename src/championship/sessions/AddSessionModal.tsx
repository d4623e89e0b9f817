/*
 * Shows the modal that creates a session for the event in the path. The form starts from
 * newSession, and store reshapes its values into the record that the mutation sends.
 */
import { useMemo } from 'react';
import { useForm } from 'react-hook-form';
import { useParams } from 'react-router';
import { useAddSessionMutation } from '../../api/generated/operations/AddSession.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { NewRecordModal } from '../../records/NewRecordModal.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { thisMinute } from '../instantText.ts';
import { sessionLists } from './DeleteSessionConfirmation.tsx';
import { payloadOf } from './payload.ts';
import { SessionFormFields, type SessionFormValues } from './SessionFormFields.tsx';

/**
 * A function and not a constant, so the times are taken when the modal is mounted, not when the
 * module loads.
 */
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
export function AddSessionModal(dialog: RowDialogProps) {
  const { id: eventID } = useParams();
  // The empty dependency list keeps the first defaults; a later render doesn't move the start
  // time.
  const form = useForm({ defaultValues: useMemo(newSession, []) });
  const add = useWrite({
    useMutation: useAddSessionMutation,
    done: 'Session created',
    failed: 'Unable to create session',
    refresh: sessionLists,
  });
  // The payload is taken out for its own conversion by payloadOf. An empty one spreads nothing, so
  // the record has no such key.
  const store = ({ customSimulationPayload: payload, ...session }: SessionFormValues) =>
    add({
      record: {
        ...withoutEmpty(session),
        ...(payload && { customSimulationPayload: payloadOf(payload) }),
        eventID,
      },
    });
  return (
    <NewRecordModal {...dialog} title="Add Session" form={form} store={store} className="w-176">
      <SessionFormFields eventID={eventID} />
    </NewRecordModal>
  );
}
