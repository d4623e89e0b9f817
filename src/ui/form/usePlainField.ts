import {
  type Control,
  type FieldPath,
  type FieldValues,
  type RegisterOptions,
  type UseControllerReturn,
  useController,
} from 'react-hook-form';
import type { PlainFrameProps } from './PlainBase.tsx';

export type FieldRules<V extends FieldValues, N extends FieldPath<V>> = Omit<
  RegisterOptions<V, N>,
  'valueAsNumber' | 'valueAsDate' | 'setValueAs' | 'disabled'
>;

/** What every controlled field takes besides the properties of the plain control that it wraps. */
export type FieldBinding<V extends FieldValues, N extends FieldPath<V> = FieldPath<V>> = {
  control: Control<V>;
  /** path in the form's values */
  name: N;
  rules?: FieldRules<V, N>;
};

/** Binds one plain control to one field of the form: only that control redraws when the field changes. */
export function usePlainField<V extends FieldValues, N extends FieldPath<V>>(
  { control, name, rules }: FieldBinding<V, N>,
  disabled?: boolean,
): {
  field: UseControllerReturn<V, N>['field'];
  frame: Pick<PlainFrameProps, 'status' | 'error' | 'disabled' | 'isRequired'>;
} {
  const { field, fieldState } = useController({ control, name, rules });
  const required = rules?.required;
  return {
    field,
    frame: {
      status: fieldState.invalid ? 'error' : 'normal',
      // A rule without words is told by its kind, never by the red frame alone.
      error: fieldState.error?.message || (fieldState.error?.type === 'required' ? 'Required field' : undefined),
      disabled: field.disabled || disabled,
      isRequired: Boolean(typeof required === 'object' ? required.value : required),
    },
  };
}
