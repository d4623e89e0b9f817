import type { Question } from '../../records/useQuestion.tsx';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { runsOnLayout } from './runsOnLayout.ts';

/** What was driven on a layout is as long as its laps are, and the parts and tyres have run as far. */
export async function lengthQuestion(layoutID: string): Promise<Question | undefined> {
  const driven = await runsOnLayout(layoutID).catch(() => undefined);
  if (driven?.count === 0) return undefined;
  const runs = !driven ? 'all runs' : driven.count === 1 ? '1 run' : `${driven.count} runs`;
  return {
    title: 'Correct the lap length?',
    text: (
      <>
        This changes the distance of {runs} on this layout
        {driven?.since && (
          <>
            {' '}
            since <DisplayTime dateTime={driven.since} timeFormat="DATE" />
          </>
        )}
        , and the mileage of the parts and tyres that were on the car.
      </>
    ),
    yes: `Correct ${runs}`,
  };
}
