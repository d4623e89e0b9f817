import type { Question } from '../../records/useQuestion.tsx';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { runsOnLayout, runsWithoutLayout } from './runsOnLayout.ts';

const inWords = (driven: { count: number } | undefined) =>
  !driven ? 'all runs' : driven.count === 1 ? '1 run' : `${driven.count} runs`;

/** What was driven on a layout is as long as its laps are, and the parts and tyres have run as far. */
export async function lengthQuestion(layoutID: string): Promise<Question | undefined> {
  const driven = await runsOnLayout(layoutID).catch(() => undefined);
  if (driven?.count === 0) return undefined;
  const runs = inWords(driven);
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

/** Laps that name no layout are as long as those of the event's first one. */
export async function firstLayoutQuestion(eventID: string): Promise<Question | undefined> {
  const driven = await runsWithoutLayout(eventID).catch(() => undefined);
  if (driven?.count === 0) return undefined;
  const runs = inWords(driven);
  return {
    title: 'Change the first track layout?',
    text: `Laps that name no layout are as long as those of the first one. So this changes the distance of ${runs} of this event, and the mileage of the parts and tyres that were on the car.`,
    yes: `Change ${runs}`,
  };
}
