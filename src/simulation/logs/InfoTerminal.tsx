/*
 * Shows log lines in a virtualised list, newest first, with an optional filter by user and a
 * button that spreads the log over the window. InfoTerminal holds the chosen user and the
 * maximised flag, and derives the visible lines from the log data it is given. UserFilter reports
 * a choice back to it, and Line formats a single entry. Nothing here loads the log itself.
 */
import { use, useMemo, useState } from 'react';
import { Virtuoso } from 'react-virtuoso';
import type { EnumLogLevel } from '../../api/generated/enumerations/EnumLogLevel.ts';
import { useGetPeopleForLogWrapperFilterQuery } from '../../api/generated/operations/GetPeopleForLogWrapperFilter.ts';
import { present } from '../../domain/guards.ts';
import { sortByUsername } from '../../domain/sorting.ts';
import { convertUtcToLocalTime } from '../../domain/zones.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { Maximize2, Minimize2 } from '../../ui/icons.ts';
import { NativeSelect } from '../../ui/StyledSelectSmall.tsx';
import { TabNodeContext } from '../../workspace/TabNodeContext.ts';
import type { LogLine } from './useSimulationLogs.ts';

/**
 * The Record type asks for an entry per level, so a level added to the enumeration fails the type
 * check until it has a class here.
 */
const levelClasses: Record<EnumLogLevel, string> = {
  CRITICAL: 'font-semibold text-[color-mix(in_oklab,var(--color-error)_70%,var(--color-strong))]',
  DEBUG: 'text-accent',
  ERROR: 'text-error',
  INFO: 'text-strong',
  WARNING: 'text-warning',
};

type Props = {
  /**
   * May come in any order, as the lines are sorted before display. The IDs must be unique, since
   * the list uses them as keys.
   */
  logData: readonly LogLine[];
  /** Has all the room that there is: that of its tab, or else of the window. */
  isDefaultMaximized?: boolean;
  /**
   * Without the filter no user is preset either, so the lines of everybody are shown.
   */
  showUserFilter?: boolean;
  /** It stands in a frame of its own on its page, as in a tab, and fills that. */
  fillsFrame?: boolean;
};

/** The log of a service, newest lines first */
export function InfoTerminal({ logData, isDefaultMaximized = false, showUserFilter = true, fillsFrame }: Props) {
  const isInTab = !!use(TabNodeContext).node || !!fillsFrame;
  // Counts at the first render only. In a tab or frame the log starts unmaximised even if asked
  // otherwise, because it fills that room already; the button can still spread it over the window.
  const [isMaximized, setMaximized] = useState(isDefaultMaximized && !isInTab);
  // Starts with the user's own lines; undefined stands for all users.
  const [userID, setUserID] = useState(showUserFilter ? getUserID() : undefined);
  // filter returns a new array, so sorting leaves the caller's logData as it was. The order goes
  // by updatedAt, while Line prints createdAt.
  const lines = useMemo(
    () =>
      logData
        .filter((line) => !userID || line.userID === userID)
        .sort((a, b) => Date.parse(b.updatedAt ?? '') - Date.parse(a.updatedAt ?? '')),
    [logData, userID],
  );
  // The list needs a parent with a definite height to know which rows to draw: the remaining room
  // when maximised or in a tab, otherwise a fixed strip.
  return (
    <section
      aria-label="Log"
      className={cn(
        'flex flex-col border-t border-line bg-surface',
        isMaximized && 'fixed inset-y-[1vh] right-0 z-50 w-[calc(100vw-230px)] border shadow-float',
        !isMaximized && (isInTab ? 'h-full border-t-0' : 'max-h-[15vh] min-h-[5vh] shrink-0'),
      )}
    >
      <div className="flex shrink-0 items-center gap-2 px-1">
        {showUserFilter && <UserFilter userID={userID} setUserID={setUserID} />}
        <IconButton
          icon={isMaximized ? Minimize2 : Maximize2}
          label={isMaximized ? 'Minimise the log' : 'Maximise the log'}
          className="ml-auto"
          onClick={() => setMaximized(!isMaximized)}
        />
      </div>
      <div className={isMaximized || isInTab ? 'min-h-0 flex-1' : 'h-[9vh]'}>
        <Virtuoso
          data={lines}
          computeItemKey={(_, { _id }) => _id}
          itemContent={(_, line) => <Line {...line} />}
          components={{ EmptyPlaceholder: Nothing }}
        />
      </div>
    </section>
  );
}

const Nothing = () => <p className="px-2 text-muted">No log lines yet</p>;

/**
 * The level is padded to 10 characters, the length of '[critical]', so the messages line up:
 * '[info]' gets four spaces. The whitespace-pre class keeps them from collapsing.
 */
function Line({ createdAt, logLevel, message }: LogLine) {
  useClock();
  return (
    <div
      className={cn(
        'overflow-x-auto px-2 font-mono text-2xs whitespace-pre [scrollbar-width:none]',
        logLevel && levelClasses[logLevel],
      )}
    >
      {`${convertUtcToLocalTime(createdAt).replace('T', ' ')} ${`[${logLevel?.toLowerCase() ?? ''}]`.padEnd(10)} ${message ?? ''}`}
    </div>
  );
}

type UserFilterProps = { userID: string | undefined; setUserID: (id: string | undefined) => void };

/**
 * A select holds strings only, so undefined is shown as the empty value of 'All Users' and turned
 * back when chosen.
 */
function UserFilter({ userID, setUserID }: UserFilterProps) {
  const { data } = useGetPeopleForLogWrapperFilterQuery();
  const own = getUserID();
  // The user's own ID is left out because 'Mine' carries it already; two options would share one
  // value otherwise.
  const people = present(data?.people?.items)
    .filter(({ _id }) => _id !== own)
    .sort(sortByUsername);
  return (
    <div className="flex items-center gap-1 text-xs text-muted">
      <span aria-hidden>Filter by user:</span>
      <NativeSelect
        aria-label="Filter by user"
        className="w-40"
        value={userID ?? ''}
        onChange={({ target }) => setUserID(target.value || undefined)}
      >
        <option value="">All Users</option>
        <option value={own}>Mine</option>
        {people.map(({ _id, username }) => (
          <option key={_id} value={_id}>
            {username}
          </option>
        ))}
      </NativeSelect>
    </div>
  );
}
