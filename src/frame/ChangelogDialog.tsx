import { useRef } from 'react';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { MarkdownView } from '../ui/notes/MarkdownView.tsx';
import changelog from './changelog.md?raw';

/** What each release has brought, the newest first. */
export function ChangelogDialog({ close }: { close: () => void }) {
  // The buttons stand at its end.
  const beginning = useRef<HTMLDivElement>(null);
  return (
    <ModalConfirm open setOpen={close} onConfirm={() => {}} initialFocus={beginning} modalClassName="w-192">
      <div ref={beginning} tabIndex={-1} className="scroll-mt-6 outline-none">
        <MarkdownView markdown={changelog} className="text-left" />
      </div>
    </ModalConfirm>
  );
}
