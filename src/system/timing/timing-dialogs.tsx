/*
 * Dialogs that create, switch, remove and stop timing configurations, and one that shows a
 * matching report. A writing dialog wraps its mutation in useWrite, with the text for a failure
 * and showTimingConfigs as the query to refresh. It closes through setOpen as its last step, so a
 * write that rejects leaves it open. The report dialog writes nothing.
 */
import { useAddTimingServiceConfigMutation } from '../../api/generated/operations/AddTimingServiceConfig.ts';
import { useRemoveTimingServiceConfigForMultipleEventsControllerMutation } from '../../api/generated/operations/RemoveTimingServiceConfigForMultipleEventsController.ts';
import { useSetAllTimingServiceConfigsInactiveMutation } from '../../api/generated/operations/SetAllTimingServiceConfigsInactive.ts';
import { useUpdateTimingServiceConfigMutation } from '../../api/generated/operations/UpdateTimingServiceConfig.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { InfoModal } from '../../ui/dialog/InfoModal.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { reportLines } from './live-state.ts';
import { showTimingConfigs, type TimingConfig } from './useTimingServiceConfigs.ts';

/**
 * Sends a record with nothing but the name, so whatever else the configuration starts with is up
 * to the server.
 */
export function AddTimingServiceConfigModal({ open, setOpen }: RowDialogProps) {
  const add = useWrite({
    useMutation: useAddTimingServiceConfigMutation,
    failed: 'Unable to create the timing service config',
    refresh: showTimingConfigs,
  });
  return (
    <ModalForm
      title="Add Timing Service Config"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Add"
      initialValues={{ name: '' }}
      onSubmit={async (record) => {
        const { addTimingServiceConfig } = await add({ record });
        // The name comes from the answer, not from the input; an answer without a record leaves it
        // empty.
        showSuccessNotification(`Created timing service config: ${addTimingServiceConfig?.record?.name ?? ''}`);
        setOpen(false);
      }}
    >
      <InputFormField name="name" label="Name" required autoFocus />
    </ModalForm>
  );
}

/**
 * Serves both directions: the row's active decides the button, the wording and the value that is
 * written. An active that is null counts as stopped.
 */
export function StartStopTimingServiceModal({ open, setOpen, row }: RowDialogProps<TimingConfig>) {
  // What the question names stays true while it is read, whoever else turns the switch meanwhile.
  const { _id: id, name, active } = row;
  const turn = useWrite({
    useMutation: useUpdateTimingServiceConfigMutation,
    failed: `Unable to ${active ? 'stop' : 'start'} the timing service config`,
    refresh: showTimingConfigs,
  });
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      successButton={!active}
      confirmButtonLabel={active ? 'Stop timing service' : 'Start timing service'}
      onConfirm={async () => {
        // Writes a fixed value instead of flipping what is stored. If the row showed active true
        // and somebody else has stopped it meanwhile, this still writes false, as the button
        // promised.
        await turn({ id, record: { active: !active } });
        // Here active is still the value from before the write, so true means that the service has
        // just been stopped.
        if (active) showErrorNotification(`Timing service config: "${name}" STOP`);
        else showSuccessNotification(`Timing service config: "${name}" START`);
        setOpen(false);
      }}
    >
      Are you sure you want want to {active ? 'stop' : 'start'} the timing service config:
      <br />
      <br />
      <b>"{name}"</b> ?
    </ModalConfirm>
  );
}

export function RemoveTimingServiceConfigModal({
  open,
  setOpen,
  row: { _id: id, name },
}: RowDialogProps<TimingConfig>) {
  // The success text goes to useWrite as done, so the confirm handler has only the closing left to
  // do.
  const remove = useWrite({
    useMutation: useRemoveTimingServiceConfigForMultipleEventsControllerMutation,
    done: `Removed timing service config: "${name}"`,
    failed: 'Unable to remove the timing service config',
    refresh: showTimingConfigs,
  });
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={() => remove({ id }).then(() => setOpen(false))}
    >
      Are you sure you want to remove the timing service config:
      <br />
      <b>"{name}"</b> ?
    </ModalConfirm>
  );
}

/**
 * This dialog is not opened from a row, so the row is dropped and the list comes in its place.
 */
type StopAllProps = Omit<RowDialogProps, 'row'> & { configs: TimingConfig[] };

export function StopAllTimingServiceConfigsModal({ open, setOpen, configs }: StopAllProps) {
  const stopAll = useWrite({
    useMutation: useSetAllTimingServiceConfigsInactiveMutation,
    done: 'All timing service configs stopped',
    failed: 'Unable to stop the timing service configs',
    refresh: showTimingConfigs,
  });
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Stop all configs"
      onConfirm={async () => {
        if (configs.some(({ active }) => active)) await stopAll({});
        else showErrorNotification('No active timing configs');
        showSuccessNotification('All timing services stopped');
        setOpen(false);
      }}
    >
      <b>Are you sure you want to stop all active timing configs?</b>
    </ModalConfirm>
  );
}

/**
 * The row is the report text itself. Index keys are enough, as the lines are cut from one string
 * and keep no state of their own. 'FP2: Match (100%)' gets the success colour and 'FP2: Match
 * (80%)' does not; an empty report shows the hint lines of reportLines.
 */
export const TimingMatchInfoModal = ({ open, setOpen, row }: RowDialogProps<string>) => (
  <InfoModal open={open} setOpen={setOpen}>
    {reportLines(row).map((line, index) => (
      <p key={index} className={line.includes('Match (100%)') ? 'text-success' : undefined}>
        {line}
      </p>
    ))}
  </InfoModal>
);
