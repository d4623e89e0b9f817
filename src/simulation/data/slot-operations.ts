/*
 * Turns what the person does with the slots into changes of the page's state, all of them through
 * `update`. Changes that build on what is there are functions of the newest state. Slots and their
 * lists are copied, not altered in place, because `settled` and the local cache find changes by
 * comparing objects.
 */
import { mapValues } from 'es-toolkit';
import type { SlotKind, SlotOperations, Update } from './simulation-data.ts';
import { type AnySlot, defaultRunSimulationColors, emptyRunSlots, type ResultView } from './slots.ts';

/** The same view without a colour of its own */
const plain = ({ show }: ResultView): ResultView => ({ show });

/** What the person does with the slots. */
export function slotOperations(update: Update): SlotOperations {
  // An empty slot gives no fields to change, so a late click on it does nothing.
  const changeSlot = (kind: SlotKind, index: number, change: (slot: AnySlot) => Partial<AnySlot>) =>
    update((state) => {
      const slot = state[kind][index];
      return slot ? { [kind]: (state[kind] as AnySlot[]).with(index, { ...slot, ...change(slot) } as AnySlot) } : {};
    });
  // Views that are missing stay missing. With an empty record in their place, `settled` would take
  // finished results that were there all along for new ones and show them.
  const changeViews = (kinds: readonly SlotKind[], change: (view: ResultView, id: string) => ResultView) =>
    update((state) =>
      Object.fromEntries(
        kinds.map((kind) => [
          kind,
          (state[kind] as (AnySlot | null)[]).map(
            (slot) => slot && { ...slot, views: slot.views && mapValues(slot.views, change) },
          ),
        ]),
      ),
    );
  const showAll = (show: boolean) => () => changeViews(['runSlots'], (view) => ({ ...view, show }));

  return {
    setAmbientConditions: (field, value) =>
      update(({ ambientConditions }) => ({ ambientConditions: { ...ambientConditions, [field]: value } })),
    setSelectedAmbientConditions: (selectedAmbientConditions) => update({ selectedAmbientConditions }),

    clearRunSlot: (index) => update(({ runSlots }) => ({ runSlots: runSlots.with(index, null) })),
    clearRunSlots: () => update({ runSlots: emptyRunSlots }),
    setSetupSlot: (slot, index) => update(({ setupSlots }) => ({ setupSlots: setupSlots.with(index, slot) })),
    foldSlot: (kind, index) => changeSlot(kind, index, ({ showSimResults }) => ({ showSimResults: !showSimResults })),
    // Both slots are read from the old list, so the second `with` doesn't see the first. The
    // colours go along.
    swapRunSlots: (a, b) =>
      update(({ runSlots }) => ({ runSlots: runSlots.with(a, runSlots[b]).with(b, runSlots[a]) })),
    // `to` counts in the list without the moved slot: from 0 to 2 turns a, b, c into b, c, a.
    shuffleRunSlots: (from, to) =>
      update(({ runSlots }) => ({ runSlots: runSlots.toSpliced(from, 1).toSpliced(to, 0, runSlots[from]) })),

    // Runs with the same setup share its results, so the view changes in each slot that has the
    // id.
    setShowHideSimResult: (id, show) =>
      changeViews(['runSlots', 'setupSlots'], (view, one) => (one === id ? { ...view, show } : view)),
    hideAllSimResults: showAll(false),
    showAllSimResults: showAll(true),

    // The results lose their own colours, or they would hide the new one of the slot. Whether they
    // show stays.
    updateSlotColor: (kind, index, color) =>
      changeSlot(kind, index, ({ views }) => ({ color, views: views && mapValues(views, plain) })),
    // Without a colour the field is left out altogether, and `colorIn` falls back to the slot's.
    updateSimResultColor: (kind, index, id, color) =>
      changeSlot(kind, index, ({ views }) => ({
        views: views && { ...views, [id]: { ...plain(views[id]), ...(color && { color }) } },
      })),
    resetRunSlotColors: () =>
      update(({ runSlots }) => ({
        runSlots: runSlots.map(
          (slot, index) =>
            slot && {
              ...slot,
              views:
                slot.views && mapValues(slot.views, (view) => ({ ...view, color: defaultRunSimulationColors[index] })),
            },
        ),
      })),
  };
}
