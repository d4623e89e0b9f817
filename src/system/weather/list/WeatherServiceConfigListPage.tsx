/*
 * Manages the configs that read weather stations and forecasts, and shows the service's log
 * beneath them. Two channels are in use: records are listed, created and removed through GraphQL
 * operations, while starting, stopping and reading the queue go through `askWeatherService`. Both
 * kinds of write name the list query in `refresh`, and the table follows each config by
 * subscription, so the checkboxes show what the list says. Stopping everything asks for
 * confirmation first, and the queue is read anew for each click before its dialog opens.
 */
import { useCreateWeatherServiceConfigMutation } from '../../../api/generated/operations/CreateWeatherServiceConfig.ts';
import { useGetWeatherServiceConfigsQuery } from '../../../api/generated/operations/GetWeatherServiceConfigs.ts';
import { useRemoveWeatherServiceConfigMutation } from '../../../api/generated/operations/RemoveWeatherServiceConfig.ts';
import { WeatherServiceConfigUpdatedDocument } from '../../../api/generated/operations/WeatherServiceConfigUpdated.ts';
import type { GetWeatherServiceConfigsQuery } from '../../../api/generated/types.ts';
import { useSubscription } from '../../../api/subscriptions.ts';
import { inSteps, useWrite } from '../../../api/useWrite.ts';
import { notNullish } from '../../../domain/guards.ts';
import { showPrimaryNotification } from '../../../frame/base/notifications.tsx';
import { weatherStationPaths } from '../../../frame/base/paths.ts';
import { useRowDialog, useRowDialogs } from '../../../records/useRowDialogs.tsx';
import { InfoTerminal } from '../../../simulation/logs/InfoTerminal.tsx';
import { useSimulationLogs } from '../../../simulation/logs/useSimulationLogs.ts';
import { addingHint } from '../../../ui/addingHint.ts';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { DataState } from '../../../ui/DataState.tsx';
import { ModalConfirm } from '../../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../../ui/dialog/useDialog.tsx';
import { ExternalLink, Plus } from '../../../ui/icons.ts';
import { PageTitleHeader } from '../../../ui/PageTitleHeader.tsx';
import { sourceLabel, weatherSourceWebsiteUrl } from '../sources.ts';
import { agentRemoval } from './agentRemoval.tsx';
import { askWeatherService } from './askWeatherService.ts';
import { HistoricalWeatherButton } from './HistoricalWeatherButton.tsx';
import { type WeatherAgentKind, WeatherAgentTable } from './WeatherAgentTable.tsx';
import { type WeatherQueue, WeatherQueueModal } from './WeatherQueueModal.tsx';

/**
 * Goes with every write that changes the list. Reading the queue does without it.
 */
const refresh = ['GetWeatherServiceConfigs'] as const;

/**
 * Gives an array without nulls even where the connection is missing, so rows need no check of
 * their own.
 */
const itemsOf = ({ weatherServiceConfigs }: GetWeatherServiceConfigsQuery) =>
  (weatherServiceConfigs?.items ?? []).filter(notNullish);
/**
 * Taken from what `itemsOf` returns, so the row type follows the fields that the query selects.
 */
type Config = ReturnType<typeof itemsOf>[number];

/**
 * Kept outside the component, so the table and its followers get the same object on each render.
 * In the Events column `flatMap` drops events without a name: names `A`, null and `B` read "A, B",
 * with no gap between commas.
 */
const kind: WeatherAgentKind<Config> = {
  listedBy: 'GetWeatherServiceConfigs',
  // Null counts as stopped, so such a config can be edited.
  isActive: ({ isActive }) => !!isActive,
  columns: [
    ['Name', ({ name }) => name],
    ['Events', ({ events }) => (events ?? []).flatMap((event) => event?.name || []).join(', ')],
    ['WeatherStationID', ({ weatherStationID }) => weatherStationID],
    ['Refresh Interval', ({ refreshInterval }) => refreshInterval],
    ['Source', ({ source }) => sourceLabel(source)],
    ['Request Type', ({ requestType }) => requestType],
    ['Type', ({ type }) => type],
  ],
  editPath: weatherStationPaths.getIdPath,
  // Calls a hook, so it may only run while a component renders. The table gives each agent its own
  // `Follower` for that.
  useFollowed: (weatherServiceConfigID, readAgain) =>
    void useSubscription(
      { query: WeatherServiceConfigUpdatedDocument, variables: { weatherServiceConfigID } },
      readAgain,
    ),
};

const removal = agentRemoval({
  useMutation: useRemoveWeatherServiceConfigMutation,
  isActive: kind.isActive,
  button: 'Save',
  refresh,
});

/**
 * A complete combination to start from: `sources` lists WEATHER_UNDERGROUND with just this request
 * type and this type. `as const` keeps the texts literal, so that they fit the enumerations of the
 * mutation.
 */
const newConfig = {
  name: 'New Config',
  refreshInterval: 60,
  requestType: 'WEATHER_STATION',
  source: 'WEATHER_UNDERGROUND',
  type: 'MEASUREMENT',
} as const;

/**
 * `isActive` is the wanted state, not the present one: true sends `startConfig`, false sends
 * `stopConfig`.
 */
const turn = inSteps(async ({ id, isActive }: { id: string; isActive: boolean }) => {
  // A refusal throws here, so the notification below is reached only after the service has agreed.
  const answer = await askWeatherService(isActive ? 'startConfig' : 'stopConfig', id);
  // Only a start shows the service's own words; a stop is seen by the switch alone.
  if (isActive) showPrimaryNotification(answer);
});
/**
 * Sent without an id, so the command has no body and concerns the service as a whole.
 */
const stopAll = inSteps(() => askWeatherService('stop'));
/**
 * The service answers in text, which is parsed here. The text `null` becomes null, which the
 * dialog shows as an empty queue; text that isn't JSON rejects just like a refusal.
 */
const readQueue = inSteps(async (): Promise<WeatherQueue> => JSON.parse(await askWeatherService('showQueue')));

/** The agents that read weather stations and forecasts, and their log. */
export function WeatherServiceConfigListPage() {
  const { data: configs, isError } = useGetWeatherServiceConfigsQuery(undefined, { select: itemsOf });
  const { simulationLogs } = useSimulationLogs('WEATHER_STATION');
  // One write serves all rows, with the row's id and the wanted state as its input. The reason is
  // shown as it comes, since it can hold the service's own answer.
  const switching = useWrite({ useMutation: turn, failed: (reason) => reason, refresh });
  const create = useWrite({
    useMutation: useCreateWeatherServiceConfigMutation,
    failed: 'Unable to create a weather service config',
    refresh,
  });
  // Its pending state also marks the Stop All button, outside the dialog.
  const stop = useWrite({ useMutation: stopAll, failed: 'Unable to stop the weather service', refresh });
  // The dialog closes only when the stop has succeeded; after a failure it stays open for another
  // try. The empty second handler keeps the rejection from going unhandled, as the message belongs
  // to `stop`.
  const stopping = useDialog(({ open, setOpen }) => (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Stop all configs"
      onConfirm={() =>
        stop(undefined).then(
          () => setOpen(false),
          () => {},
        )
      }
    >
      <b>Are you sure you want to stop all weather services?</b>
      <p>What they would have recorded until they start again will be missing.</p>
    </ModalConfirm>
  ));
  // Called for its promise instead of with `start`, because the entries are needed to open the
  // dialog. After a failure no dialog opens.
  const queue = useWrite({ useMutation: readQueue, failed: 'Unable to read the queue' });
  const { onDelete, dialogs } = useRowDialogs<Config>(removal);
  // The modal's "row" is here the whole queue, handed over by `showQueue` once it has been read.
  const [showQueue, shownQueue] = useRowDialog<WeatherQueue>(WeatherQueueModal);
  return (
    <div className="flex h-full flex-col gap-2">
      <PageTitleHeader title="Weather Station Service" />
      {configs?.length ? (
        <WeatherAgentTable
          kind={kind}
          agents={configs}
          onSwitch={({ _id }, isActive) => switching.start({ id: _id, isActive })}
          onRemove={(config) => onDelete?.(config)}
          actions={(config) => (
            <>
              <HistoricalWeatherButton config={config} />
              <WebsiteButton config={config} />
            </>
          )}
        />
      ) : (
        <div>
          <DataState data={configs} isError={isError} empty="No configs yet" hint={addingHint('New Config')} />
        </div>
      )}
      <div className="flex gap-2">
        <Button addsOne icon={Plus} disabled={create.isPending} onClick={() => create.start({ record: newConfig })}>
          New Config
        </Button>
        <Button isLoading={stop.isPending} onClick={stopping.open}>
          Stop All
        </Button>
        <Button
          isLoading={queue.isPending}
          onClick={() =>
            void queue(undefined).then(
              (entries) => showQueue(entries),
              () => {},
            )
          }
        >
          Show Queue
        </Button>
      </div>
      {/* Below a list that is still to come it would jump. */}
      <div className="min-h-40 flex-1">
        {(configs || isError) && (
          <InfoTerminal logData={simulationLogs} isDefaultMaximized showUserFilter={false} fillsFrame />
        )}
      </div>
      {dialogs}
      {shownQueue}
      {stopping.dialog}
    </div>
  );
}

/**
 * Leads from a config to the provider's own page, where there is one.
 */
function WebsiteButton({ config }: { config: Config }) {
  // Undefined for sources or request types without a page. The button is then disabled, so
  // `window.open` gets no empty target. `noopener` denies the opened page a handle on this window.
  const url = weatherSourceWebsiteUrl(config);
  return (
    <IconButton
      icon={ExternalLink}
      label="Open external website"
      disabled={!url}
      onClick={() => window.open(url, '_blank', 'noopener')}
    />
  );
}
