import { type ReactNode, useRef } from 'react';
import { Button, IconButton } from '../Button.tsx';
import type { LucideIcon } from '../icons.ts';
import { encodingOf } from './readText.ts';

type ImportFromFileButtonProps = {
  /** `event.target.result` is the text of the chosen file. */
  onReaderLoad: (event: ProgressEvent<FileReader>, file: File) => void;
  /** file types; all when unset */
  accepts?: string;
  disabled?: boolean;
  toolTip?: string;
  /** The button is this alone, with the tooltip as its name. */
  icon?: LucideIcon;
  children?: ReactNode;
  /** as wide as its content */
  autoWidth?: boolean;
  condensed?: boolean;
};

export function ImportFromFileButton({
  onReaderLoad,
  accepts,
  disabled = false,
  toolTip,
  icon,
  children = 'Upload from File',
  autoWidth = false,
  condensed,
}: ImportFromFileButtonProps) {
  const input = useRef<HTMLInputElement>(null);
  const choose = () => input.current?.click();
  return (
    <>
      {icon ? (
        <IconButton icon={icon} label={toolTip ?? ''} disabled={disabled} onClick={choose} />
      ) : (
        <Button
          condensed={condensed}
          disabled={disabled}
          toolTip={toolTip}
          width={autoWidth ? 'w-auto' : 'w-full max-w-44'}
          onClick={choose}
        >
          {children}
        </Button>
      )}
      <input
        ref={input}
        type="file"
        accept={accepts}
        aria-label={icon && toolTip ? toolTip : typeof children === 'string' ? children : 'Upload from File'}
        className="hidden"
        onChange={({ currentTarget }) => {
          const file = currentTarget.files?.[0];
          // Emptied, so that choosing the same file again is a change again.
          currentTarget.value = '';
          if (!file) return;
          const reader = new FileReader();
          reader.onload = (event) => onReaderLoad(event, file);
          void encodingOf(file).then((encoding) => reader.readAsText(file, encoding));
        }}
      />
    </>
  );
}
