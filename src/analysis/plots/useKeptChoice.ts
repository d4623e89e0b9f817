import { useCallback, useEffect, useRef, useState } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { returnStoreNameForFlexLayoutIntention } from '../../frame/base/dashboardDatabase.ts';
import { ownData } from '../../frame/ownData.ts';

/**
 * A choice that all plots of a page share. This machine keeps it for the next visit: `restore` gives the choice that a
 * stored value stands for, or nothing where it stands for none.
 */
export function useKeptChoice<Value>(
  intendedFor: EnumFlexLayoutConfigIntendedFor,
  key: string,
  initial: Value | (() => Value),
  restore: (stored: unknown) => Value | undefined,
) {
  const store = returnStoreNameForFlexLayoutIntention(intendedFor);
  const [value, setValue] = useState(initial);
  const [isRead, setRead] = useState(false);
  const isChosen = useRef(false);

  const choose = useCallback(
    (next: Value) => {
      isChosen.current = true;
      setValue(next);
      void ownData(store).keepChoices({ [key]: next });
    },
    [store, key],
  );

  const restored = useRef(restore);
  useEffect(() => {
    let isHere = true;
    const take = (stored: unknown) => {
      const kept = restored.current(stored);
      // Whoever chose while it was read wants what they chose.
      if (isHere && !isChosen.current && kept !== undefined) setValue(kept);
    };
    ownData(store)
      .readChoice(key)
      .then(take, (error) => console.error('Error reading from IndexDB: ', error))
      .finally(() => isHere && setRead(true));
    return () => {
      isHere = false;
    };
  }, [store, key]);

  return { value, choose, isRead };
}
