/*
 * Lets the user pick a session, previews its BoP and hands that record to `onCopy` before closing.
 * The picker changes a local selection, whose session drives the query; the first item of the
 * answer feeds both the summary and the copy button. Nothing is stored here, so what becomes of
 * the record is up to the caller.
 */
import { useState } from 'react';
import { useGetBopForSessionQuery } from '../../api/generated/operations/GetBopForSession.ts';
import type { FullBop } from '../../api/generated/types.ts';
import { type Selection, useSelection } from '../../frame/SelectionContext.tsx';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { DialogShell } from '../../ui/dialog/DialogShell.tsx';

type CopyBopFromSessionModalProps = {
  open: boolean;
  setOpen: (open: boolean) => void;
  onCopy: (bop: FullBop) => void;
};

/** The bulletin of any other session. What is chosen here stays here. */
export function CopyBopFromSessionModal({ onCopy, open, setOpen }: CopyBopFromSessionModalProps) {
  // The app's selection is only the starting value: `useState` ignores later ones, so a change
  // made elsewhere doesn't reach the picker while this stays mounted.
  const [selection, setSelection] = useState<Selection>(useSelection().selection);
  const sessionID = selection.sessionID ?? '';
  const { data, isError } = useGetBopForSessionQuery({ sessionID }, { enabled: open && !!sessionID });
  // No value here can mean loading, a failed read or a session without a BoP. The button is
  // disabled for each of them, while the text below tells them apart by `data`.
  const bop = data?.bops?.items?.[0];
  const close = () => setOpen(false);
  return (
    <DialogShell
      open={open}
      title="Copy BoP from Another Session"
      layer="z-50"
      onCloseRequest={close}
      closeButton={{ onClick: close, testId: 'copy-bop-modal-close' }}
      className="w-200"
      bodyClassName="flex flex-col gap-2"
      footer={
        <>
          <Button
            primary
            disabled={!bop}
            toolTip="Copy the selected BoP"
            onClick={() => {
              if (bop) onCopy(bop);
              close();
            }}
          >
            Copy BoP
          </Button>
          <Button onClick={close}>Cancel</Button>
        </>
      }
    >
      <p>Select a session to view and copy its BoP configuration.</p>
      <h3 className="font-semibold text-strong">Select Session:</h3>
      <ContextMenu
        hideContestants
        selection={selection}
        updateSelection={(fields) => setSelection((now) => ({ ...now, ...fields }))}
      />
      {sessionID ? (
        <>
          <h3 className="font-semibold text-strong">BoP Information:</h3>
          {data ? (
            <BopSummary bop={bop} />
          ) : (
            <DataState data={data} isError={isError} loading="Loading BoP data..." className="p-0" />
          )}
        </>
      ) : (
        <p className="text-muted">Please select a session to view its BoP</p>
      )}
    </DialogShell>
  );
}

function BopSummary({ bop }: { bop: FullBop | null | undefined }) {
  if (!bop) return <p className="text-muted">No BoP available for the selected session</p>;
  // Empty entries keep their position, so a null or unnamed second car reads `Car 2`, the same
  // fallback as on the editor's tabs.
  const cars = (bop.carBop ?? []).map((car, index) => car?.carSpec || `Car ${index + 1}`);
  return (
    <dl className="grid grid-cols-[auto_1fr] gap-x-2">
      <dt className="text-muted">BoP Name:</dt>
      <dd>{bop.name || <i>Unnamed BoP</i>}</dd>
      {cars.length > 0 && (
        <>
          <dt className="text-muted">Car BoPs:</dt>
          <dd>{cars.join(', ')}</dd>
        </>
      )}
    </dl>
  );
}
