/*
 * Warns in a form which damper adjusters lose their clicks, one line per damper, and draws nothing
 * if none do.
 */
import { useWatch } from 'react-hook-form';
import type { GetClicksForChassisSpecQuery } from '../../api/generated/types.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { lostClicks } from './lostClicks.ts';

/** Names what the setups lose that the form around it chooses. */
export function LostClicksList({ data }: { data: GetClicksForChassisSpecQuery }) {
  // Without a `control`, `useWatch` takes the form from its context: this has to be drawn inside a
  // form with these two fields, and it works out the losses anew when one of them changes.
  const [timeRangeStart, timeRangeEnd] = useWatch({ name: ['timeRangeStart', 'timeRangeEnd'] });
  const lost = lostClicks(data, { timeRangeStart, timeRangeEnd });
  if (!lost.size) return null;
  return (
    <WarningMessage level="yellow" isFullWidth>
      <div className="min-w-0 text-left wrap-anywhere">
        <p>The latest version lacks these damper adjusters, or has others in their place. Their clicks will be lost:</p>
        <ul className="mt-1 max-h-60 overflow-y-auto">
          {[...lost].map(([damper, adjusters]) => (
            <li key={damper}>
              {damper}: {[...adjusters].join(', ')}
            </li>
          ))}
        </ul>
      </div>
    </WarningMessage>
  );
}
