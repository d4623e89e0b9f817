import { isEqual, pick, pickBy, zip } from 'es-toolkit';
import { use } from 'react';
import { saveValues } from '../../../api/edits/edits.ts';
import { isSame, pathOf, toInput, valueAt } from '../../../api/edits/record-path.ts';
import { useAddPartInstanceMutation } from '../../../api/generated/operations/AddPartInstance.ts';
import { useRemovePartInstanceMutation } from '../../../api/generated/operations/RemovePartInstance.ts';
import type { CreateOnePartInstanceInput } from '../../../api/generated/types.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { Withdrawn } from '../../../api/writeCheck.ts';
import { versionIn } from '../../../domain/specification-versions.ts';
import type { ServerValue } from '../../../domain/values.ts';
import { valuesBelow } from '../../fields/valuesBelow.ts';
import { type LeftChoice, LeftChoices } from '../../runtime/LeftChoices.ts';
import { findPartInstance } from '../../runtime/part-instances.ts';
import { cornerToReadingLocation } from '../../runtime/reading-locations.ts';
import { type FlexSetup, useLatestSetup, useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { type OfferedSpec, placeOf } from './offered-specs.ts';

interface Choice {
  /** Where the setup has the id of the specification. */
  idName: string;
  all: readonly OfferedSpec[] | undefined;
  /** What is chosen, as the list has it. */
  entry: LeftChoice['entry'] | undefined;
  /** What else another choice changes in the setup, by its names. */
  below: (id: ServerValue) => Readonly<Record<string, ServerValue>>;
  /** Is a part built in for it? */
  hasPart?: boolean;
}

const kept = ['parentID', 'partID', 'specificationID', 'specificationGroupID', 'readingLocation'] as const;

/** What goes with a specification when another one is chosen, and comes back with it. */
export function useLeftChoices({ idName, all, entry, below, hasPart }: Choice) {
  const left = use(LeftChoices);
  const latest = useLatestSetup();
  const remove = useWrite({
    useMutation: useRemovePartInstanceMutation,
    failed: null,
    log: 'The part of the former specification was not removed',
  });
  const add = useWrite({ useMutation: useAddPartInstanceMutation, failed: 'Unable to build the former part in again' });

  const now = (name: string): ServerValue => valueAt(latest().carSetup, pathOf(name)) ?? null;
  const here = useSetupFlexContext(({ carSetup }) => [carSetup?._id, carSetup?.chassisSpecID, idName].join(' '));
  const leftHere = () => left.get(here) ?? [];
  /** A specification that somebody has changed since is another one. */
  function leftAs(id: ServerValue) {
    const listed = versionIn(all, id as string | null);
    return leftHere().find(({ entry }) => (listed ? isEqual(entry, listed) : entry._id === id));
  }
  /** All that another choice could take away. */
  function hanging() {
    const names = Object.keys({ ...valuesBelow(idName), ...below(null) });
    const values = names.map(now).map((value) => (Array.isArray(value) ? value.map(toInput) : value) as ServerValue);
    return Object.fromEntries(zip(names, values));
  }

  /** Not before the other choice is stored: the car would have neither. The sheet may show another setup by then. */
  function takeOut(choice: LeftChoice, setup: FlexSetup) {
    const { carSetup, query: view, isForwarded } = latest();
    const { specificationID, values } = choice;
    const isHere = carSetup?._id === setup._id;
    const readingLocation = cornerToReadingLocation(placeOf(idName));
    // Whoever was quick has chosen it again.
    if (!readingLocation || (isHere && now(idName) === specificationID)) return;
    // A part that was chosen a moment ago has arrived by now.
    const part = findPartInstance(isHere ? carSetup : setup, { specificationID, readingLocation });
    if (!part) return;
    choice.part = remove({ id: part._id }).then(
      () => part,
      (error) => {
        // The part stays on the car, and so does what it is made to.
        if (error instanceof Withdrawn) {
          const all = Object.entries({ [idName]: specificationID, ...values });
          const placed = all.map(([name, value]) => [pathOf(name), value] as const);
          const typing = { view, isForwarded, together: true };
          saveValues('UpdateCarSetupMutation', setup._id, placed, typing).catch(() => {});
        }
        return undefined;
      },
    );
  }

  async function buildIn(choice: LeftChoice) {
    const part = await choice.part;
    if (!part) return;
    const { measurements, trackingItemReferenceDate } = part;
    const record = { ...pick(part, kept), trackingItemReferenceDate, measurements: measurements?.map(toInput) };
    add.start({ record: record as CreateOnePartInstanceInput });
  }

  return {
    /** Those that can be chosen again, also when they are offered no more. */
    entries: leftHere().map(({ entry }) => entry),
    /** The id that the setup had of this entry. */
    idOf: (id: ServerValue) => leftAs(id)?.specificationID ?? id,
    valuesWith(id: ServerValue) {
      const former = leftAs(id);
      const values = former ? { ...valuesBelow(idName), ...below(null), ...former.values } : below(id);
      return pickBy(values, (value, name) => !isSame(value, now(name)));
    },
    /** Notes what is there. What it gives back is for when the other choice is stored. */
    leave(id: ServerValue) {
      const former = leftAs(id);
      const { carSetup } = latest();
      const specificationID = now(idName);
      const choice =
        entry && typeof specificationID === 'string' ? { entry, specificationID, values: hanging() } : undefined;
      if (choice) left.set(here, [...leftHere().filter((one) => one.entry._id !== choice.entry._id), choice]);
      return () => {
        if (choice && carSetup && hasPart) takeOut(choice, carSetup);
        if (former) void buildIn(former);
      };
    },
  };
}
