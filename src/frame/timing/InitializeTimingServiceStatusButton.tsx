/*
 * Offers a button that resets the timing service status and sets it up anew, as one write that
 * shows as loading while it is pending and has one message for a failure in either step.
 */
import { fetcher } from '../../api/fetcher.ts';
import { ResetTimingServiceStatusDocument } from '../../api/generated/operations/ResetTimingServiceStatus.ts';
import { SetupTimingServiceStatusDocument } from '../../api/generated/operations/SetupTimingServiceStatus.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { Timer } from '../../ui/icons.ts';

/** Stands where the state would be, on a server that doesn't keep one yet. */
export function InitializeTimingServiceStatusButton({ collapsed }: { collapsed?: boolean }) {
  const initialize = useWrite({
    useMutation: inSteps(async () => {
      // The order counts: the setup is sent only once the reset has come back, and not at all when
      // that is rejected.
      await fetcher(ResetTimingServiceStatusDocument)();
      await fetcher(SetupTimingServiceStatusDocument)();
    }),
    failed: 'Unable to initialize the timing service status',
  });
  return (
    <Button
      condensed
      icon={collapsed ? Timer : undefined}
      aria-label="Initialize Timing"
      toolTip="Initialize Timing Service Status"
      isLoading={initialize.isPending}
      onClick={() => initialize.start(undefined)}
    >
      {!collapsed && 'Initialize Timing'}
    </Button>
  );
}
