import type { FieldPath, FieldValues } from 'react-hook-form';
import { NumberField, type ValueFieldProps } from './NumberField.tsx';

type DateTimeFieldProps<V extends FieldValues, N extends FieldPath<V>> = Omit<
  ValueFieldProps<V, N>,
  'type' | 'step' | 'timeZone'
> & {
  /** This computer's zone unless given. */
  displayTimezone?: string;
};

/** An instant, shown and typed as the wall clock of one zone. Two fields of one instant may show it in two zones. */
export const DateTimeField = <V extends FieldValues, N extends FieldPath<V>>({
  displayTimezone,
  ...props
}: DateTimeFieldProps<V, N>) => (
  <NumberField {...(props as ValueFieldProps<V, N>)} type="datetime-local" timeZone={displayTimezone} />
);
