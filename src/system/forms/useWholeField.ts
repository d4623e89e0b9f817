import { useCallback } from 'react';
import { useFormContext } from 'react-hook-form';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';

/**
 * A list or map of the form around that is edited as one value. `change` is always the same function, and begins with
 * what stands there when it is called.
 */
export function useWholeField<Value>(name: string) {
  const { value } = useStatefulField(name);
  const { getValues, setValue } = useFormContext();
  const change = useCallback(
    // Not by the field's own handler, which takes a map with a key "target" for an event.
    (edit: (now: Value) => Value) =>
      setValue(name, edit(getValues(name)), { shouldDirty: true, shouldTouch: true, shouldValidate: true }),
    [getValues, setValue, name],
  );
  return [value as Value, change] as const;
}
