/*
 * Works on a draft of one exporter, so the engine's list stays as it is until the dialog is
 * confirmed. The select and the fields replace the draft with changed copies, and `isComplete`
 * decides whether it can be saved. On saving, `withExporter` makes the new list and `change` takes
 * it to the form.
 */
import { useState } from 'react';
import type { RowDialogProps } from '../../../../records/dialogs.ts';
import { ModalConfirm } from '../../../../ui/dialog/ModalConfirm.tsx';
import { StyledSelect } from '../../../../ui/stateful-form/StyledSelect.tsx';
import { KeyValuePairEditor } from '../KeyValuePairEditor.tsx';
import type { ExporterRow } from './ExporterList.tsx';
import { type Draft, draftOf, exporterKinds, isComplete, isWintax, ofOtherKind, withExporter } from './exporters.ts';
import { WintaxExporterFields } from './WintaxExporterFields.tsx';

/** Adds an exporter to an engine, or edits one. The form around hears of it when it is saved. */
export function ExporterDialog({ open, setOpen, row: { kind, exporters, change } }: RowDialogProps<ExporterRow>) {
  // Made once, when the dialog mounts; later values of `exporters` or `kind` don't reach it. An
  // existing exporter keeps its kind, because the select is disabled as soon as the row has one.
  const [draft, setDraft] = useState(() => draftOf(exporters, kind));
  // The pair that is typed but not added, or `{}`. It is spread last on saving and wins over a
  // setting of the same key: `{ a: '1' }` with `{ a: '2' }` typed is saved as `{ a: '2' }`.
  const [typed, setTyped] = useState({});
  return (
    <ModalConfirm
      title="Exporter"
      open={open}
      setOpen={setOpen}
      primaryButton
      disableSaveButton={!isComplete(draft)}
      onConfirm={() => {
        // Who has typed a setting and saves has meant it.
        const settings = isWintax(draft) ? draft.settings : { ...draft.settings, ...typed };
        change((exporters) => withExporter(exporters, { ...draft, settings }));
        setOpen(false);
      }}
    >
      <div className="flex flex-col gap-2 pt-2 text-left">
        <StyledSelect
          aria-label="Exporter type"
          value={draft.kind}
          disabled={!!kind}
          onChange={({ currentTarget }) =>
            setDraft(ofOtherKind(draft, currentTarget.value as Draft['kind'], exporters))
          }
        >
          <option value="">---select exporter type---</option>
          {exporterKinds.map((kind) => (
            <option key={kind}>{kind}</option>
          ))}
        </StyledSelect>
        {isWintax(draft) ? (
          <WintaxExporterFields
            settings={draft.settings}
            onChange={(name, value) => setDraft({ ...draft, settings: { ...draft.settings, [name]: value } })}
          />
        ) : (
          draft.kind && (
            <KeyValuePairEditor
              pairs={draft.settings as Record<string, string>}
              onChange={(settings) => setDraft({ ...draft, settings })}
              onTyped={setTyped}
            />
          )
        )}
      </div>
    </ModalConfirm>
  );
}
