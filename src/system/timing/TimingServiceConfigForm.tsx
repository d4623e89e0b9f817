/*
 * Edits one timing configuration on a full page, with the fields on the left and the sessions of
 * the chosen event on the right. The loaded config is converted into form values, and on saving
 * these are turned back into a record. Saving is blocked while the config is active or its URL
 * isn't valid. Session names are saved separately by their own table.
 */
import { useMemo, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetTimingServiceConfigForTimingServiceConfigPageDocument } from '../../api/generated/operations/GetTimingServiceConfigForTimingServiceConfigPage.ts';
import { useUpdateTimingServiceConfigMutation } from '../../api/generated/operations/UpdateTimingServiceConfig.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { IconButton } from '../../ui/Button.tsx';
import { Clipboard } from '../../ui/icons.ts';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import { useGoBack } from '../../ui/useGoBack.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { TimingEventSessionsPanel } from './TimingEventSessionsPanel.tsx';
import { TimingServiceConfigFields } from './TimingServiceConfigFields.tsx';
import { type LoadedTimingConfig, toFormValues, toRecord } from './timing-config-form.ts';
import { showTimingConfigs } from './useTimingServiceConfigs.ts';

export function TimingServiceConfigForm({ config }: { config: LoadedTimingConfig }) {
  const { _id: id, name, active } = config;
  const goBack = useGoBack();
  // Starts as false, so the form can't be saved until the URL field has mounted and reported a
  // valid address.
  const [isHostValid, setHostValid] = useState(false);
  // The hook gets three states to work with: the values as the form opened, those in it now, and
  // through `read` what is stored at the moment. Its `question` has to be rendered below, or
  // whatever it asks would never show.
  const { save, error, question } = useMergedWrite({
    read: async () => {
      const { timingServiceConfig } = await fetcher(GetTimingServiceConfigForTimingServiceConfigPageDocument, { id })();
      // Converted just like the initial values, so that stored and edited values have the same
      // shape. A config that no longer exists comes through as null or undefined.
      return timingServiceConfig && toFormValues(timingServiceConfig);
    },
    useMutation: useUpdateTimingServiceConfigMutation,
    toRecord,
    variables: (record) => ({ id, record }),
    done: `Updated timing service config: "${name}"`,
    // It stands above the fields.
    failed: null,
    refresh: showTimingConfigs,
  });
  // The memo keeps initialValues the same object until the config itself changes, so a mere
  // render, such as the one after setHostValid, doesn't hand the form new ones. As a hook it must
  // stay outside any condition, even here within the markup. When both reasons block saving, the
  // tooltip names the running service.
  return (
    <>
      <FullPageForm
        title="Edit Timing Service Config"
        backButton
        className="max-w-320"
        validateOnBlur={false}
        validateOnChange={false}
        denyNavigationWhenUnsavedChanges
        unsavedChangesKey="timingConfig"
        stickyFooter
        initialValues={useMemo(() => toFormValues(config), [config])}
        disabled={!!active || !isHostValid}
        disabledTooltip={active ? 'Stop the timing service first' : 'The Chronalis URL needs a host with a dot'}
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={goBack}
      >
        <div className="grid items-start gap-4 lg:grid-cols-[5fr_6fr]">
          <div className="flex min-w-0 flex-col gap-2">
            {error && <WarningMessage text={reasonOf(error)} />}
            <TimingServiceConfigFields isRunning={!!active} onHostChange={setHostValid} />
            <p className="flex items-center gap-1">
              Copy config ID to clipboard:
              <IconButton
                icon={Clipboard}
                label={`Copy ID: ${id} to clipboard`}
                onClick={() => void navigator.clipboard.writeText(id)}
              />
            </p>
          </div>
          <TimingEventSessionsPanel />
        </div>
      </FullPageForm>
      {question}
    </>
  );
}
