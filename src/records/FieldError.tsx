import { useFormContext, useFormState } from 'react-hook-form';
import { FieldMessage } from '../ui/fieldLook.tsx';

/** What is wrong with a field of the form around, to stand under it. */
export function FieldError({ name }: { name: string }) {
  const { getFieldState } = useFormContext();
  const { error } = getFieldState(name, useFormState({ name }));
  return <FieldMessage>{error?.message}</FieldMessage>;
}
