import { type FieldValues, useFormContext, useWatch } from 'react-hook-form';
import { actionsOf, type FormActions, useLegacyFormStatus } from '../older-form/LegacyForm.tsx';

/**
 * The values of the enclosing form of the older generation, with its state and actions, for parts of it that read or
 * set other fields. They redraw at every change in the form.
 */
export function useFormStateValues<Values extends FieldValues>() {
  const form = useFormContext<Values>();
  const values = useWatch({ control: form.control }) as Values;
  const status = useLegacyFormStatus();
  const actions: FormActions<Values> = actionsOf(form);
  return { values, form: { ...status, ...actions } };
}
