/*
 * Lists the configurations with their race series and starts what can be done with each: activate,
 * edit, download or remove. The query is the source of what is shown, and it is asked again at a
 * fixed interval as well as after writes made here. Activation and download run through useWrite
 * straight from the row, while adding and removing go through dialogs that useRowDialogs opens and
 * this page renders. Editing leads to a page of its own.
 */
import { useActivateCarDataServiceConfigMutation } from '../../../api/generated/operations/ActivateCarDataServiceConfig.ts';
import { useGetCarDataServiceConfigsQuery } from '../../../api/generated/operations/GetCarDataServiceConfigs.ts';
import type { GetCarDataServiceConfigsQuery } from '../../../api/generated/types.ts';
import { inSteps, useWrite } from '../../../api/useWrite.ts';
import { notNullish } from '../../../domain/guards.ts';
import { carDataServicePaths } from '../../../frame/base/paths.ts';
import { useRowDialogs } from '../../../records/useRowDialogs.tsx';
import { addingHint } from '../../../ui/addingHint.ts';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { cn } from '../../../ui/cn.ts';
import { DataState } from '../../../ui/DataState.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableItemActionEdit,
  TableItemActionRemove,
  TableRow,
} from '../../../ui/grid/PlainTable.tsx';
import { Download, Plus } from '../../../ui/icons.ts';
import { PageTitleHeader } from '../../../ui/PageTitleHeader.tsx';
import { levelClasses } from '../../../ui/WarningMessage.tsx';
import { CarDataServiceConfigUploadButton } from './CarDataServiceConfigUploadButton.tsx';
import { AddCarDataServiceConfigModal, RemoveCarDataServiceConfigModal } from './car-data-dialogs.tsx';
import { showCarDataConfigs } from './car-data-queries.ts';
import { downloadConfig } from './config-file.ts';

/** Milliseconds. The server doesn't tell when somebody else switches a configuration on. */
const EVERY = 10_000;

/**
 * Without an answer's list this gives an empty one, so the page can tell "none" from "not loaded",
 * which stays undefined. Standing outside the component, it is the same function on each render,
 * and the query needn't select again for unchanged data.
 */
const itemsOf = ({ carDataServiceConfigs }: GetCarDataServiceConfigsQuery) =>
  (carDataServiceConfigs?.items ?? []).filter(notNullish);

/**
 * Which dialog serves which action. A constant outside the component, so the hook gets the same
 * object on each render.
 */
const dialogsOfList = { AddModal: AddCarDataServiceConfigModal, DeleteConfirmation: RemoveCarDataServiceConfigModal };

/** What reads the data of the cars, for each race series. */
export function CarDataServiceConfigListPage() {
  // The interval of 10,000 ms brings in a change made elsewhere after about ten seconds, as long
  // as the page is in the foreground.
  const { data: configs, isError } = useGetCarDataServiceConfigsQuery(undefined, {
    select: itemsOf,
    refetchInterval: EVERY,
  });
  // Has no success message, since the changed label in the row shows the result. The refresh is
  // what brings that label without waiting for the next interval.
  const activate = useWrite({
    useMutation: useActivateCarDataServiceConfigMutation,
    failed: 'Unable to activate the car data service config',
    refresh: showCarDataConfigs,
  });
  // Uses inSteps to give a plain function the shape of a mutation hook, so a failed download is
  // reported like a failed write. It names no refresh because the list stays as it is.
  const download = useWrite({
    useMutation: inSteps(downloadConfig),
    failed: 'Unable to download the car data service config',
  });
  // The row type is taken from the selected query data, so a removal dialog gets the very item
  // that the table shows.
  const { onAdd, onDelete, dialogs } = useRowDialogs<NonNullable<typeof configs>[number]>(dialogsOfList);
  // The length is tested before the error. A list once loaded therefore stays on screen when a
  // later request fails, and DataState takes over just when there are no rows: while loading,
  // after a first failure or for an empty list.
  return (
    <div className="flex max-w-256 flex-col gap-2">
      <div className="flex flex-wrap items-center gap-2">
        <PageTitleHeader title="Car Data Service Config List" className="mr-auto" />
        <Button icon={Plus} onClick={onAdd}>
          Add new config
        </Button>
        <CarDataServiceConfigUploadButton />
      </div>
      {configs?.length ? (
        <Table_default>
          <TableHeader>
            {['Active', 'Name', 'Version', 'RaceSeries', 'Actions'].map((header) => (
              <TableHeaderItem key={header}>{header}</TableHeaderItem>
            ))}
          </TableHeader>
          <TableBody>
            {configs.map((config) => {
              // The id identifies the row to React and is what activation, editing and download
              // work with. Removal gets the whole config instead, since its dialog also shows the
              // name.
              const { _id: id, name, version, active, raceSeries } = config;
              // The active flag decides the label and the colour of the button, not what a click
              // does: it sends an activation in either state. A click during a running activation
              // is ignored, so two of them can't overlap from this page.
              return (
                <TableRow key={id}>
                  <TableDataCell>
                    <button
                      type="button"
                      aria-label={`Activate ${name}: it is ${active ? 'active' : 'inactive'}`}
                      onClick={() => activate.isPending || activate.start({ id })}
                      className={cn(
                        'h-5 rounded-sm border px-2 text-xs font-semibold hover:border-accent',
                        active ? levelClasses.success : 'border-line bg-strip text-muted',
                      )}
                    >
                      {active ? 'active' : 'inactive'}
                    </button>
                  </TableDataCell>
                  <TableDataCell className="font-medium text-strong">{name}</TableDataCell>
                  <TableDataCell>{version}</TableDataCell>
                  <TableDataCell>{raceSeries?.name}</TableDataCell>
                  <TableDataCell>
                    <span className="flex">
                      <TableItemActionEdit route={carDataServicePaths.getBasePath({ id })} ariaLabel={`Edit ${name}`} />
                      <IconButton icon={Download} label={`Download ${name}`} onClick={() => download.start(id)} />
                      <TableItemActionRemove onClick={() => onDelete?.(config)} />
                    </span>
                  </TableDataCell>
                </TableRow>
              );
            })}
          </TableBody>
        </Table_default>
      ) : (
        <DataState data={configs} isError={isError} empty="No configs yet" hint={addingHint('Add new config')} />
      )}
      {dialogs}
    </div>
  );
}
