/*
 * Lists the rows of a parsed tyre file, lets the user untick some, and creates the rest. The
 * parsed file comes in as a prop; the ticks are kept in a local copy of its rows. On confirmation
 * the ticked rows are grouped into create records and written, and only a successful write leads
 * to the notifications and closes the dialog. Lines that the parser could not read are listed
 * above the table with their reasons and take no part in the import.
 */
import { type ReactNode, useState } from 'react';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { showPrimaryNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { Table_default, TableBody, TableDataCell, TableHeader, TableHeaderItem } from '../../ui/grid/PlainTable.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { groupGoodyearRows } from './groupGoodyearRows.ts';
import type { ImportRow, parseGoodyearTyreFile } from './parseGoodyearTyreFile.ts';
import { useCreateTyresForContestant } from './useCreateTyresForContestant.ts';

/**
 * Header and body both map over this list, so a column is added or moved in one place. The label
 * is also the React key and must therefore be unique.
 */
const columns: readonly (readonly [label: string, value: (row: ImportRow) => ReactNode])[] = [
  ['Name', ({ tyre }) => tyre.name],
  ['Set Number', ({ setNumber }) => setNumber],
  ['Position', ({ position }) => position],
  ['BCode Rim', ({ tyre }) => tyre.barcodeRim],
  ['BCode Manufacturer', ({ tyre }) => tyre.barcodeManufacturer],
  ['Compound', ({ tyre }) => tyre.compound],
  ['Circumference', ({ tyre }) => tyre.CTyre],
  ['Date - Shift Code', ({ tyre }) => `${tyre.manufacturingDate} - ${tyre.additionalSortProperty}`],
  ['Stiffness', ({ tyre }) => tyre.kTyre],
  ['Mold', ({ tyre }) => tyre.mold],
  ['Wear Markers', ({ wearMarkers }) => JSON.stringify(wearMarkers)],
];

/** Another kind of file may have thousands of lines that can't be read. */
const LISTED = 100;

/**
 * Says nothing for an empty list. One number, such as 7, gets the singular sentence; 7 and 9 are
 * joined to "Set numbers 7, 9 are ...".
 */
function tellRepeated(numbers: number[]) {
  const [first] = numbers;
  if (numbers.length === 1)
    showPrimaryNotification(
      `Set number ${first} is in the file more than once, so its tyres were imported without a set`,
    );
  if (numbers.length > 1)
    showPrimaryNotification(
      `Set numbers ${numbers.join(', ')} are in the file more than once, so their tyres were imported without a set`,
    );
}

interface GoodyearImportDialogProps {
  /**
   * Needs both `rows`, the tyres that could be read, and `unreadable`, the line numbers with their
   * reasons.
   */
  file: ReturnType<typeof parseGoodyearTyreFile>;
  contestantID: string;
  /**
   * Passed on to the creating hook together with the contestant; the dialog itself makes no use of
   * it.
   */
  eventID?: string | null;
  onClose: () => void;
}

/** Shows what a file holds, and creates those tyres that are ticked. */
export function GoodyearImportDialog({ file, contestantID, eventID, onClose }: GoodyearImportDialogProps) {
  // Taken from the file on mount only, so another file needs a newly mounted dialog. A tick
  // replaces the row in a new array, which leaves `file.rows` as it was parsed.
  const [rows, setRows] = useState(file.rows);
  const { createTyresForContestant } = useCreateTyresForContestant({ contestantID, eventID });
  // The creation runs in several steps, so `inSteps` wraps it into the mutation form that
  // `useWrite` expects.
  const create = useWrite({
    useMutation: inSteps(createTyresForContestant),
    failed: 'Could not import the tyres',
    log: 'Importing the tyres failed',
  });
  // Derived on each render, so the confirm button is disabled as soon as the last tick is gone.
  const chosen = rows.filter(({ add }) => add);

  async function confirm() {
    // Only ticked rows are passed, so unticking one of two rows that clash also affects which set
    // numbers count as repeated.
    const { records, repeated } = groupGoodyearRows(chosen);
    // A rejection becomes undefined here, so it does not escape from the click handler; the text
    // for the user is the `failed` one given to `useWrite`.
    const answer = await create(records).catch(() => undefined);
    // After a failure the dialog stays open with its ticks, ready for another try.
    if (!answer) return;
    // Counts the ticked tyres, not the records, since a record can stand for a whole set. `chosen`
    // is the list from the moment of confirming, even if ticks change during the write.
    showSuccessNotification(`${chosen.length} tyres imported`);
    // Comes after the write because it speaks of tyres that have been imported.
    tellRepeated(repeated);
    onClose();
  }

  return (
    <ModalConfirm
      title="Import Tyre Confirmation"
      open
      setOpen={onClose}
      modalGrowHorizontal
      modalClassName="max-w-[95vw]"
      confirmButtonLabel="Import Tyres"
      primaryButton
      disableSaveButton={!chosen.length}
      onConfirm={confirm}
    >
      {file.unreadable.length > 0 && (
        <WarningMessage level="yellow" isFixed isFullWidth classNames="mb-2">
          <div className="max-h-32 overflow-y-auto text-left">
            <p className="font-semibold">These lines can't be read and are not imported:</p>
            {file.unreadable.slice(0, LISTED).map(({ line, reason }) => (
              <p key={line}>
                Line {line}: {reason}
              </p>
            ))}
            {file.unreadable.length > LISTED && <p>... {file.unreadable.length - LISTED} more lines</p>}
          </div>
        </WarningMessage>
      )}
      <div className="max-h-[60vh] overflow-y-auto text-left">
        <Table_default>
          <TableHeader>
            <TableHeaderItem>Add?</TableHeaderItem>
            {columns.map(([label]) => (
              <TableHeaderItem key={label}>{label}</TableHeaderItem>
            ))}
          </TableHeader>
          <TableBody>
            {rows.map((row, at) => (
              <tr key={at}>
                <TableDataCell>
                  <PlainCheckbox
                    aria-label={`Add ${row.tyre.name}`}
                    value={row.add}
                    onChange={(add) => setRows(rows.with(at, { ...row, add }))}
                  />
                </TableDataCell>
                {columns.map(([label, value]) => (
                  <TableDataCell key={label} className="whitespace-nowrap">
                    {value(row)}
                  </TableDataCell>
                ))}
              </tr>
            ))}
          </TableBody>
        </Table_default>
      </div>
      <p className="mt-2">Please note this action is irreversible</p>
    </ModalConfirm>
  );
}
