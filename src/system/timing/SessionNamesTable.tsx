/*
 * Shows the sessions of one event with an input for each name, and saves a changed name on its
 * own. Typed text is held here by session id and laid over the names that the query delivers. A
 * save refreshes that query, and the new name then takes the place of the typed text. Until then
 * the difference counts as an unsaved change.
 */
import { useState } from 'react';
import { useGetSessionNamesForTimingConfigQuery } from '../../api/generated/operations/GetSessionNamesForTimingConfig.ts';
import { useUpdateSessionMutation } from '../../api/generated/operations/UpdateSession.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { formatLocalDateTime } from '../../domain/time.ts';
import { IconButton } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { Save } from '../../ui/icons.ts';
import { StyledInputSmall } from '../../ui/StyledInputSmall.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';

const headerItems = [
  { label: 'Session Name', columnWidth: 'min-w-36' },
  { label: 'Start Time' },
  { label: 'End Time' },
  { label: <span className="sr-only">Save</span>, columnWidth: 'w-10' },
];

/** The names of an event's sessions. Each is saved by itself, by Enter or its button. */
export function SessionNamesTable({ eventID }: { eventID: string }) {
  useClock();
  const { data: sessions, isError } = useGetSessionNamesForTimingConfigQuery(
    { id: eventID },
    { select: ({ event }) => (event?.sessions ?? []).filter(notNullish) },
  );
  /** What was typed, over the name that stood there: once that changes, the new one counts. */
  const [typed, setTyped] = useState<Record<string, { text: string; over: string | null }>>({});
  // The refresh is narrowed to the query of this event by its variables. It's what brings the
  // saved name back into the table.
  const rename = useWrite({
    useMutation: useUpdateSessionMutation,
    done: 'Session name updated',
    failed: 'Unable to rename the session',
    refresh: [['GetSessionNamesForTimingConfig', { id: eventID }]],
  });
  // With 'FP1' stored and 'FP1 wet' typed over it, the typed text shows. Once the stored name is
  // 'FP1 wet', it no longer equals `over` and is shown itself. Without an entry `over` is
  // undefined, which differs even from a null name. An emptied input stays empty, as `??` lets an
  // empty text through.
  const textOf = ({ _id: id, name }: { _id: string; name: string | null }) =>
    (typed[id]?.over === name ? typed[id].text : name) ?? '';
  // The save of the form around doesn't take them along.
  useUnsavedChanges(!!sessions?.some((session) => textOf(session) !== (session.name ?? '')));
  // Covers both a missing answer and an empty list, so the rows below can rely on at least one
  // session.
  if (!sessions?.length) return <DataState data={sessions} isError={isError} empty="This event has no sessions" />;
  return (
    <GridStyledTable
      headerItems={headerItems}
      rowKeys={sessions.map(({ _id }) => _id)}
      rowItems={sessions.map((session) => {
        const { _id: id, name, tSessionStart, tSessionEnd } = session;
        const text = textOf(session);
        // Text of nothing but blanks isn't saved, by Enter either, where no disabled button stops
        // it. Any other text is sent as typed, with the blanks around it.
        const save = () => text.trim() && rename.start({ id, record: { name: text } });
        return [
          {
            value: (
              <StyledInputSmall
                aria-label={`Name of ${name}`}
                className="h-6"
                value={text}
                onChange={({ currentTarget: { value } }) =>
                  setTyped((now) => ({ ...now, [id]: { text: value, over: name } }))
                }
                onKeyDown={(event) => {
                  if (event.key !== 'Enter') return;
                  // The form around it has a save of its own.
                  event.preventDefault();
                  save();
                }}
              />
            ),
          },
          { value: formatLocalDateTime(tSessionStart), cellStyle: 'whitespace-nowrap' },
          { value: formatLocalDateTime(tSessionEnd), cellStyle: 'whitespace-nowrap' },
          { value: <IconButton icon={Save} label={`Save the name ${text}`} disabled={!text.trim()} onClick={save} /> },
        ];
      })}
    />
  );
}
