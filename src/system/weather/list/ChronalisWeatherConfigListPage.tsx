/*
 * Lists the timing weather configs in a table and lets one switch, edit, remove and add them. The
 * query result passes through `itemsOf` into `WeatherAgentTable`, and `kind` tells that shared
 * table how to show, open and follow these agents. Nothing here keeps a copy of the list: the
 * writes name the list query in `refresh`, and a message from the server makes the table
 * invalidate the same query. While there are no rows, `DataState` takes the table's place and
 * covers loading, failure and an empty list.
 */
import { fetcher } from '../../../api/fetcher.ts';
import { useAddChronalisWeatherServiceConfigMutation } from '../../../api/generated/operations/AddChronalisWeatherServiceConfig.ts';
import { ChronalisWeatherServiceConfigUpdatedDocument } from '../../../api/generated/operations/ChronalisWeatherServiceConfigUpdated.ts';
import { useGetChronalisWeatherConfigsForAgentPageQuery } from '../../../api/generated/operations/GetChronalisWeatherConfigsForAgentPage.ts';
import { RemoveChronalisWeatherServiceConfigDocument } from '../../../api/generated/operations/RemoveChronalisWeatherServiceConfig.ts';
import { useUpdateChronalisWeatherServiceConfigMutation } from '../../../api/generated/operations/UpdateChronalisWeatherServiceConfig.ts';
import type {
  ChronalisWeatherConfigVars,
  GetChronalisWeatherConfigsForAgentPageQuery,
} from '../../../api/generated/types.ts';
import { reasonOf } from '../../../api/reasonOf.ts';
import { useSubscription } from '../../../api/subscriptions.ts';
import { inSteps, useWrite } from '../../../api/useWrite.ts';
import { notNullish } from '../../../domain/guards.ts';
import { timingWeatherPaths } from '../../../frame/base/paths.ts';
import { useRowDialogs } from '../../../records/useRowDialogs.tsx';
import { addingHint } from '../../../ui/addingHint.ts';
import { Button } from '../../../ui/Button.tsx';
import { DataState } from '../../../ui/DataState.tsx';
import { Plus } from '../../../ui/icons.ts';
import { PageTitleHeader } from '../../../ui/PageTitleHeader.tsx';
import { agentRemoval } from './agentRemoval.tsx';
import { type WeatherAgentKind, WeatherAgentTable } from './WeatherAgentTable.tsx';

/**
 * Shared by switching, adding and removing. It must name the same query as `listedBy` below, or
 * writes and server messages would renew different lists.
 */
const refresh = ['GetChronalisWeatherConfigsForAgentPage'] as const;

/**
 * A missing connection or missing items become an empty array, and null entries are dropped: items
 * `[a, null, b]` give `[a, b]`. So the table can read `_id` of each row without a check.
 */
const itemsOf = ({ chronalisWeatherServiceConfigs }: GetChronalisWeatherConfigsForAgentPageQuery) =>
  (chronalisWeatherServiceConfigs?.items ?? []).filter(notNullish);

const kind: WeatherAgentKind<ChronalisWeatherConfigVars> = {
  listedBy: 'GetChronalisWeatherConfigsForAgentPage',
  // A null `active` counts as stopped, which leaves the row's edit button enabled.
  isActive: ({ active }) => !!active,
  columns: [
    ['Name', ({ name }) => name],
    ['Timing URL', ({ timingURL }) => timingURL],
    ['Timing Port', ({ timingPort }) => timingPort],
  ],
  editPath: timingWeatherPaths.getIdPath,
  // A hook behind a plain property: the table's `Follower` calls it on each render, one component
  // per agent, so the order of hooks stays fixed however many rows there are. That holds only as
  // long as `kind` is a constant.
  useFollowed: (configID, readAgain) =>
    void useSubscription({ query: ChronalisWeatherServiceConfigUpdatedDocument, variables: { configID } }, readAgain),
};

/**
 * The removal is called with `id`, while this document's variable is `configID`, so the plain
 * fetch translates between them.
 */
const removal = agentRemoval({
  useMutation: inSteps(({ id }) => fetcher(RemoveChronalisWeatherServiceConfigDocument, { configID: id })()),
  isActive: kind.isActive,
  button: 'Delete',
  refresh,
});

/**
 * Sent as it stands when the button is clicked. Port 0 and the URL text are placeholders for the
 * user to replace on the edit page.
 */
const newConfig = { name: 'New Config', updateInterval: 60, timingPort: 0, timingURL: 'please set' };

/** The agents that take the weather out of the timing stream. */
export function ChronalisWeatherConfigListPage() {
  // `configs` is undefined until an answer has come and an array afterwards, which is how
  // `DataState` can tell loading from an empty list.
  const { data: configs, error } = useGetChronalisWeatherConfigsForAgentPageQuery(undefined, { select: itemsOf });
  // Sends only `active`, the one field a switch changes. The checkbox reads the list, so it turns
  // once the list has been read again.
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
      {configs?.length ? (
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
          empty="No configs yet"
          hint={addingHint('New Config')}
          failed={`Error loading chronalis weather service configs: ${reasonOf(error)}`}
        />
      )}
      <Button
        addsOne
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
