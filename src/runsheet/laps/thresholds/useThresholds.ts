/*
 * Keeps the edited bands of a run sheet apart from the stored ones and brings the two together on
 * saving. An edit becomes a draft that hides the stored bands; save queues it behind the save
 * before, and sendBands merges it with the newest stored list and writes the result. The draft
 * goes once the run sheet has been asked for again, unless a newer edit has replaced it. Refs hold
 * what has to be current after an await, where the state of an older render would be out of date.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { fetcher } from '../../../api/fetcher.ts';
import type { EnumLapType } from '../../../api/generated/enumerations/EnumLapType.ts';
import type { EnumLaptimeThresholdsScope } from '../../../api/generated/enumerations/EnumLaptimeThresholdsScope.ts';
import { useApplyLaptimeThresholdsMutation } from '../../../api/generated/operations/ApplyLaptimeThresholds.ts';
import { GetRunSheetByIdDocument } from '../../../api/generated/operations/GetRunSheetById.ts';
import { SetLaptimeThresholdsDocument } from '../../../api/generated/operations/SetLaptimeThresholds.ts';
import type { LaptimeThresholdBandInput } from '../../../api/generated/types.ts';
import { inSteps, useWrite } from '../../../api/useWrite.ts';
import { notNullish } from '../../../domain/guards.ts';
import { showSuccessNotification } from '../../../frame/base/notifications.tsx';
import { useLatestRunSheet, useRunSheetContext } from '../../../runs/data/RunSheetContext.tsx';
import { type Bands, bandsOf, isAllEmpty, mergeBands, toInput } from './threshold-bands.ts';

type Input = LaptimeThresholdBandInput[];
/**
 * 'incomplete' means that nothing was sent, 'failed' that sending threw. The draft stays in both
 * cases.
 */
type Outcome = 'saved' | 'incomplete' | 'failed';

const failed = (reason: string) => reason;

/** The lap time bands of one run sheet: stored ones, and an edited list over them until that is saved. */
export function useThresholds(runSheetID: string, lapTypes: readonly EnumLapType[]) {
  const client = useQueryClient();
  const latest = useLatestRunSheet();
  const stored = useRunSheetContext(({ runSheet }) => runSheet?.laptimeThresholds);
  const [draft, setDraft] = useState<Bands | null>(null);
  const [isIncomplete, setIsIncomplete] = useState(false);
  const [repairs, setRepairs] = useState(0);
  // Remembers a refused save until one succeeds, which then raises repairs. The view has that
  // count in the keys of its rows, so they mount anew.
  const hasFailed = useRef(false);
  /** The most recently edited list, while it isn't saved. */
  const unsaved = useRef<Bands | null>(null);
  /** What the edited list was made from, where that isn't stored as it stands. */
  const opened = useRef<Bands | null>(null);
  const lastSave = useRef<{ bands: Bands; outcome: Promise<Outcome> } | null>(null);
  // The bands come as a function, so that reading them is part of the write: copyFromPrevious may
  // have to fetch them first, and a failure there ends the write as well.
  const set = useWrite({
    useMutation: inSteps(async (read: () => Input | Promise<Input>) => {
      await fetcher(SetLaptimeThresholdsDocument, { runSheetID, bands: await read() })();
    }),
    failed,
  });
  const apply = useWrite({ useMutation: useApplyLaptimeThresholdsMutation, failed, refresh: ['GetRunSheetByID'] });
  const bands = draft ?? bandsOf(stored, lapTypes);

  async function send(read: () => Input | Promise<Input>) {
    await set(read);
    // The draft gives way only when the run sheet has the new bands, or the old ones would flash up.
    await client.invalidateQueries({ queryKey: ['GetRunSheetByID'] });
  }

  async function sendBands(edited: Bands): Promise<Outcome> {
    // The server takes the list whole, so it gets what colleagues have changed in it meanwhile, too.
    const newest = bandsOf(latest().runSheet?.laptimeThresholds, lapTypes);
    const own = toInput(edited);
    // An edited list that is incomplete by itself is never sent. If only the merged list is
    // incomplete, the edited one goes out alone. An all-empty list gives [], which is truthy and
    // so passes the check below and clears the stored bands.
    const input = own && (toInput(mergeBands({ opened: opened.current ?? newest, stored: newest, edited })) ?? own);
    if (!input) {
      setIsIncomplete(true);
      return 'incomplete';
    }
    try {
      await send(() => input);
    } catch {
      hasFailed.current = true;
      // Otherwise save would answer a second try with the same list by handing back this failed
      // outcome. A newer save that has taken the place stays.
      if (lastSave.current?.bands === edited) lastSave.current = null;
      return 'failed';
    }
    const isLast = unsaved.current === edited;
    // Stored as no bands, an all-empty list would come back from bandsOf as the three starting
    // rows. The draft therefore stays, so that four blank rows don't shrink to three.
    const isStaying = isAllEmpty(edited);
    // If a newer edit is waiting, the list just saved becomes its base, so that the next merge
    // counts only what was changed after it.
    opened.current = isLast && !isStaying ? null : edited;
    if (!isStaying) setDraft((now) => (now === edited ? null : now));
    if (isLast) unsaved.current = null;
    if (hasFailed.current) setRepairs((count) => count + 1);
    hasFailed.current = false;
    setIsIncomplete(false);
    return 'saved';
  }

  /** One save for each edit, whoever asks for it, and one after another. */
  function save(edited: Bands): Promise<Outcome> {
    const { bands, outcome: before } = lastSave.current ?? {};
    // A field may have started the save of this list when applyTo asks for it again; both then
    // wait for the same promise.
    if (before && bands === edited) return before;
    // A refused save resolves as 'failed' instead of rejecting, so the next one in the queue still
    // runs.
    const outcome = before ? before.then(() => sendBands(edited)) : sendBands(edited);
    lastSave.current = { bands: edited, outcome };
    return outcome;
  }

  function edit(edited: Bands) {
    // Only the first edit sets the base. Later ones keep it, or the merge would take earlier
    // unsaved changes for stored values.
    opened.current ??= bands;
    unsaved.current = edited;
    setDraft(edited);
  }

  function editAndSave(edited: Bands) {
    edit(edited);
    return save(edited);
  }

  async function applyTo(scope: EnumLaptimeThresholdsScope) {
    // The mutation sends no bands, only the run sheet and the scope. Going on after 'incomplete'
    // or 'failed' would apply the older stored bands.
    if (unsaved.current && (await save(unsaved.current)) !== 'saved') return;
    await apply({ runSheetID, scope }).then(
      ({ applyLaptimeThresholds: count }) =>
        showSuccessNotification(`Lap types changed on ${count} ${count === 1 ? 'lap' : 'laps'}`),
      () => {},
    );
  }

  async function copyFromPrevious() {
    const { runSheet, previousRunSheet } = latest();
    const id = runSheet?.prevRunSheetID;
    if (!id) return;
    // The previous run sheet at hand is used only if it is the linked one; otherwise it is
    // fetched. If it has no bands, the result is [], which empties those of this run.
    const readBands = async () => {
      const previous =
        previousRunSheet?._id === id ? previousRunSheet : (await fetcher(GetRunSheetByIdDocument, { id })()).runSheet;
      const bands = previous?.laptimeThresholds?.bands?.filter(notNullish) ?? [];
      return bands.map(({ lapType, upperBound }) => ({
        lapType: lapType ?? undefined,
        upperBound: upperBound ?? undefined,
      }));
    };
    try {
      await send(readBands);
    } catch {
      return;
    }
    // Reached only after a successful copy, so a failed one leaves the edited list in place.
    unsaved.current = null;
    opened.current = null;
    setDraft(null);
    setIsIncomplete(false);
  }

  return { bands, isIncomplete, repairs, edit, editAndSave, applyTo, copyFromPrevious, isApplying: apply.isPending };
}
