import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { inSteps, type Refresh, useWrite } from '../../api/useWrite.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { sendMany } from '../../records/sendMany.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

export interface Repair {
  /** What is mended, as people know it. */
  name: string;
  send: () => Promise<unknown>;
}

/** A record that can't be mended, and why. */
export class Unrepairable extends Error {}

const sendRepairs = inSteps((repairs: readonly Repair[]) => sendMany(repairs, ({ send }) => send()));

/** Everything that the checks show. */
const refresh: Refresh = [
  'SetupAssemblyLinking',
  'ChassisAssembliesWithTrackingSource',
  'PartsForDataCheckPage',
  'GetInconsitentChassisAssembliesForDataCheckPage',
  'GetInconsitentCarSetupsForDataCheckPage',
  'GetDataOverviewCarSetupsInfiniteQuery',
];

/**
 * Mends records, one or many: a failure stops none of the others. What has failed is named in `report`, and the lists are
 * read again. `repair` is always the same function.
 */
export function useRepairs() {
  const [refused, setRefused] = useState<{ name: string; reason: string }[]>([]);
  const write = useWrite({ useMutation: sendRepairs, failed: 'Unable to repair the records', refresh });
  const latest = useRef(write);
  useLayoutEffect(() => {
    latest.current = write;
  });

  const repair = useCallback(async (repairs: readonly Repair[]) => {
    setRefused([]);
    if (!repairs.length) return;
    const outcomes = await latest.current(repairs);
    const reasons = repairs.flatMap(({ name }, index) => {
      const { reason } = outcomes[index];
      return reason ? [{ name, reason }] : [];
    });
    setRefused(reasons);
    const count = repairs.length - reasons.length;
    if (count) showSuccessNotification(`${count} of ${repairs.length} done`);
  }, []);

  const report = refused.length > 0 && (
    <WarningMessage classNames="mx-0 items-start text-left">
      <div className="max-h-40 overflow-y-auto">
        <b>{refused.length} could not be repaired:</b>
        {refused.map(({ name, reason }, index) => (
          <p key={index}>
            {name}: {reason}
          </p>
        ))}
      </div>
    </WarningMessage>
  );
  return { repair, isPending: write.isPending, report };
}
