/*
 * Counts the open jobs of the logged-in person and draws the number, or a mere dot in the
 * collapsed sidebar, while a subscription for the same person runs beside the query.
 */
import { useGetMyJobsQuery } from '../../api/generated/operations/GetMyJobs.ts';
import { useWhoAmIQuery } from '../../api/generated/operations/WhoAmI.ts';
import type { GetMyJobsQuery } from '../../api/generated/types.ts';
import { useAuth } from '../AuthContext.tsx';
import { useJobSubscriptions } from '../useJobSubscriptions.ts';

/**
 * A job is open with neither closedAt nor cancelledAt set. Empty entries in the list are skipped,
 * and a missing list counts as 0.
 */
const countOpen = ({ jobs }: GetMyJobsQuery) =>
  jobs?.items?.filter((job) => job && !job.closedAt && !job.cancelledAt).length ?? 0;

/** How many of the person's jobs are still to be done; in the narrow sidebar only that there are some. */
export function OpenJobsBadge({ collapsed }: { collapsed: boolean }) {
  const { isLoggedIn } = useAuth();
  const assigneeID: string | undefined = useWhoAmIQuery().data?.whoami?.claims?.sub;
  // The empty userId is never fetched, since the query stays disabled until the ID is known. Until
  // then count is 0.
  const { data: count = 0 } = useGetMyJobsQuery(
    { userId: assigneeID ?? '' },
    { enabled: !!assigneeID && isLoggedIn, select: countOpen },
  );
  // Has to stay above the early returns, as hooks must run on each render.
  useJobSubscriptions({ assigneeID });
  if (count === 0) return null;
  if (collapsed) return <span className="absolute -top-0.5 -right-1 size-2 rounded-full bg-error-fill" />;
  return (
    <span className="grid h-4 min-w-4 place-items-center rounded-full bg-error-fill px-1 text-2xs font-semibold text-white">
      {count}
    </span>
  );
}
