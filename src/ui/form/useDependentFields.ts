import { useCallback, useEffect, useRef } from 'react';
import type { FieldValues, Path, PathValue, UseFormReturn } from 'react-hook-form';
import { type ChoiceChain, withCleared } from '../../domain/choice-chain.ts';

/**
 * Clears the choices of a form that lie below one that changes. `chain` is a constant. Gives a function that clears those
 * below a choice which stays.
 */
export function useDependentFields<Values extends FieldValues>(
  { subscribe, getValues, setValue }: Pick<UseFormReturn<Values>, 'subscribe' | 'getValues' | 'setValue'>,
  chain: ChoiceChain<Values>,
) {
  const before = useRef(getValues());
  const clearBelow = useCallback(
    (name: keyof Values) => {
      const { [name]: above, ...cleared } = withCleared(chain, { [name]: undefined } as Partial<Values>);
      for (const [lower, empty] of Object.entries(cleared))
        setValue(lower as Path<Values>, empty as PathValue<Values, Path<Values>>, { shouldDirty: true });
    },
    [setValue, chain],
  );
  useEffect(
    () =>
      subscribe({
        formState: { values: true },
        callback: ({ name, values }) => {
          const last = before.current;
          before.current = { ...values };
          if (name && last[name] !== values[name]) clearBelow(name);
        },
      }),
    [subscribe, clearBelow],
  );
  return clearBelow;
}
