/*
 * Renders the list of timing configurations together with the state of the timing service. Two
 * sources feed it: the service status, which decides whether the list appears at all, and the
 * configurations, whose loading, failure or absence only replaces the table. Rows open their
 * dialogs through the callbacks of useRowDialogs, while stopping everything has a dialog of its
 * own; both have to be rendered at the end of the page to show up.
 */
import { reasonOf } from '../../api/reasonOf.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { InitializeTimingServiceStatusButton } from '../../frame/timing/InitializeTimingServiceStatusButton.tsx';
import { TimingServiceStatusIndicator } from '../../frame/timing/TimingServiceStatusIndicator.tsx';
import { useTimingServiceStatus } from '../../frame/timing/useTimingServiceStatus.ts';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { addingHint } from '../../ui/addingHint.ts';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { Plus } from '../../ui/icons.ts';
import { SkeletonLoader } from '../../ui/LoadingIndicator.tsx';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { TimingConfigTable } from './TimingConfigTable.tsx';
import {
  AddTimingServiceConfigModal,
  RemoveTimingServiceConfigModal,
  StartStopTimingServiceModal,
  StopAllTimingServiceConfigsModal,
} from './timing-dialogs.tsx';
import { type TimingConfig, useTimingServiceConfigs } from './useTimingServiceConfigs.ts';

/** Which timing configurations run, on which session, and what is wrong with them. */
export function TimingServiceConfigListPage() {
  const { timingStatus, isLoading, error } = useTimingServiceStatus();
  const configs = useTimingServiceConfigs();
  // Editing a row here means starting or stopping it: the table's onSwitch receives onEdit and so
  // opens StartStopTimingServiceModal.
  const { onAdd, onEdit, onDelete, dialogs } = useRowDialogs<TimingConfig>({
    AddModal: AddTimingServiceConfigModal,
    EditModal: StartStopTimingServiceModal,
    DeleteConfirmation: RemoveTimingServiceConfigModal,
  });
  // Gets the whole list instead of a row, since the dialog looks through it for active
  // configurations.
  const stopAll = useDialog((dialog) => (
    <StopAllTimingServiceConfigsModal {...dialog} configs={configs.timingServiceConfigs} />
  ));

  // The early returns come after the hooks, because React needs the same hooks in the same order
  // on each render.
  if (isLoading) return <SkeletonLoader />;
  if (error)
    return (
      <div className="flex flex-col items-center gap-2 p-4">
        <HiddenHeading />
        <WarningMessage text={`Error loading timing status: ${reasonOf(error)}`} />
        <InitializeTimingServiceStatusButton />
      </div>
    );
  // DataState tells three cases apart: undefined data without isError while loading, undefined
  // data with isError after a failure, and an empty array when there is nothing to list. The
  // heading and the buttons stay in all three.
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-3">
        <PageTitleHeader title="Timing Service Configs" />
        <TimingServiceStatusIndicator collapsed={false} />
        <Button className="ml-auto" onClick={stopAll.open}>
          Stop ALL Configs
        </Button>
      </div>
      {configs.isLoading || configs.error || !configs.timingServiceConfigs.length ? (
        <DataState
          data={configs.isLoading || configs.error ? undefined : []}
          isError={!!configs.error}
          empty="No timing configs yet"
          hint={addingHint('Create timing config')}
        />
      ) : (
        <TimingConfigTable
          configs={configs.timingServiceConfigs}
          timingStatus={timingStatus}
          onSwitch={onEdit}
          onRemove={onDelete}
        />
      )}
      <Button icon={Plus} className="w-fit" onClick={onAdd}>
        Create timing config
      </Button>
      {dialogs}
      {stopAll.dialog}
    </div>
  );
}
