/*
 * Brings together the steps of an import: a file is loaded on the left, a car is connected to the
 * chosen contestant, its runs are corrected, and a dialog writes them to the session. The page
 * owns the connection made by hand and the list of written cars, while the loaded cars come from
 * useImportedCars and the session and contestant from the shared selection. Edits go back to that
 * hook by start number, and the changed car then reaches the card, the editor and the dialog
 * alike.
 */
import { useCallback, useMemo, useState } from 'react';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { SessionDriverContextProvider } from '../../runs/data/SessionDriverContext.tsx';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { Button } from '../../ui/Button.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { SelectBox } from '../../ui/SelectBox.tsx';
import { keptFooter } from '../../ui/stateful-form/FullPageForm.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import { ApplyTimingImportDialog } from './ApplyTimingImportDialog.tsx';
import { type Connection, connectedCar } from './connectedCar.ts';
import { ImportedRunEditor } from './ImportedRunEditor.tsx';
import type { ImportedCar } from './imported-cars.ts';
import { SessionRunChips } from './SessionRunChips.tsx';
import { TimingFileColumn } from './TimingFileColumn.tsx';
import { useImportedCars } from './useImportedCars.ts';
import { useTimingImportContestants } from './useTimingImportContestants.ts';

/** Turns a timing file into runs and laps of a session. */
export function TimingImportPage() {
  const { selection, updateSelection } = useSelection();
  // Picking another contestant below sets runSheetID to null in the same update, because a
  // selected run sheet would belong to the contestant before.
  const { seasonID, eventID, sessionID, contestantID } = selection;
  const { contestants, isLoading, isError } = useTimingImportContestants(seasonID, eventID);
  // Keeps the cars as imported apart from the edited ones. The former serve to reset a car and to
  // detect changes, and the rest is spread into the file column.
  const { imported, ...file } = useImportedCars();
  // Stores the contestant along with the start number, so that a choice made for one contestant
  // can be told from one for another after the selection has changed.
  const [byHand, setByHand] = useState<Connection>();
  const { isOpen: isApplying, setOpen: setApplying } = useOpening();
  /** As they are in the run sheets */
  const [written, setWritten] = useState<readonly ImportedCar[]>([]);
  // Compares by identity, which needs both lists in the same order and an edit to replace the car
  // object. If the second of three cars is edited, it differs from its import and counts as
  // unsaved. Once written, that object is in the list and the warning ends. A further edit makes a
  // new object that isn't in it, so the warning returns. Cars that were loaded but not edited
  // don't count.
  useUnsavedChanges(!!file.cars?.some((car, index) => car !== imported?.[index] && !written.includes(car)));

  // Undefined while the contestants load, and also when the selected one isn't in this event. The
  // button for writing stays disabled in both cases.
  const contestant = contestants.find(({ _id }) => _id === contestantID);
  const car = connectedCar(file.cars, contestant, byHand);
  // Found by start number and not by position, since the connected car is known only by itself and
  // not by its index. Without a connected car nothing matches and the editor gets no import to
  // reset to.
  const importedCar = imported?.find(({ startNumber }) => startNumber === car?.startNumber);
  // Does nothing without a contestant, as there is nobody to connect the car to. It keeps its
  // identity until the contestant changes, which spares the memoized car cards a redraw at each
  // render of the page.
  const connect = useCallback(
    (startNumber: string) => contestantID && setByHand({ contestantID, startNumber }),
    [contestantID],
  );
  const runsOf = useMemo(() => ({ sessionID, contestantID }), [sessionID, contestantID]);
  return (
    <div className="@container flex flex-col gap-3">
      <HiddenHeading />
      <div className="flex min-w-0">
        <ContextMenu selection={selection} updateSelection={updateSelection} hideContestants />
      </div>
      <div className="grid grid-cols-[330px_minmax(0,1fr)] items-start gap-6 @max-3xl:grid-cols-1">
        <TimingFileColumn
          {...file}
          connected={car?.startNumber}
          onConnect={connect}
          onFilter={() => setByHand(undefined)}
        />
        <section aria-labelledby="write-runs" className="flex min-w-0 flex-col gap-3">
          <h2 id="write-runs" className="text-lg font-semibold text-strong">
            Write to runs
          </h2>
          <SelectBox
            label="Pick Contestant"
            options={contestants}
            value={contestantID}
            nameVariable="startNumber"
            onChange={(contestantID) => updateSelection({ contestantID, runSheetID: null })}
            isLoading={isLoading}
            isError={isError}
            noOptionsText="No contestants in this event"
          />
          {contestant ? (
            <>
              <p>
                {car
                  ? `Connected to imported car #${car.startNumber}`
                  : 'No imported data connected. Select a car in the imported timing.'}
              </p>
              {sessionID && (
                <SessionDriverContextProvider {...runsOf}>
                  <SessionRunChips />
                </SessionDriverContextProvider>
              )}
            </>
          ) : (
            <p className="text-muted">Select a driver to show the runs of the session.</p>
          )}
          <ImportedRunEditor
            car={car}
            importedCar={importedCar}
            onChange={(change) => car && file.changeRuns(car.startNumber, change)}
          />
          <footer className={keptFooter}>
            <Button
              primary
              className="w-fit"
              disabled={!sessionID || !contestant || !car}
              toolTip={
                !car
                  ? 'Select a driver and connect an imported car first'
                  : !sessionID
                    ? 'Select a session first'
                    : undefined
              }
              onClick={() => setApplying(true)}
            >
              Write to Runs
            </Button>
          </footer>
        </section>
      </div>
      {sessionID && (
        <ApplyTimingImportDialog
          open={isApplying}
          setOpen={setApplying}
          sessionID={sessionID}
          contestant={contestant}
          car={car}
          onWritten={(car) => setWritten((before) => [...before, car])}
        />
      )}
    </div>
  );
}
