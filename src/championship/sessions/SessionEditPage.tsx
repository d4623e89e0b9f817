/*
 * Loads a session by the ID in the route and shows it in an edit form, with the driver standings
 * in a section of their own after it. The loaded session is turned into form values by
 * toFormValues, and on saving toRecord turns them into the mutation's input. The BoP dialog is
 * opened from a button among the fields but rendered beside the form.
 */
import { useMemo } from 'react';
import { FormProvider } from 'react-hook-form';
import { useParams } from 'react-router';
import { fetcher } from '../../api/fetcher.ts';
import {
  GetSessionForEditPageDocument,
  useGetSessionForEditPageQuery,
} from '../../api/generated/operations/GetSessionForEditPage.ts';
import { useUpdateSessionMutation } from '../../api/generated/operations/UpdateSession.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { useRecordForm } from '../../records/useRecordForm.ts';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { FullPageFormRHC } from '../../ui/form/FullPageFormRHC.tsx';
import { SessionDriverStandings } from '../standings/SessionDriverStandings.tsx';
import { sessionLists } from './DeleteSessionConfirmation.tsx';
import { PointsSystemOverrides } from './PointsSystemOverrides.tsx';
import { SessionBopModal } from './SessionBopModal.tsx';
import { SessionFormFields } from './SessionFormFields.tsx';
import { type LoadedSession, mergeRules, toFormValues, toRecord } from './session-form.ts';
import { TeamChampionshipStandingsTable } from './TeamChampionshipStandingsTable.tsx';

export function SessionEditPage() {
  const { id = '' } = useParams();
  const { data, isError } = useGetSessionForEditPageQuery({ id }, { enabled: !!id });
  const session = useOpenRecord(id, data?.session);
  // The key mounts both parts anew when the route moves to another session; without it, state of
  // the one could stay on screen for the next.
  if (session)
    return (
      <div className="flex max-w-224 flex-col gap-8">
        <SessionEditForm key={id} session={session} />
        <section aria-labelledby="driver-standings" className="flex flex-col gap-4">
          <h2 id="driver-standings" className="text-lg font-semibold text-strong">
            Edit Session Driver Standings
          </h2>
          <SessionDriverStandings key={id} sessionID={id} />
        </section>
      </div>
    );
  return (
    <RecordState
      data={data?.session}
      isError={isError}
      failed="Error loading session"
      missing="This session does not exist any more."
    />
  );
}

/**
 * Apart from the page, so that its hooks run only once there is a session to fill the form with.
 */
function SessionEditForm({ session }: { session: LoadedSession }) {
  const id = session._id;
  // The values are memoized because toFormValues builds a new object with new arrays at each call;
  // without that the form would get other values at every render of the same session.
  const { form, page } = useRecordForm({
    values: useMemo(() => toFormValues(session), [session]),
    // Calls the fetcher directly instead of using the loaded session, and returns the same shape
    // as the values above. A session that is gone is passed on as it came, without conversion.
    read: async () => {
      const { session } = await fetcher(GetSessionForEditPageDocument, { id })();
      return session && toFormValues(session);
    },
    useMutation: useUpdateSessionMutation,
    ...mergeRules,
    toRecord,
    variables: (record) => ({ id, record }),
    done: ({ name }) => `Session "${name}" updated`,
    failed: 'Could not update the session',
    log: `Updating session "${session.name}" failed`,
    refresh: ['GetSessionForEditPage', ...sessionLists],
  });

  // The dialog gets the loaded session and not the values being edited, so an unsaved start
  // doesn't count in its search for the session before.
  const bop = useDialog(({ open, setOpen }) => (
    <SessionBopModal open={open} onClose={() => setOpen(false)} session={session} />
  ));

  // The provider lets the fields, the team table and the overrides work on one form. The dialog
  // stands beside that form, so its events don't bubble into it.
  return (
    <>
      <FullPageFormRHC title="Edit Session" className="max-w-224" {...page}>
        <FormProvider {...form}>
          <SessionFormFields eventID={session.eventID} bopCallBacks={{ onEditBop: bop.open }} />
          <h2 className="mt-4 text-md font-semibold text-strong">Teams Championship Standings</h2>
          <TeamChampionshipStandingsTable />
          <PointsSystemOverrides season={session.event?.season} />
        </FormProvider>
      </FullPageFormRHC>
      {bop.dialog}
    </>
  );
}
