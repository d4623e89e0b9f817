import type { FieldValues, UseFormReturn } from 'react-hook-form';
import { useGoBack } from '../useGoBack.ts';

/**
 * Leaves the page of a form that has just been stored. What stands in it counts as saved first, since the way back
 * would otherwise ask about unsaved changes as soon as the form no longer submits.
 */
export function useCloseSaved<Values extends FieldValues>({
  reset,
  getValues,
}: Pick<UseFormReturn<Values>, 'reset' | 'getValues'>) {
  const goBack = useGoBack();
  return () => {
    reset(getValues());
    goBack();
  };
}
