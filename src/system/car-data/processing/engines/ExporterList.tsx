/*
 * Lists the exporters of one engine and opens the dialogs that add, edit or delete them. The row
 * handed to a dialog carries the kind, the list and the function that changes it, so the dialog
 * writes to the form without coming back here. An exporter is known by its kind alone, which is
 * the key, the label and what a deletion goes by; the list therefore relies on having each kind at
 * most once.
 */
import type { RowDialogProps } from '../../../../records/dialogs.ts';
import { useRowDialogs } from '../../../../records/useRowDialogs.tsx';
import { Button, IconButton } from '../../../../ui/Button.tsx';
import { ModalConfirm } from '../../../../ui/dialog/ModalConfirm.tsx';
import { Pencil, Plus, Trash2 } from '../../../../ui/icons.ts';
import { useWholeField } from '../../../forms/useWholeField.ts';
import type { Exporter } from '../../editor/config-record.ts';
import { ConfigBox } from '../ConfigSection.tsx';
import { ExporterDialog } from './ExporterDialog.tsx';

export interface ExporterRow {
  /**
   * Empty for an exporter that is still to be added, which leaves its type open to choice in the
   * dialog.
   */
  kind: Exporter['kind'] | '';
  exporters: readonly Exporter[];
  /**
   * Takes a function from the present list to the new one, not the new list itself.
   */
  change: (edit: (exporters: Exporter[]) => Exporter[]) => void;
}

/**
 * `DeleteExporterDialog` can stand here before its declaration only because function declarations
 * are hoisted; as a constant it would throw while the module loads.
 */
const dialogsOfList = { EditModal: ExporterDialog, DeleteConfirmation: DeleteExporterDialog };

/** Where the results of an engine go. `name` is where its exporters stand in the form. */
export function ExporterList({ name }: { name: string }) {
  const [exporters, change] = useWholeField<Exporter[]>(name);
  const { onEdit, onDelete, dialogs } = useRowDialogs<ExporterRow>(dialogsOfList);
  const rowOf = (kind: ExporterRow['kind']) => ({ kind, exporters, change });
  return (
    <ConfigBox
      title="Exporters:"
      hint="Specify the export of the data. JSONFILE_EXPORTER will write the KPI to a .json which was specified above. VELMORA_EXPORTER will find the corresponding runs in Velmora and push the KPI to the database. ATLAS_EXPORTER will write an .ssv file."
    >
      <Button condensed icon={Plus} className="w-fit" onClick={() => onEdit?.(rowOf(''))}>
        Add Exporter
      </Button>
      {exporters.map(({ kind }) => (
        <span key={kind} className="flex items-center">
          <span className="mr-auto">{kind}</span>
          <IconButton icon={Pencil} label={`Edit ${kind}`} onClick={() => onEdit?.(rowOf(kind))} />
          <IconButton
            icon={Trash2}
            label={`Delete ${kind}`}
            className="enabled:hover:text-error"
            onClick={() => onDelete?.(rowOf(kind))}
          />
        </span>
      ))}
      {dialogs}
    </ConfigBox>
  );
}

function DeleteExporterDialog({ open, setOpen, row: { kind, change } }: RowDialogProps<ExporterRow>) {
  return (
    <ModalConfirm
      title={`Delete Exporter: ${kind}`}
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={() => {
        // Keeps the exporters of other kinds in their order: deleting `ATLAS_EXPORTER` from a list
        // of that and `JSONFILE_EXPORTER` leaves the latter.
        change((exporters) => exporters.filter((exporter) => exporter.kind !== kind));
        setOpen(false);
      }}
    >
      Are you sure you want to delete this exporter?
    </ModalConfirm>
  );
}
