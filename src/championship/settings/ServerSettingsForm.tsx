/*
 * Edits the settings that apply to the whole server and saves both sections as one record. On
 * submit, the values last known from the server and the edited ones go to useMergedWrite, which
 * also gets a way to read the current state. After a save that succeeded, the edited values are
 * kept as the new base; otherwise the form stays as it is.
 */
import type { ReactNode } from 'react';
import { useForm } from 'react-hook-form';
import { fetcher } from '../../api/fetcher.ts';
import { ServerSettingsDocument } from '../../api/generated/operations/ServerSettings.ts';
import { useUpdateServerSettingsMutation } from '../../api/generated/operations/UpdateServerSettings.ts';
import type { ServerSettingsQuery } from '../../api/generated/types.ts';
import { type SimColoringMethod, toSimColoringMethod } from '../../domain/sim-coloring.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { CheckboxField } from '../../ui/form/CheckboxField.tsx';
import { CustomForm } from '../../ui/form/CustomForm.tsx';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { useFollowedRecord } from '../../ui/form/useFollowedRecord.ts';
import { FormHeader } from '../../ui/stateful-form/FullPageForm.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/**
 * The nesting is that of the mutation's input, so the values are sent without conversion. The
 * field names below are paths into it, such as simulationColoring.method.
 */
interface ServerSettingsValues {
  copyAssembly: { copyInactiveParts: boolean };
  simulationColoring: { method: SimColoringMethod };
}

/**
 * Fills in what an answer leaves out: a missing flag becomes false. The page uses it for the first
 * values and the form for its read before writing, so a missing setting looks the same in both and
 * doesn't pass for a change.
 */
export const settingsOf = ({ serverSettings }: ServerSettingsQuery): ServerSettingsValues => ({
  copyAssembly: { copyInactiveParts: serverSettings?.copyAssembly?.copyInactiveParts ?? false },
  simulationColoring: { method: toSimColoringMethod(serverSettings?.simulationColoring?.method) },
});

/**
 * The type refuses a value that is no SimColoringMethod, but doesn't notice a method without an
 * entry here.
 */
const methods: { label: string; value: SimColoringMethod }[] = [
  { label: 'Own palette color per sim result', value: 'OWN_PALETTE' },
  { label: 'Inherit the color of the parent run', value: 'INHERIT_FROM_RUN' },
];

export function ServerSettingsForm({ settings }: { settings: ServerSettingsValues }) {
  // react-hook-form takes defaultValues at the first render; settings that arrive later are left
  // to useFollowedRecord.
  const form = useForm({ defaultValues: settings });
  const { control, formState, handleSubmit, reset } = form;
  // formState tracks which of its properties are read, so reading both here is what makes the
  // component render when they change.
  const { isDirty, isSubmitting } = formState;
  useUnsavedChanges(isDirty, { isSaving: isSubmitting });

  const { known, keepSaved } = useFollowedRecord(form, settings);
  // The question it returns has to be rendered below, or what it asks would never be seen.
  const { save, question } = useMergedWrite({
    // Asks the server directly instead of taking the settings from the props, which may be older.
    read: async () => settingsOf(await fetcher(ServerSettingsDocument)()),
    useMutation: useUpdateServerSettingsMutation,
    // The server takes both sections.
    variables: (_changes, serverSettings) => ({ serverSettings }),
    done: 'Server settings saved',
    failed: 'Could not save the server settings',
    refresh: ['ServerSettings'],
  });
  // Returning the promise keeps isSubmitting true until the save has ended, which drives the Save
  // button and locks Discard. A false result leaves the edits unsaved in the form. The empty
  // handler takes a rejected save, so the form stays dirty for another try; as the second argument
  // of then it doesn't cover an error in keepSaved.
  const submit = handleSubmit((edited) =>
    save(known.current, edited).then(
      (isSaved) => isSaved && keepSaved(edited),
      () => {},
    ),
  );

  // Discard calls reset without values, which goes back to the form's current defaults and not to
  // blank fields. The question stands beside the form, so its events don't bubble into it.
  return (
    <>
      <CustomForm onSubmit={submit} className="flex max-w-192 flex-col gap-4">
        <div>
          <FormHeader title="Server Settings" />
          <p className="text-muted">These settings apply to everyone on this server.</p>
        </div>
        <Section title="Copy Assembly" description="What is carried over when an assembly is copied.">
          <CheckboxField
            control={control}
            name="copyAssembly.copyInactiveParts"
            label="Copy inactive parts"
            labelPosition="after"
          />
        </Section>
        <Section
          title="Simulation Coloring"
          description="Where a plotted simulation result takes its color from in the dashboards."
        >
          <SelectFieldSingle
            control={control}
            name="simulationColoring.method"
            label="Simulation result color"
            options={methods}
          />
        </Section>
        <footer className="flex min-h-9 items-center gap-2">
          <PlainButton variant="primary" skipBase disabled={!isDirty} loading={isSubmitting}>
            Save
          </PlainButton>
          <PlainButton skipBase disabled={!isDirty || isSubmitting} onClick={() => reset()}>
            Discard
          </PlainButton>
          {isDirty && <WarningMessage level="neutral" condensed="py-1 px-2" text="Unsaved changes" classNames="mx-0" />}
        </footer>
      </CustomForm>
      {question}
    </>
  );
}

const Section = ({ title, description, children }: { title: string; description: string; children: ReactNode }) => (
  <section className="grid grid-cols-2 gap-6 border-t border-line pt-4">
    <header>
      <h2 className="text-lg font-semibold text-strong">{title}</h2>
      <p className="mt-1 text-muted">{description}</p>
    </header>
    <div className="min-w-0">{children}</div>
  </section>
);
