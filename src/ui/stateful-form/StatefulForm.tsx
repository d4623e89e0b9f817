// A form that holds the values of its fields itself, by their path. Take it for a record that is edited and saved as a
// whole. Where the page around the form reads or sets its values, let the page hold them: `useRecordForm`.
//   StatefulForm            the form element
//   useStatefulFormStatus   changed, saving, saved, refused: for its buttons
//   useStatefulField        one field: redraws for its own value alone
import { cloneDeep, isEqual } from 'es-toolkit';
import { type ComponentProps, createContext, useContext, useEffect, useMemo, useRef, useState } from 'react';
import {
  type DefaultValues,
  type FieldErrors,
  type FieldValues,
  FormProvider,
  get,
  type Path,
  type PathValue,
  type Resolver,
  set,
  type UseFormReturn,
  useController,
  useForm,
  useFormState,
} from 'react-hook-form';
import type { ZodType } from 'zod';
import type { MergeRules } from '../../domain/mergeRecord.ts';
import { logger } from '../../frame/base/log.ts';
import { cn } from '../cn.ts';
import { formFields } from '../fieldLook.tsx';
import { useCheckedAgain } from '../form/useCheckedAgain.ts';
import { useFollowedRecord } from '../form/useFollowedRecord.ts';

export type FormActions<Values> = {
  resetForm: () => void;
  setFieldValue: (path: string, value: unknown) => void;
  setFieldError: (path: string, message: string) => void;
  values: () => Values;
};

/** Messages by path: `{ 'info.name': 'Required' }`. */
type FormErrors = Record<string, string | undefined>;

/** What is wrong with one value, if anything. */
export type ValidateField = (value: unknown) => string | undefined | Promise<string | undefined>;

export type StatefulFormProps<Values extends FieldValues> = Omit<ComponentProps<'form'>, 'onSubmit'> & {
  initialValues: Values;
  /**
   * Ends when the values are stored. A failure, or `false`, means that they are not, and the form stays as it is.
   * `opened` is the record as the person knows it, for `useMergedWrite`.
   */
  onSubmit: (values: Values, form: FormActions<Values>, opened: Values) => Promise<unknown>;
  /** What follows, such as leaving the page: not for those who have gone on typing while the form was saved. */
  onSaved?: () => void;
  validate?: (values: Values) => FormErrors | undefined;
  validationSchema?: ZodType;
  validateOnBlur?: boolean;
  validateOnChange?: boolean;
  /** Takes over new initial values; what the user has changed stays. */
  enableReinitialize?: boolean;
  /** How the record merges with what others make of it meanwhile; a constant. */
  mergeRules?: MergeRules;
};

type Frame = { isSaved: boolean; validators: Map<string, ValidateField> };
const FormFrame = createContext<Frame>({ isSaved: false, validators: new Map() });

const modes = { all: 'all', change: 'onChange', blur: 'onBlur', submit: 'onSubmit' } as const;

export function StatefulForm<Values extends FieldValues>({
  initialValues,
  onSubmit,
  onSaved,
  validate,
  validationSchema,
  validateOnBlur = true,
  validateOnChange = true,
  enableReinitialize = true,
  mergeRules,
  className,
  ...rest
}: StatefulFormProps<Values>) {
  const [validators] = useState(() => new Map<string, ValidateField>());
  const [isSaved, setSaved] = useState(false);
  const form = useForm<Values>({
    defaultValues: initialValues as DefaultValues<Values>,
    mode: modes[validateOnChange ? (validateOnBlur ? 'all' : 'change') : validateOnBlur ? 'blur' : 'submit'],
    resolver: async (values) => resolve(values, await findErrors(values, { validate, validationSchema, validators })),
  });

  useCheckedAgain(form);
  const { known, keepSaved } = useFollowedRecord(form, initialValues, mergeRules, enableReinitialize);

  async function submit(values: Values) {
    setSaved(false);
    const sent = cloneDeep(form.getValues());
    try {
      if ((await onSubmit(values, actionsOf(form), known.current)) === false) return;
    } catch (error) {
      // Whoever saves tells the user why; the form only keeps what was typed.
      return logger.error('The form was not saved:', error);
    }
    keepSaved(values);
    setSaved(true);
    if (isEqual(form.getValues(), sent)) onSaved?.();
  }

  const frame = useMemo(() => ({ isSaved, validators }), [isSaved, validators]);
  return (
    <FormFrame value={frame}>
      <FormProvider {...form}>
        <form
          autoComplete="off"
          className={cn(formFields, className)}
          onSubmit={(event) => void form.handleSubmit(submit)(event)}
          {...rest}
        />
      </FormProvider>
    </FormFrame>
  );
}

export const actionsOf = <Values extends FieldValues>(form: UseFormReturn<Values>): FormActions<Values> => ({
  resetForm: () => form.reset(),
  setFieldValue: (path, value) =>
    form.setValue(path as Path<Values>, value as PathValue<Values, Path<Values>>, {
      shouldDirty: true,
      shouldTouch: true,
      shouldValidate: true,
    }),
  setFieldError: (path, message) => form.setError(path as Path<Values>, { type: 'validate', message }),
  values: form.getValues,
});

type Checks<Values> = Pick<StatefulFormProps<Values & FieldValues>, 'validate' | 'validationSchema'> & {
  validators: Map<string, ValidateField>;
};

async function findErrors<Values>(values: Values, { validate, validationSchema, validators }: Checks<Values>) {
  const errors: FormErrors = { ...validate?.(values as Values & FieldValues) };
  const checked = await validationSchema?.safeParseAsync(values);
  for (const issue of checked?.error?.issues ?? []) errors[issue.path.join('.')] ??= issue.message;
  for (const [path, check] of validators) errors[path] ??= await check(get(values, path));
  return errors;
}

function resolve<Values extends FieldValues>(
  values: Values,
  messages: FormErrors,
): Awaited<ReturnType<Resolver<Values>>> {
  const errors: FieldErrors<Values> = {};
  for (const [path, message] of Object.entries(messages)) if (message) set(errors, path, { type: 'validate', message });
  return Object.keys(errors).length ? { values: {}, errors } : { values, errors: {} };
}

export function useStatefulFormStatus() {
  const { isSaved } = useContext(FormFrame);
  const { isDirty, isSubmitting, errors } = useFormState();
  return { isDirty, isSubmitting, hasErrors: Object.keys(errors).length > 0, isSaved: isSaved && !isDirty };
}

/** One field of the enclosing form by its dotted path. */
export function useStatefulField(name: string, validate?: ValidateField) {
  const { validators } = useContext(FormFrame);
  const { field, fieldState } = useController({ name });
  const latest = useRef(validate);
  useEffect(() => {
    latest.current = validate;
  });
  const isChecked = !!validate;
  useEffect(() => {
    if (!isChecked) return;
    validators.set(name, (value) => latest.current?.(value));
    return () => {
      validators.delete(name);
    };
  }, [validators, name, isChecked]);
  return { ...field, error: fieldState.error?.message };
}
