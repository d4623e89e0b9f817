/*
 * Shows two things in one button: a ring for whether the status could be asked, and a dot or a
 * word for what timing does. Both come from useTimingServiceStatus, whose entries timingState sums
 * up in one state. The button is disabled for anybody but an administrator, who also gets the
 * SessionPrompt while timing isn't running.
 */
import { useNavigate } from 'react-router';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { hasRequiredRoles } from '../base/loginChecks.ts';
import { timingServicePaths } from '../base/paths.ts';
import { SessionPrompt } from './SessionPrompt.tsx';
import { timingState } from './timingServiceStatus.ts';
import { useTimingServiceStatus } from './useTimingServiceStatus.ts';

/**
 * The keys are the results that timingState can give. The entry is taken apart without a check, so
 * a further state needs its look here.
 */
const looks = {
  RUNNING: {
    text: 'Running',
    fill: 'bg-success-fill text-white',
    dot: 'bg-success ring-2 ring-success/30',
  },
  STOPPED: { text: 'Stopped', fill: 'bg-error-fill text-white', dot: 'bg-error' },
  ERROR: { text: 'Error', fill: 'bg-error-soft text-error', dot: 'bg-error' },
};

/** Whether timing runs. An administrator gets from here to its controls. */
export function TimingServiceStatusIndicator({ collapsed }: { collapsed: boolean }) {
  const navigate = useNavigate();
  const { timingStatus, isLoading, error } = useTimingServiceStatus();
  const isAdmin = hasRequiredRoles(['ADMIN']);
  // Without entries this is 'STOPPED', also before the first answer. That is why the prompt below
  // asks for timingStatus as well: it must not appear while nothing is known.
  const state = timingState(timingStatus);
  const { text, fill, dot } = looks[state];
  // Only an error turns the ring red, so it is green while the first answer is still awaited.
  const ring = <i className={cn('size-2 rounded-full border-2', error ? 'border-error' : 'border-success')} />;
  // False once there is an error, so that the wide form then shows the state beside 'Disconnected'
  // and not 'Connecting'.
  const connecting = isLoading && !error && <span>Connecting</span>;
  return (
    <>
      <CustomTooltipWrapper content={isAdmin ? 'Go to Service Controls' : undefined}>
        <button
          type="button"
          disabled={!isAdmin}
          aria-label={collapsed ? `Timing ${error ? 'Disconnected' : isLoading ? 'Connecting' : text}` : undefined}
          onClick={() => navigate(timingServicePaths.getIndexPath())}
          className={cn(
            'flex items-center',
            collapsed
              ? 'gap-1 py-1 text-2xs'
              : 'h-5 gap-1.5 rounded-full border border-line pl-1.5 text-2xs font-semibold uppercase',
            // All three words fit into the sidebar.
            !collapsed && error && 'gap-1 tracking-tighter',
          )}
        >
          {ring}
          {collapsed ? (
            <>
              <i className={cn('size-2 rounded-full', isLoading ? 'bg-off' : dot)} />
              {connecting}
            </>
          ) : (
            <>
              Timing
              {connecting || <b className={cn('rounded-full px-1.5 leading-[18px]', fill)}>{text}</b>}
              {error && <span className="pr-1.5 text-error">Disconnected</span>}
            </>
          )}
        </button>
      </CustomTooltipWrapper>
      {isAdmin && timingStatus && state !== 'RUNNING' && <SessionPrompt collapsed={collapsed} />}
    </>
  );
}
