/*
 * Lists the chassis assemblies that suit the setup around it and lets the user take one over. A
 * row offers two ways: the copy button copies at once, while the arrow goes through `take` and
 * `useAssign`, which first look up who owns the assembly and then either link it or copy it. Both
 * write immediately, without waiting for the dialog to be saved. Afterwards both refresh the same
 * three things: the setup's queries, this list, and the cached lookups behind the run, event and
 * date cells.
 */
import { fetcher } from '../../api/fetcher.ts';
import {
  CopyChassisAssemblyDocument,
  useCopyChassisAssemblyMutation,
} from '../../api/generated/operations/CopyChassisAssembly.ts';
import { GetChassisAssembliesForCarSetupAssignAssemblyModalDocument } from '../../api/generated/operations/GetChassisAssembliesForCarSetupAssignAssemblyModal.ts';
import { UpdateCarSetupDocument } from '../../api/generated/operations/UpdateCarSetup.ts';
import type { ChassisAssemblyForCarSetupAssemblyAssignmentVars as Assembly } from '../../api/generated/types.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { useListFilter } from '../../records/useListFilter.ts';
import { useVersionsOfChassis } from '../../specifications/version/useVersionsOfChassis.ts';
import { InfoModal } from '../../ui/dialog/InfoModal.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { TableWrapper2 } from '../../ui/grid/TableWrapper2.tsx';
import { ArrowRight, Copy } from '../../ui/icons.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { setupQueries } from '../runtime/setupQueries.ts';
import { carOfAssembly, carsOfAssemblies } from './carOfAssembly.ts';
import { RunOfAssembly } from './RunOfAssembly.tsx';

/**
 * The table's query and the refresh lists of both writes must use this same name, or the rows
 * would stay as they were after a write.
 */
const listKey = 'GetChassisAssembliesForCarSetupAssignAssemblyModalQuery';
const filterKeys = {
  state: 'selectAssemblyForCarSetup.combinedFilter',
  query: 'selectAssemblyForCarSetup.finalQueryFilter',
};
/**
 * Made once out here, so that `useListFilter` is handed the same object at each render.
 */
const noChoices = {};

/**
 * Name and reference come with the row. Run, event and date come from a separate lookup by id,
 * which the three cells of a row share through one cache entry; these columns therefore have
 * neither sort nor filter.
 */
const columns = [
  <CellWrapper<Assembly> key="name" field="name" sort="NAME" filter>
    {({ name }) => name || '-'}
  </CellWrapper>,
  <CellWrapper<Assembly> key="reference" field="reference" sort="REFERENCE" filter>
    {({ reference }) => reference || '-'}
  </CellWrapper>,
  <CellWrapper<Assembly> key="run" field="run" width={120}>
    {({ _id }) => <RunOfAssembly id={_id} what="run" />}
  </CellWrapper>,
  <CellWrapper<Assembly> key="event" field="event" flex={1} minWidth={160}>
    {({ _id }) => <RunOfAssembly id={_id} what="event" />}
  </CellWrapper>,
  <CellWrapper<Assembly> key="date" field="date" width={150}>
    {({ _id }) => <RunOfAssembly id={_id} what="date" />}
  </CellWrapper>,
];

/** The assembly itself, if it is free. What another setup has is copied: the two would change together. */
const useAssign = inSteps(async ({ id, assemblyID }: Record<'id' | 'assemblyID', string>) => {
  // Asked anew at the click, past the cache that the cells fill, because another setup may have
  // taken the assembly since the list was drawn. If this request fails, nothing is written.
  const owner = (await carOfAssembly(assemblyID))?.carSetupID;
  // Setup s1 takes an assembly without an owner, or one that is already its own, by a plain
  // update. If s2 owns it, s1 gets a copy and s2 keeps the original.
  if (!owner || owner === id)
    await fetcher(UpdateCarSetupDocument, { id, record: { chassisAssemblyID: assemblyID } })();
  else await fetcher(CopyChassisAssemblyDocument, { chassisAssemblyID: assemblyID, newCarSetupID: id })();
  // The negation of the condition above, for `take`, which can't tell from outside which of the
  // two writes was made.
  return { isCopy: !!owner && owner !== id };
});

interface AssignAssemblyModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
}

/** Gives the setup around it an assembly of its own, or one that is there already. */
export function AssignAssemblyModal({ open, setOpen }: AssignAssemblyModalProps) {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id) ?? '';
  const hasAssembly = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisAssemblyID);
  const assembly: Partial<Assembly> = useSetupFlexContext(({ carSetup }) => carSetup?.chassisAssembly) ?? {};
  // Goes into the table's filter: an assembly is listed if its `chassisSpecID` is one of these.
  const versions = useVersionsOfChassis(useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpecID) ?? '');
  const copy = useWrite({
    useMutation: useCopyChassisAssemblyMutation,
    done: 'Assembly Created',
    failed: 'Unable to copy the assembly',
    refresh: [...setupQueries(id), listKey, carsOfAssemblies],
  });
  // Has no `done` text, unlike `copy`: whether the user must be told of a copy is known only from
  // the result.
  const assign = useWrite({
    useMutation: useAssign,
    failed: 'Unable to assign the assembly',
    refresh: [...setupQueries(id), listKey, carsOfAssemblies],
  });
  const take = async (assemblyID: string) => {
    const { isCopy } = await assign({ id, assemblyID });
    if (isCopy) showSuccessNotification('Another setup has this assembly, so this one got a copy');
  };
  // Spread into the table before `filter` is set there, so that what the user filters by is kept
  // but can't override the type or the chassis specifications.
  const { columns: filters } = useListFilter(filterKeys, noChoices);
  return (
    <InfoModal
      title="Select assembly for this car setup"
      open={open}
      setOpen={setOpen}
      disableSaveButton={!hasAssembly}
      modalClassName="w-260"
    >
      <div className="flex flex-col gap-2 text-left">
        <p className="text-muted">
          Typically you want to create a copy using the copy button.
          <br />
          Use the arrow button to assign an existing assembly to this car setup. If another setup has it, this one gets
          a copy, too.
        </p>
        <dl className="grid grid-cols-[auto_1fr] gap-x-2">
          <dt className="col-span-2 font-semibold text-strong">Current Assembly</dt>
          <dt className="text-muted">Reference:</dt>
          <dd>{assembly.reference}</dd>
          <dt className="text-muted">Name:</dt>
          <dd>{assembly.name}</dd>
        </dl>
        <TableWrapper2<Assembly>
          queryDoc={GetChassisAssembliesForCarSetupAssignAssemblyModalDocument}
          queryKey={listKey}
          {...filters}
          filter={{ ...filters.filter, type: 'CHASSIS', _operators: { chassisSpecID: { in: versions } } }}
          overlayNoRowsTemplate="There is no assembly for this chassis specification"
          localStorageKey="selectAssemblyForCarSetup"
          // Yesterday's builds before those of last season.
          defaultSortString="_ID_DESC"
          tableHeight="max(12rem, calc(100vh - 400px))"
          hideMenuButton
          actions={[
            {
              toolTip: 'Copy Assembly',
              icon: Copy,
              handlerFunction: ({ _id }) => copy.start({ chassisAssemblyID: _id, newCarSetupID: id }),
            },
            {
              toolTip: 'Assign Assembly',
              icon: ArrowRight,
              // `take` rejects when the assignment fails. The catch keeps that from becoming an
              // unhandled rejection; the text for the case is the `failed` one of `assign`.
              handlerFunction: ({ _id }) => void take(_id).catch(() => {}),
            },
          ]}
        >
          {columns}
        </TableWrapper2>
      </div>
    </InfoModal>
  );
}
