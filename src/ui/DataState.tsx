import { cn } from './cn.ts';
import { Empty } from './Empty.tsx';
import { LoadingIndicator } from './LoadingIndicator.tsx';
import { WarningMessage } from './WarningMessage.tsx';

/** What is read of a query: no data is "not here yet", null is "doesn't exist". */
type Read = { data: unknown; isError: boolean };

type DataStateProps = Read & {
  /** What is said of a record that doesn't exist: "Team not found." */
  missing?: string;
  /** What is said of a list without entries: "No measurements" */
  empty?: string;
  /** What to do then. */
  hint?: string;
  loading?: string;
  failed?: string;
  className?: string;
};

const unreachable = 'Unable to connect to the database.';

/**
 * Stands in place of what a query should bring, while there is nothing to show: it is on its way, the reading failed, the
 * record doesn't exist, or the list is empty. A failure is never called "not found" or "none".
 *
 *   const { data: team, isError } = useGetTeamQuery(...);
 *   if (!team) return <DataState data={team} isError={isError} missing="Team not found." />;
 */
export function DataState({
  data,
  isError,
  missing,
  empty = 'Nothing to show',
  hint,
  loading = 'Fetching',
  failed = unreachable,
  className,
}: DataStateProps) {
  if (data === undefined && isError) return <WarningMessage text={failed} classNames={cn('m-4', className)} />;
  if (data === undefined)
    return (
      // What comes at once needs no such word, which would only flicker.
      <div data-loading className={cn('p-4 text-muted transition-opacity delay-150 starting:opacity-0', className)}>
        <LoadingIndicator inline text={loading} />
      </div>
    );
  if (missing) return <WarningMessage text={missing} classNames={cn('m-4', className)} />;
  return <Empty text={empty} hint={hint} />;
}

/** The same in a few words, for a control that has room for no more. */
export const dataStateText = ({ data, isError }: Read, empty: string) => {
  if (data !== undefined) return empty;
  return isError ? unreachable : 'Loading...';
};
