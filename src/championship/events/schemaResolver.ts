import { type FieldErrors, type FieldValues, type Resolver, set } from 'react-hook-form';
import type { ZodType } from 'zod';

/** Checks a form's values against a schema; each message goes to the field that it is about. */
export const schemaResolver =
  <Values extends FieldValues, Checked>(schema: ZodType<Checked>): Resolver<Values, unknown, Checked> =>
  (values) => {
    const { data, error } = schema.safeParse(values);
    if (!error) return { values: data as Checked, errors: {} };
    const errors: FieldErrors<Values> = {};
    for (const { path, message } of error.issues) set(errors, path.join('.'), { type: 'validate', message });
    return { values: {}, errors };
  };
