import { useEffect } from 'react';
import type { FieldErrors, FieldPath, FieldValues, UseFormReturn } from 'react-hook-form';

/** The dotted paths of the fields that show a mistake. */
const wrongFields = (errors: object, path = ''): string[] =>
  Object.entries(errors).flatMap(([name, error]) => {
    if (typeof error !== 'object' || !error || error instanceof Element) return [];
    return typeof error.type === 'string' ? [`${path}${name}`] : wrongFields(error, `${path}${name}.`);
  });

/** A mistake may lie between two fields: when a person corrects one of them, the other one is checked again, too. */
export function useCheckedAgain<Values extends FieldValues, Checked>({
  subscribe,
  trigger,
}: UseFormReturn<Values, unknown, Checked>) {
  useEffect(
    () =>
      subscribe({
        formState: { values: true },
        callback: ({ type, errors = {} }: { type?: string; errors?: FieldErrors }) => {
          const wrong = type === 'change' ? (wrongFields(errors) as FieldPath<Values>[]) : [];
          // After what follows from the change, such as the end that moves with its start.
          if (wrong.length) setTimeout(() => void trigger(wrong));
        },
      }),
    [subscribe, trigger],
  );
}
