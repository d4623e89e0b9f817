/*
 * Draws the tiles of uploaded pictures and the area where more can be dropped. All state belongs
 * to the caller's `useFileDropUpload` and comes in as props. `UploadTile` chooses by status
 * between progress, a waiting text and a finished picture that can be opened or removed.
 */
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { X } from '../../ui/icons.ts';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import type { useFileDropUpload } from '../../ui/upload/useFileDropUpload.ts';
import type { UploadEntry } from '../../ui/upload/useUploadTracker.ts';

/**
 * Derived from the hook's return type, so the caller can spread its whole result, as
 * `TyreHandlingModal` does, and a change of the hook shows up here as a type error.
 */
type PictureDropZoneProps = Pick<
  ReturnType<typeof useFileDropUpload>,
  'dropzone' | 'files' | 'isUploading' | 'removeFile'
>;

/** Where pictures are dropped, and those that are on their way or wait to be saved. */
export function PictureDropZone({ dropzone, files, isUploading, removeFile }: PictureDropZoneProps) {
  // The outer element and the input get their handlers from these two functions. Further
  // attributes are passed into the calls rather than set beside them, so that the functions can
  // merge them with their own.
  const { getRootProps, getInputProps, isDragActive } = dropzone;
  return (
    <>
      {files.length > 0 && (
        <div className="grid grid-cols-3 gap-2">
          {files.map((file) => (
            <UploadTile key={file.id} file={file} remove={() => removeFile(file.id)} />
          ))}
        </div>
      )}
      <div
        {...getRootProps({
          // The button inside is what the keyboard reaches; its click is heard here.
          tabIndex: -1,
          className: cn(
            'cursor-pointer rounded-sm border border-dashed border-line text-center text-muted hover:border-accent hover:text-text',
            isDragActive && 'border-accent bg-accent-soft text-accent',
          ),
        })}
      >
        <input {...getInputProps({ 'aria-label': 'Tyre Pictures' })} />
        <button type="button" className="w-full p-4">
          {isDragActive ? 'Drop now' : 'Drop pictures here or click to open select dialog'}
        </button>
      </div>
      {isUploading && <LoadingIndicator inline text="Uploading" />}
    </>
  );
}

/**
 * Three cases are told apart: a completed file has a link and the remove button, one in processing
 * a text, and any other status a progress bar. A file can therefore be removed here only once it
 * is completed.
 */
function UploadTile({ file, remove }: { file: UploadEntry; remove: () => void }) {
  const { status, progress, previewUrl, thumbnailUrl, serverImageLoaded, fileName } = file;
  // Made once for both branches below. The thumbnail is used only when it has an address and
  // `serverImageLoaded` is set; until then the preview stays, so the tile doesn't go blank in
  // between. The picture is faded until the status is completed.
  const picture = (
    <img
      src={(serverImageLoaded && thumbnailUrl) || previewUrl}
      alt={fileName}
      className={cn('size-full object-cover', status !== 'completed' && 'opacity-40')}
    />
  );
  // The link takes the thumbnail as soon as it has an address, even while the image still shows
  // the preview. The remove button appears on hover or keyboard focus, and stays visible on touch
  // screens, which have no hover. `progress` runs up to 100, so 40 fills two fifths of the bar and
  // reads 40%.
  return (
    <div className="group relative h-32 overflow-hidden rounded-sm border border-line">
      {status === 'completed' ? (
        <>
          <a href={thumbnailUrl ?? previewUrl} target="_blank" rel="noreferrer">
            {picture}
          </a>
          <IconButton
            icon={X}
            label="Remove file"
            className="absolute top-1 right-1 bg-raised opacity-0 group-hover:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
            onClick={remove}
          />
        </>
      ) : (
        <>
          {picture}
          <div className="absolute inset-x-2 bottom-2">
            {status === 'processing' ? (
              <LoadingIndicator inline text="Processing..." />
            ) : (
              <>
                <progress max={100} value={progress} aria-label={fileName} className="w-full accent-accent-fill" />
                <span className="block text-center text-xs">{progress}%</span>
              </>
            )}
          </div>
        </>
      )}
    </div>
  );
}
