/*
 * Shows the report file of the BoP and lets the user replace or remove it. Two sources meet here:
 * the form's `bopFile`, which holds what is stored, and `uploads`, which holds the files chosen in
 * this dialog. The form value isn't touched by an upload; the dialog puts the two together when it
 * saves.
 */
import { useController, useFormContext } from 'react-hook-form';
import { Button, IconButton } from '../../ui/Button.tsx';
import { Upload, X } from '../../ui/icons.ts';
import { currentAddress } from '../../ui/notes/currentAddress.ts';
import type { useFileDropUpload } from '../../ui/upload/useFileDropUpload.ts';
import type { BopValues } from '../record/bop-values.ts';

type BopReportFileProps = { uploads: ReturnType<typeof useFileDropUpload> };

/** The document in which the organiser announces the limits. What is chosen here takes the place of the stored one. */
export function BopReportFile({ uploads }: BopReportFileProps) {
  const { control } = useFormContext<BopValues>();
  const { field } = useController({ control, name: 'bopFile' });
  const { dropzone, files, isUploading, removeFile } = uploads;
  // One chosen file is enough to hide the stored one, even while it still uploads. Once the last
  // is removed, the stored file shows again, since the field has kept it.
  const stored = files.length ? null : field.value;
  // The same button serves both sources: for the stored file it sets the field to null, which
  // takes effect on saving, for a chosen one it drops the file from `uploads`.
  const removal = (remove: () => void) => <IconButton small icon={X} label="Remove file" onClick={remove} />;
  const link = (address: string, name: string) => (
    <a href={address} target="_blank" rel="noreferrer" className="truncate text-accent hover:underline">
      {name}
    </a>
  );
  return (
    <section
      aria-label="Report file"
      className="flex flex-wrap items-center gap-x-4 gap-y-1 [--field-text:var(--text-base)]"
    >
      <span className="text-muted">Report file</span>
      <Button
        condensed
        icon={Upload}
        isLoading={isUploading}
        disabled={isUploading}
        toolTip="Upload a BoP report file"
        onClick={dropzone.open}
      >
        Upload file
      </Button>
      <input {...dropzone.getInputProps()} aria-label="Upload file" />
      {stored?.id && (
        <span className="flex min-w-0 items-center gap-1">
          {link(currentAddress(stored.url ?? ''), stored.name || stored.id)}
          {removal(() => field.onChange(null))}
        </span>
      )}
      {files.map(({ fileName, id, previewUrl, progress, status }) => (
        <span key={id} className="flex min-w-0 items-center gap-1">
          {status === 'completed' ? link(previewUrl, fileName) : <span className="truncate">{fileName}</span>}
          {status !== 'completed' && (
            <span className="text-muted">{status === 'uploading' ? `Uploading ${progress}%` : 'Processing...'}</span>
          )}
          {removal(() => removeFile(id))}
        </span>
      ))}
    </section>
  );
}
