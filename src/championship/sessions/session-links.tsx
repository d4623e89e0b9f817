/*
 * Provides grid cells that change a session right in the list: a dropdown for the previous or next
 * session and a checkbox for merging timing sessions. A change is sent at once as an update of
 * that one field, with no form or save button. Both cells go through useSessionValue, which joins
 * the update mutation to the value on screen.
 */
import type { CustomCellRendererProps } from 'ag-grid-react';
import { useUpdateSessionMutation } from '../../api/generated/operations/UpdateSession.ts';
import type { SessionInfoForSessionsList, UpdateByIdSessionInput } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { useStoredValue } from '../../records/useStoredValue.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { instantText } from '../instantText.ts';

export type SessionRow = SessionInfoForSessionsList;

/** One value of a session, stored at once. */
function useSessionValue<Value>(id: string, stored: Value, recordOf: (value: Value) => UpdateByIdSessionInput) {
  const update = useWrite({
    useMutation: useUpdateSessionMutation,
    failed: 'Could not update the session',
    // A cell that was scrolled away begins with the stored value again.
    refresh: ['GetEventSessionsForSessionsList'],
  });
  // The record holds one field, so a change in one cell doesn't send the values of its neighbours
  // along.
  return useStoredValue(stored, (value) => update({ id, record: recordOf(value) }));
}

/**
 * Reads "Qualifying 1 (Q1)" with both names, the short name alone without a name, and the start
 * time without either.
 */
const nameOf = ({ name, shortName, tSessionStart }: SessionRow) =>
  name ? `${name} ${shortName ? `(${shortName})` : ''}` : shortName || instantText(tSessionStart);

type LinkProps = { session: SessionRow; sessions: readonly SessionRow[]; field: 'prevSessionID' | 'nextSessionID' };

function LinkedSessionSelect({ session, sessions, field }: LinkProps) {
  // The result isn't used; the call ties the cell to the clock, as a session without names is
  // shown by its start time.
  useClock();
  // The computed key gives { prevSessionID: id } or { nextSessionID: id }. The record of the
  // chosen session isn't part of this update.
  const [value, change] = useSessionValue(session._id, session[field], (id) => ({ [field]: id }));
  // An option can't hold null, so '' stands for None and becomes null again on a choice. The
  // session itself is left out, so it can't be linked to itself.
  return (
    <StyledSelectSmall
      aria-label={`${field === 'prevSessionID' ? 'Previous' : 'Next'} session of ${nameOf(session)}`}
      value={value ?? ''}
      onChoose={(id) => change(id || null)}
    >
      <option value="">None</option>
      {sessions
        .filter(({ _id }) => _id !== session._id)
        .map((other) => (
          <option key={other._id} value={other._id}>
            {nameOf(other)}
          </option>
        ))}
    </StyledSelectSmall>
  );
}

function MergeTimingSessionsCheckbox({ session }: { session: SessionRow }) {
  const [isLinked, change] = useSessionValue(session._id, !!session.isLinkedSession, (isLinkedSession) => ({
    isLinkedSession,
  }));
  return (
    <StyledCheckBox
      aria-label={`Merge timing sessions of ${nameOf(session)}`}
      checked={isLinked}
      onChange={({ target }) => change(target.checked)}
    />
  );
}

type Cell = CustomCellRendererProps<SessionRow>;

/**
 * A grid row may come without data, and then nothing is rendered. The hooks sit in the inner
 * component, so they run only with a session.
 */
export const LinkCell = ({ data, sessions, field }: Cell & Omit<LinkProps, 'session'>) =>
  data && <LinkedSessionSelect session={data} sessions={sessions} field={field} />;

export const MergeCell = ({ data }: Cell) => data && <MergeTimingSessionsCheckbox session={data} />;
