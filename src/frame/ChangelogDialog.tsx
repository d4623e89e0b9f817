import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { MarkdownView } from '../ui/notes/MarkdownView.tsx';
import changelog from './changelog.md?raw';

/** What each release has brought, the newest first. */
export const ChangelogDialog = ({ close }: { close: () => void }) => (
  <ModalConfirm open setOpen={close} onConfirm={() => {}} modalClassName="w-192">
    <MarkdownView markdown={changelog} className="text-left" />
  </ModalConfirm>
);
