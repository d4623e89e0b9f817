/*
 * The row of buttons above the BoP form: it exports the stored BoP, imports one from a file, or
 * copies another session's limits. Export and import go through `useWrite`, so their failures are
 * reported there, and they are started with `start`, which nobody has to await. Copying stores
 * nothing here: the chosen BoP is handed to `copy`, and the caller decides what becomes of it.
 */
import type { FullBop } from '../../api/generated/types.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';
import { exportBopFile, importBopFile } from '../record/bop-file.ts';
import { bopQueries } from '../record/bop-queries.ts';
import { CopyBopFromSessionModal } from './CopyBopFromSessionModal.tsx';

const useExport = inSteps(exportBopFile);
/**
 * `useWrite` passes a single value on, so the text of the file travels with its target and is
 * split off again here.
 */
const useImport = inSteps(({ content, ...target }: { content: string } & Parameters<typeof importBopFile>[1]) =>
  importBopFile(content, target),
);

type BopActionsProps = {
  sessionID: string;
  bopID: string | undefined;
  copy: (bop: FullBop) => void;
  /** Missing where there is nothing to copy. */
  copyPrevious: (() => void) | undefined;
};

/** Where the limits of a session may come from, other than from typing */
export function BopActions({ bopID, copy, copyPrevious, sessionID }: BopActionsProps) {
  const exportFile = useWrite({
    useMutation: useExport,
    // The reason is an empty string when none could be read from the error, hence `||` and not
    // `??`.
    failed: (reason) => `Export failed: ${reason || 'Failed to export bop file'}`,
  });
  const importFile = useWrite({
    useMutation: useImport,
    done: 'Successfully imported BOP',
    failed: (reason) => `Import failed: ${reason || 'Failed to parse bop file'}`,
    refresh: bopQueries,
  });
  // The chosen BoP goes to the same `copy` that the caller gave, so it ends up wherever that puts
  // it.
  const other = useDialog((dialog) => <CopyBopFromSessionModal {...dialog} onCopy={copy} />);
  return (
    <div className="flex flex-wrap items-center gap-2 [--field-text:var(--text-base)]">
      <Button
        condensed
        disabled={!bopID}
        toolTip={bopID ? undefined : 'The bop must be created before it can be exported'}
        onClick={() => bopID && exportFile.start(bopID)}
      >
        Export BOP
      </Button>
      <ImportFromFileButton
        condensed
        autoWidth
        accepts=".json"
        disabled={importFile.isPending}
        onReaderLoad={({ target }) => importFile.start({ content: String(target?.result), bopID, sessionID })}
      >
        Import BOP
      </ImportFromFileButton>
      {copyPrevious && (
        <Button condensed toolTip="Copy values from previous session BoP" onClick={copyPrevious}>
          Copy From Previous
        </Button>
      )}
      <Button condensed toolTip="Copy BoP from any session" onClick={other.open}>
        Copy From Other
      </Button>
      {other.dialog}
    </div>
  );
}
