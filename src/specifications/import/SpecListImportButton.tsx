/*
 * Offers one menu entry for each reader and opens the browser's file picker through a hidden
 * input. The chosen title is remembered in a ref until the file arrives, when it selects the
 * reader. The entries read go into state, and the dialog opens on them.
 */
import { useRef, useState } from 'react';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { Opening } from '../../ui/dialog/Opening.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { Menu } from '../../ui/Menu.tsx';
import { readText } from '../../ui/upload/readText.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { ImportSpecsModal } from './ImportSpecsModal.tsx';
import { type ListedSpec, readers } from './read-spec-list.ts';

type Format = keyof typeof readers;

/** Reads a list of elements that is kept elsewhere, and has the person choose among them. */
export function SpecListImportButton() {
  const { id } = useChassisSpecContext();
  const input = useRef<HTMLInputElement>(null);
  const format = useRef<Format>('Import .csv');
  const [specs, setSpecs] = useState<ListedSpec[]>([]);
  const { count, isOpen, open, setOpen } = useOpening();

  async function read(file: File) {
    try {
      // A reader that throws gets here neither to `setSpecs` nor to `open`, so the earlier list
      // stays and only the message appears.
      setSpecs(readers[format.current](await readText(file)));
      open();
    } catch {
      showErrorNotification(`"${file.name}" is no list of this kind`);
    }
  }
  const entries = (Object.keys(readers) as Format[]).map((title) => ({
    title,
    onClick() {
      // Set before the click, because `read` looks it up once a file is chosen.
      format.current = title;
      input.current?.click();
    },
  }));
  return (
    <>
      <Menu trigger={<Button disabled={id === 'create'}>Import Specs</Button>} entries={entries} />
      <input
        ref={input}
        type="file"
        aria-label="Import Specs"
        className="hidden"
        onChange={({ currentTarget }) => {
          // Taken before the input is emptied, which clears its `files` too. The `File` itself
          // stays readable.
          const [file] = currentTarget.files ?? [];
          // Emptied, so that choosing the same file again is a change again.
          currentTarget.value = '';
          if (file) void read(file);
        }}
      />
      {count > 0 && (
        <Opening count={count} isOpen={isOpen}>
          <ImportSpecsModal open={isOpen} setOpen={setOpen} row={specs} />
        </Opening>
      )}
    </>
  );
}
