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

/** The lists go to the server whole, so each change is laid into the newest one. */
async function merged<Values extends object>(event: ReportEvent, opened: Values, edited: Values): Promise<Values> {
  const { event: newest } = await fetcher(ReportConfiguratorDocument, { id: event._id })();
  const stored = { ...opened, ...newest } as Values;
  return mergeRecord({ opened, stored, edited }, { idFields: ['personID'] }).record;
}

export function useEventEngineers(event: ReportEvent, offered: readonly string[]) {
  const update = useWrite({
    useMutation: useReport_UpdateParticipantsMutation,
    failed: 'Unable to update engineers on event',
    refresh: [['reportConfigurator', { id: event._id }]],
  });
  const opened = { participantIDs: present(event.participantIDs) };
  const [engineers, change] = useStoredValue(opened.participantIDs, async (participantIDs) => {
    const record = await merged(event, opened, { participantIDs });
    await update({ id: event._id, participantIDs: record.participantIDs });
  });
  // People of other roles take part, too.
  const others = engineers.filter((id) => !offered.includes(id));
  return {
    engineers: engineers.filter((id) => offered.includes(id)),
    setEngineers: (chosen: readonly string[]) => change([...others, ...chosen]),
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
  const stored = present(event.reportAuthors).flatMap(({ personID, name }): Author[] =>
    personID ? [{ personID, name: name || 'Unknown' }] : [],
  );
  const [authors, setAuthors] = useStoredValue(stored, async (reportAuthors) => {
    const record = await merged(event, { reportAuthors: stored }, { reportAuthors });
    const sent = record.reportAuthors.map(({ personID, name }) => ({ personID, name }));
    await update({ id: event._id, reportAuthors: sent });
  });
  return { authors, setAuthors, isSaving: update.isPending };
}
