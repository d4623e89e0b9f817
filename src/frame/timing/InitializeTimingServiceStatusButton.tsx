import { useResetTimingServiceStatusMutation } from '../../api/generated/operations/ResetTimingServiceStatus.ts';
import { useSetupTimingServiceStatusMutation } from '../../api/generated/operations/SetupTimingServiceStatus.ts';
import { Button } from '../../ui/Button.tsx';
import { Timer } from '../../ui/icons.ts';

/** Stands where the state would be, on a server that doesn't keep one yet. */
export function InitializeTimingServiceStatusButton({ collapsed }: { collapsed?: boolean }) {
  const setup = useSetupTimingServiceStatusMutation();
  const reset = useResetTimingServiceStatusMutation({ onSuccess: () => setup.mutate({}) });
  return (
    <Button
      condensed
      icon={collapsed ? Timer : undefined}
      aria-label="Initialize Timing"
      toolTip="Initialize Timing Service Status"
      isLoading={reset.isPending || setup.isPending}
      onClick={() => reset.mutate({})}
    >
      {!collapsed && 'Initialize Timing'}
    </Button>
  );
}
