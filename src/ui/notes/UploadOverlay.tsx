/*
 * Turns a list of uploads into rows: a small square, the file name and, by status, a progress bar,
 * a word or nothing. UploadOverlay decides whether a picture goes into the square, and Thumbnail
 * tells from the mere presence of that child which background and sign belong to it. No state is
 * kept here, so a finished entry stays until the caller takes it out of the list. The layer lets
 * pointer events through to the text below.
 */
import type { ReactNode } from 'react';
import { FileIcon, LoaderCircle } from '../icons.ts';
import type { UploadEntry } from '../upload/useUploadTracker.ts';

/**
 * The progress is put before a percent sign in both the bar and the label, so it must run from 0
 * to 100: 40 fills 40% of the bar.
 */
export type NoteUpload = Pick<UploadEntry, 'id' | 'fileName' | 'progress' | 'status' | 'previewUrl'>;

interface Props {
  title: string;
  /**
   * Rows keep this order. Each id is a React key, so no two may be equal. An empty list draws
   * nothing, not even the title.
   */
  uploads: readonly NoteUpload[];
  /** pictures show themselves while they are sent */
  showPreview?: boolean;
}

/** The files on their way to the server, over the lower end of the editor. */
export const UploadOverlay = ({ title, uploads, showPreview }: Props) =>
  uploads.length > 0 && (
    <div className="pointer-events-none absolute inset-0 z-10 flex items-end justify-center p-2">
      <div role="status" className="flex w-80 max-w-full flex-col gap-2 border border-line bg-raised p-2 shadow-float">
        <div className="text-xs font-semibold text-strong">{title}</div>
        {uploads.map((upload) => (
          <div key={upload.id} className="flex items-center gap-2">
            <Thumbnail upload={upload}>
              {showPreview && <img src={upload.previewUrl} alt="Uploading preview" className="size-12 object-cover" />}
            </Thumbnail>
            <div className="min-w-0 flex-1">
              <div className="truncate">{upload.fileName}</div>
              {upload.status === 'uploading' && (
                <div className="mt-1 h-1 bg-strip">
                  <div className="h-full bg-accent-fill" style={{ width: `${upload.progress}%` }} />
                </div>
              )}
              {upload.status === 'processing' && <div className="text-xs text-muted">Processing...</div>}
            </div>
          </div>
        ))}
      </div>
    </div>
  );

/** Also pictures have a spinner until they are in the text; a file that is done keeps still. */
const Thumbnail = ({ upload: { status, progress }, children }: { upload: NoteUpload; children: ReactNode }) => (
  <div className="relative size-12 shrink-0 overflow-hidden rounded-sm bg-strip">
    {children}
    <span
      className={`absolute inset-0 grid place-items-center text-xs font-medium ${children ? 'bg-backdrop text-white' : 'text-muted'}`}
    >
      {status === 'uploading' && `${progress}%`}
      {status !== 'uploading' &&
        (status === 'completed' && !children ? (
          <FileIcon size={18} aria-hidden />
        ) : (
          <LoaderCircle size={18} className="animate-spin" aria-hidden />
        ))}
    </span>
  </div>
);
