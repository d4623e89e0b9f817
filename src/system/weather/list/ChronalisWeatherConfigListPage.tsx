import { useAddChronalisWeatherServiceConfigMutation } from '../../../api/generated/operations/AddChronalisWeatherServiceConfig.ts';
import { ChronalisWeatherServiceConfigUpdatedDocument } from '../../../api/generated/operations/ChronalisWeatherServiceConfigUpdated.ts';
import { useGetChronalisWeatherConfigsForAgentPageQuery } from '../../../api/generated/operations/GetChronalisWeatherConfigsForAgentPage.ts';
import { useRemoveChronalisWeatherServiceConfigMutation } from '../../../api/generated/operations/RemoveChronalisWeatherServiceConfig.ts';
import { useUpdateChronalisWeatherServiceConfigMutation } from '../../../api/generated/operations/UpdateChronalisWeatherServiceConfig.ts';
import type {
  ChronalisWeatherConfigVars,
  GetChronalisWeatherConfigsForAgentPageQuery,
} from '../../../api/generated/types.ts';
import { reasonOf } from '../../../api/reasonOf.ts';
import { useSubscription } from '../../../api/subscriptions.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { notNullish } from '../../../domain/guards.ts';
import { timingWeatherPaths } from '../../../frame/base/paths.ts';
import type { RowDialogProps } from '../../../records/dialogs.ts';
import { useRowDialogs } from '../../../records/useRowDialogs.tsx';
import { Button } from '../../../ui/Button.tsx';
import { DataState } from '../../../ui/DataState.tsx';
import { ModalConfirm } from '../../../ui/dialog/ModalConfirm.tsx';
import { Plus } from '../../../ui/icons.ts';
import { PageTitleHeader } from '../../../ui/PageTitleHeader.tsx';
import { type WeatherAgentKind, WeatherAgentTable } from './WeatherAgentTable.tsx';

const refresh = ['GetChronalisWeatherConfigsForAgentPage'] as const;

const itemsOf = ({ chronalisWeatherServiceConfigs }: GetChronalisWeatherConfigsForAgentPageQuery) =>
  (chronalisWeatherServiceConfigs?.items ?? []).filter(notNullish);

const kind: WeatherAgentKind<ChronalisWeatherConfigVars> = {
  listedBy: 'GetChronalisWeatherConfigsForAgentPage',
  isActive: ({ active }) => !!active,
  columns: [
    ['Name', ({ name }) => name],
    ['Timing URL', ({ timingURL }) => timingURL],
    ['Timing Port', ({ timingPort }) => timingPort],
  ],
  editPath: timingWeatherPaths.getIdPath,
  useFollowed: (configID, readAgain) =>
    void useSubscription({ query: ChronalisWeatherServiceConfigUpdatedDocument, variables: { configID } }, readAgain),
};

const removal = { DeleteConfirmation: RemoveTimingWeatherModal };

const newConfig = { name: 'New Config', updateInterval: 60, timingPort: 0, timingURL: 'please set' };

/** The agents that take the weather out of the timing stream. */
export function ChronalisWeatherConfigListPage() {
  const { data: configs, error } = useGetChronalisWeatherConfigsForAgentPageQuery(undefined, { select: itemsOf });
  const turn = useWrite({
    useMutation: useUpdateChronalisWeatherServiceConfigMutation,
    failed: 'Unable to switch the weather service config',
    refresh,
  });
  const create = useWrite({
    useMutation: useAddChronalisWeatherServiceConfigMutation,
    failed: 'Unable to create a weather service config',
    refresh,
  });
  const { onDelete, dialogs } = useRowDialogs<ChronalisWeatherConfigVars>(removal);
  return (
    <div className="flex max-w-256 flex-col gap-2">
      <PageTitleHeader title="Timing Weather Service" />
      {configs ? (
        <WeatherAgentTable
          kind={kind}
          agents={configs}
          onSwitch={({ _id: id }, active) => turn.start({ id, record: { active } })}
          onRemove={(config) => onDelete?.(config)}
        />
      ) : (
        <DataState
          data={configs}
          isError={!!error}
          failed={`Error loading chronalis weather service configs: ${reasonOf(error)}`}
        />
      )}
      <Button
        icon={Plus}
        className="w-fit"
        disabled={create.isPending}
        onClick={() => create.start({ record: newConfig })}
      >
        New Config
      </Button>
      {dialogs}
    </div>
  );
}

function RemoveTimingWeatherModal({ open, setOpen, row }: RowDialogProps<ChronalisWeatherConfigVars>) {
  const { _id: configID, active, name } = row;
  const remove = useWrite({
    useMutation: useRemoveChronalisWeatherServiceConfigMutation,
    failed: 'Unable to remove the weather service config',
    refresh,
  });
  return (
    <ModalConfirm
      title="Are you sure you want to remove this weather service config?"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={() => remove({ configID }).then(() => setOpen(false))}
    >
      {name}
      {active && (
        <p className="mt-2 font-semibold text-warning">It is running. Without it no weather comes from the timing.</p>
      )}
    </ModalConfirm>
  );
}
