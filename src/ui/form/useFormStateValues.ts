import { type FieldValues, useFormContext, useWatch } from 'react-hook-form';
import { actionsOf, type FormActions, useStatefulFormStatus } from '../stateful-form/StatefulForm.tsx';

/**
 * The values of the enclosing `StatefulForm`, with its state and actions, for parts of it that read or
 * set other fields. They redraw at every change in the form.
 */
export function useFormStateValues<Values extends FieldValues>() {
  const form = useFormContext<Values>();
  const values = useWatch({ control: form.control }) as Values;
  const status = useStatefulFormStatus();
  const actions: FormActions<Values> = actionsOf(form);
  return { values, form: { ...status, ...actions } };
}
