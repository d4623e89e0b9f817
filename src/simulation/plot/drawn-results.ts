import type { LoadedSimResult } from '../../analysis/data/overview-data.ts';
import { airText } from '../data/airText.ts';
import type { SimulationData } from '../data/simulation-data.ts';
import { type AnySlot, colorIn, resultsIn } from '../data/slots.ts';

export type DrawnResult = LoadedSimResult & {
  carSetupID: string | null;
  /** In which slot it stands: "Slot 2", or "User setup 1" */
  slotName: string;
  isOutdated: boolean;
  /** In which it was simulated: "21.5 °C, 1013 mbar" */
  air: string;
};

type Source = Pick<SimulationData, 'heldChannels' | 'results' | 'runSlots' | 'setupSlots'>;

/** What the eyes of the slots have switched on: the results whose values are here, and how many are still on their way. */
export function drawnResults({ heldChannels, results, runSlots, setupSlots }: Source) {
  let coming = 0;
  const drawnIn = (name: string) => (slot: AnySlot | null, index: number) =>
    (slot ? resultsIn(slot, results) : []).flatMap((result): DrawnResult[] => {
      if (!slot?.views?.[result._id]?.show || result.status !== 'COMPLETE') return [];
      const held = heldChannels[result._id];
      if (!held) coming++;
      // A car model that was made has no curves.
      if (!held?.data?.length) return [];
      return [
        {
          ...result,
          data: held.data,
          refValues: null,
          runSheetID: null,
          color: colorIn(slot, result._id),
          slotName: `${name} ${index + 1}`,
          isOutdated: !!result.isCarSetupChanged,
          air: airText(result),
        },
      ];
    });
  const drawn = [...setupSlots.flatMap(drawnIn('User setup')), ...runSlots.flatMap(drawnIn('Slot'))];
  return { drawn, coming };
}
