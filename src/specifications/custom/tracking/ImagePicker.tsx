/*
 * Shows a button that opens the browser's file chooser, and a second one that clears the picture
 * if the caller passes `onClear`. The file input itself is hidden: the visible button clicks it
 * through a ref, and its change event hands the chosen file to `onChoose`. Nothing is checked or
 * stored here; that is up to the caller.
 */
import { useRef } from 'react';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { ImageIcon, Trash2 } from '../../../ui/icons.ts';

/**
 * Only narrows what the file chooser offers; one can still pick other files there, so the caller
 * has to check the type.
 */
const imageTypes = 'image/jpg,image/jpeg,image/png,image/webp,image/svg+xml,image/x-icon';

interface ImagePickerProps {
  label: string;
  /**
   * Blocks both buttons, so that no second change starts during the first.
   */
  isBusy: boolean;
  onChoose: (file: File) => void;
  /** Missing while there is no picture. */
  onClear?: () => void;
}

export function ImagePicker({ label, isBusy, onChoose, onClear }: ImagePickerProps) {
  const input = useRef<HTMLInputElement>(null);
  return (
    <>
      {onClear && (
        <IconButton
          icon={Trash2}
          label="Clear image"
          disabled={isBusy}
          className="enabled:hover:text-error"
          onClick={onClear}
        />
      )}
      <Button
        icon={ImageIcon}
        toolTip="Select an image"
        isLoading={isBusy}
        disabled={isBusy}
        onClick={() => input.current?.click()}
      >
        {label}
      </Button>
      <input
        ref={input}
        type="file"
        accept={imageTypes}
        aria-label={label}
        className="hidden"
        onChange={({ currentTarget }) => {
          // The file has to be taken out before the value is emptied, as that empties the list of
          // files too.
          const [file] = currentTarget.files ?? [];
          // Emptied, so that choosing the same file again is a change again.
          currentTarget.value = '';
          // Without a chosen file the list is empty and `file` is undefined.
          if (file) onChoose(file);
        }}
      />
    </>
  );
}
