/*
 * Opens a dialog with a table of a tyre's wear measurements, one editable row for each. A new
 * measurement is stored first, with just the tyre's id, and its depths are then typed into the row
 * that appears once the list is read again. The rows save and delete themselves, so this code only
 * reads the list and adds to it.
 */
import { useState } from 'react';
import { useAddTyreWearMutation } from '../../api/generated/operations/AddTyreWear.ts';
import { useGetTyreWearsForTyrePageQuery } from '../../api/generated/operations/GetTyreWearsForTyrePage.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { DataState } from '../../ui/DataState.tsx';
import { InfoModal } from '../../ui/dialog/InfoModal.tsx';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { Table_default, TableBody, TableHeader, TableHeaderItem } from '../../ui/grid/PlainTable.tsx';
import { Plus } from '../../ui/icons.ts';
import { wearMarkerNames } from '../wear-markers.ts';
import { TyreWearFields } from './TyreWearFields.tsx';

/** Opens the tread that was measured at the runs of a tyre. */
export function TyreWearButton({ tyreID }: { tyreID: string }) {
  // The list is mounted only while the dialog is open. Its query therefore waits for the first
  // opening, and closing throws away whatever was typed in a row but not saved.
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <PlainButton skipBase className="w-fit" onClick={() => setOpen(true)}>
        Show Wear
      </PlainButton>
      <InfoModal title="Tyre Wear" open={isOpen} setOpen={setOpen} modalClassName="w-200 max-w-full">
        {isOpen && <TyreWearList tyreID={tyreID} />}
      </InfoModal>
    </>
  );
}

function TyreWearList({ tyreID }: { tyreID: string }) {
  const { data, isError } = useGetTyreWearsForTyrePageQuery({ filter: { tyreID } });
  // Stays undefined until there is data and is an empty array when nothing was measured. DataState
  // receives this value as it is, so a fallback to [] here would make a list that is still loading
  // look empty.
  const wears = data?.tyreWears?.items?.filter(notNullish);
  const add = useWrite({
    useMutation: useAddTyreWearMutation,
    failed: 'Unable to add a measurement',
    refresh: ['GetTyreWearsForTyrePage'],
  });
  return (
    <div className="flex flex-col gap-2 text-left">
      <p className="text-muted">All units in thou</p>
      {wears?.length ? (
        <Table_default hideShadow>
          <TableHeader>
            {['Date', 'RunSheet?', ...wearMarkerNames, 'Actions'].map((name) => (
              <TableHeaderItem key={name}>{name}</TableHeaderItem>
            ))}
          </TableHeader>
          <TableBody>
            {wears.map((wear) => (
              <TyreWearFields key={wear._id} tyreID={tyreID} wear={wear} />
            ))}
          </TableBody>
        </Table_default>
      ) : (
        <DataState data={wears} isError={isError} empty="No tyre wear measured yet." />
      )}
      <PlainButton faIcon={Plus} skipBase className="w-fit" onClick={() => add({ record: { tyreID } }).catch(() => {})}>
        Add Wear
      </PlainButton>
    </div>
  );
}
