/*
 * Builds the heading of a run sheet as up to two lines of text, the event above and the run below,
 * from whatever the run's record holds.
 */
import type { GetRunSheetDataForCarSetupByIdQuery } from '../../../api/generated/types.ts';

type Run = NonNullable<GetRunSheetDataForCarSetupByIdQuery['runSheet']>;

/**
 * Zero counts as known, so a start number or run of 0 is still shown, where a plain truth test
 * would drop it.
 */
const told = (value: unknown) => value !== null && value !== undefined && value !== '';

/** "F3 - 2024 - Monza -", and below it "  FP1 - #7 - Run 3 (Data: 4 )". What isn't known is left out. */
export function runTitle({ session, contestant, NRunTiming, NRun }: Run): string {
  const { name, season } = session?.event ?? {};
  const event = [season?.raceSeries?.name, season?.name, name].filter(told).map((part) => `${part} -`);
  const run = [told(NRunTiming) && `Run ${NRunTiming}`, told(NRun) && `(Data: ${NRun} )`].filter(Boolean).join(' ');
  const place = [session?.shortName, told(contestant?.startNumber) && `#${contestant?.startNumber}`, run];
  return [event.join(' '), `  ${place.filter(Boolean).join(' - ')}`].filter((line) => line.trim()).join('\n');
}
