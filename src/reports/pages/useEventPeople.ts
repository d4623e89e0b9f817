/*
 * Reads the people on offer and saves the engineers and authors of an event. Both hooks hand their
 * edited list to change, which reads the event anew, merges the edit with what is stored there and
 * saves the result through a mutation. It then reads again and stops once the merge finds nothing
 * left to change.
 */
import { fetcher } from '../../api/fetcher.ts';
import { useReport_EngineersQuery } from '../../api/generated/operations/Report_Engineers.ts';
import { useReport_UpdateParticipantsMutation } from '../../api/generated/operations/Report_UpdateParticipants.ts';
import { useReport_UpdateReportAuthorsMutation } from '../../api/generated/operations/Report_UpdateReportAuthors.ts';
import { ReportConfiguratorDocument } from '../../api/generated/operations/ReportConfigurator.ts';
import type { Report_EngineersQuery } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { present } from '../../domain/guards.ts';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import { useStoredValue } from '../../records/useStoredValue.ts';
import type { ReportEvent } from './page-props.ts';

const optionsOf = ({ people }: Report_EngineersQuery) =>
  present(people?.items).map(({ _id, name }) => ({ label: name ?? '', value: _id }));

/** Who may be an engineer or author of a report. */
export const useReportPeople = () => useReport_EngineersQuery(undefined, { select: optionsOf });

/** Two people who save at the same moment undo each other's change at most so often. */
const TRIES = 4;

/**
 * The lists go to the server whole, so each change is laid into the newest one, and once more if somebody else's save has
 * undone it.
 */
async function change<Values extends object>(
  event: ReportEvent,
  opened: Values,
  edited: Values,
  save: (values: Values) => Promise<unknown>,
) {
  // An undisturbed save takes two rounds: the first saves, the second finds no changes and
  // returns. At most four saves are sent, and the fourth is not checked again. An error from
  // reading or saving ends the loop and reaches the caller.
  for (let tries = 0; tries < TRIES; tries++) {
    const { event: newest } = await fetcher(ReportConfiguratorDocument, { id: event._id })();
    // The opened values stand in for fields that the answer does not carry. If the event comes
    // back null, the spread adds nothing and they stand alone.
    const stored = { ...opened, ...newest } as Values;
    const { record, changes } = mergeRecord({ opened, stored, edited }, { idFields: ['personID'] });
    if (!Object.keys(changes).length) return;
    await save(record);
  }
}

export function useEventEngineers(event: ReportEvent, offered: readonly string[]) {
  const update = useWrite({
    useMutation: useReport_UpdateParticipantsMutation,
    failed: 'Unable to update engineers on event',
    refresh: [['reportConfigurator', { id: event._id }]],
  });
  // The list that an edit starts from. It goes into the merge beside the newest and the edited
  // one.
  const opened = { participantIDs: present(event.participantIDs) };
  const [engineers, setAll] = useStoredValue(opened.participantIDs, (edited) =>
    change(event, opened, { participantIDs: edited }, ({ participantIDs }) =>
      update({ id: event._id, participantIDs }),
    ),
  );
  // People of other roles take part, too.
  const others = engineers.filter((id) => !offered.includes(id));
  return {
    engineers: engineers.filter((id) => offered.includes(id)),
    // The select knows engineers alone, so its choice lacks the other participants, and saving it
    // as it is would remove them. With participants ['x', 'e1'], where just 'e1' and 'e2' are on
    // offer, choosing ['e2'] passes on ['x', 'e2'].
    setEngineers: (chosen: readonly string[]) => setAll([...others, ...chosen]),
    isSaving: update.isPending,
  };
}

interface Author {
  personID: string;
  name: string;
}

export function useReportAuthors(event: ReportEvent) {
  const update = useWrite({
    useMutation: useReport_UpdateReportAuthorsMutation,
    failed: 'Unable to update authors on event',
    refresh: [['reportConfigurator', { id: event._id }]],
  });
  // Entries without a personID are dropped, since the merge tells authors apart by that field.
  const stored = present(event.reportAuthors).flatMap(({ personID, name }): Author[] =>
    personID ? [{ personID, name: name || 'Unknown' }] : [],
  );
  // Before the mutation each author is cut down to id and name, because the merged list also draws
  // on entries read from the server.
  const [authors, setAuthors] = useStoredValue(stored, (edited) =>
    change(event, { reportAuthors: stored }, { reportAuthors: edited }, ({ reportAuthors }) =>
      update({ id: event._id, reportAuthors: reportAuthors.map(({ personID, name }) => ({ personID, name })) }),
    ),
  );
  return { authors, setAuthors, isSaving: update.isPending };
}
