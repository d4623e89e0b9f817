import { isEqual } from 'es-toolkit';
import type { SlotRecords } from './reads.ts';
import type { SimulationData } from './simulation-data.ts';
import type { AnySlot } from './slots.ts';

type ById<One> = Readonly<Record<string, One>>;

type Asked = {
  /** What the page held when it asked */
  before: SimulationData;
  /** What the server has said to be deleted since */
  gone: ReadonlySet<string>;
};

/** Records as they were answered. One that has come over the socket since they were asked for is newer. */
function renewed<One extends { _id: string }>(
  now: ById<One>,
  before: ById<One>,
  answered: readonly One[],
  gone: ReadonlySet<string>,
): ById<One> {
  const isNewer = (id: string) => now[id] !== before[id];
  const pushed = Object.entries(now).filter(([id]) => isNewer(id));
  const read = answered
    .filter(({ _id }) => !isNewer(_id) && !gone.has(_id))
    .map((one) => [one._id, isEqual(one, now[one._id]) ? now[one._id] : one] as const);
  const next = Object.fromEntries([...read, ...pushed]);
  const isSame = Object.keys(next).length === Object.keys(now).length && read.every(([id, one]) => now[id] === one);
  return isSame ? now : next;
}

/** Everything about the slots was read. What the answer lacks is gone, and so is the slot that it stood in. */
export function takeInSlots(
  now: SimulationData,
  answer: SlotRecords,
  { before, gone }: Asked,
): Partial<SimulationData> {
  const runs = renewed(now.runs, before.runs, answer.runs, gone);
  const setups = renewed(now.setups, before.setups, answer.setups, gone);
  const results = renewed(now.results, before.results, answer.results, gone);
  // Slots that were filled since weren't asked for.
  const wasThere = (slot: AnySlot, slots: readonly (AnySlot | null)[], id: 'runSheetID' | 'setupID') =>
    slots.some((one) => one && (one as never)[id] === (slot as never)[id]);
  return {
    runs,
    setups,
    results,
    isOutOfReach: false,
    runSlots: now.runSlots.map((slot) =>
      slot && !runs[slot.runSheetID] && wasThere(slot, before.runSlots, 'runSheetID') ? null : slot,
    ),
    setupSlots: now.setupSlots.map((slot) =>
      slot && !setups[slot.setupID] && wasThere(slot, before.setupSlots, 'setupID') ? null : slot,
    ),
  };
}
