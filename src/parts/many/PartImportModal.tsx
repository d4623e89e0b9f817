/*
 * Gives the import dialogs a common frame: a button that reads a file as text, the content of the
 * dialog, a question below it and a confirming button. The frame keeps no state: the text goes up
 * through readFile, confirming calls onSave, and the caller passes everything back in as props.
 */
import type { ReactNode } from 'react';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { StyledSelect } from '../../ui/stateful-form/StyledSelect.tsx';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';

interface PartImportModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  /**
   * Stands in the prompt as it is written here; it does not restrict which files can be picked.
   */
  fileType: 'csv' | 'vlmpar';
  /**
   * Gets the empty text when the reader has no result, so it must cope with that.
   */
  readFile: (text: string) => void;
  /** Why no file can be read yet. */
  obstacle?: string;
  isPending: boolean;
  question: ReactNode;
  /**
   * May return anything, for instance false when there was nothing to save.
   */
  onSave: () => unknown;
  /** What holds for all parts of the file, and the parts. */
  children: ReactNode;
}

/** The frame of both imports. */
export const PartImportModal = ({ fileType, readFile, obstacle, ...props }: PartImportModalProps) => (
  <ModalConfirm
    open={props.open}
    setOpen={props.setOpen}
    modalGrowHorizontal
    modalClassName="w-280"
    primaryButton
    isSaving={props.isPending}
    onConfirm={props.onSave}
  >
    <div className="flex flex-col gap-2 text-left">
      <div className="flex items-center gap-2">
        Select {fileType} file to import parts
        <ImportFromFileButton
          autoWidth
          disabled={!!obstacle}
          toolTip={obstacle}
          onReaderLoad={({ target }) => readFile(String(target?.result ?? ''))}
        >
          Import Specs
        </ImportFromFileButton>
      </div>
      {props.children}
      {props.question}
    </div>
  </ModalConfirm>
);

interface ImportChoiceProps {
  label: string;
  value: string;
  onChoose: (value: string) => void;
  /** Its options. */
  children: ReactNode;
}

/**
 * Hands on the bare value instead of the event; an empty option arrives as the empty text.
 */
export const ImportChoice = ({ label, value, onChoose, children }: ImportChoiceProps) => (
  <StyledSelect label={label} value={value} onChange={({ target }) => onChoose(target.value)}>
    {children}
  </StyledSelect>
);
