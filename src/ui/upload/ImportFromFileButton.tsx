import { type ReactNode, useRef } from 'react';
import { Button } from '../Button.tsx';
import { cn } from '../cn.ts';

type ImportFromFileButtonProps = {
  /** `event.target.result` is the text of the chosen file. */
  onReaderLoad: (event: ProgressEvent<FileReader>) => void;
  /** file types; all when unset */
  accepts?: string;
  disabled?: boolean;
  toolTip?: string;
  children?: ReactNode;
  /** as wide as its content */
  autoWidth?: boolean;
};

export function ImportFromFileButton({
  onReaderLoad,
  accepts,
  disabled = false,
  toolTip,
  children = 'Upload from File',
  autoWidth = false,
}: ImportFromFileButtonProps) {
  const input = useRef<HTMLInputElement>(null);
  return (
    <>
      <Button
        disabled={disabled}
        toolTip={toolTip}
        width={cn('max-w-44', autoWidth ? 'w-auto' : 'w-full')}
        onClick={() => input.current?.click()}
      >
        {children}
      </Button>
      <input
        ref={input}
        type="file"
        accept={accepts}
        aria-label={typeof children === 'string' ? children : 'Upload from File'}
        className="hidden"
        onChange={({ currentTarget }) => {
          const file = currentTarget.files?.[0];
          // Emptied, so that choosing the same file again is a change again.
          currentTarget.value = '';
          if (!file) return;
          const reader = new FileReader();
          reader.onload = onReaderLoad;
          reader.readAsText(file);
        }}
      />
    </>
  );
}
