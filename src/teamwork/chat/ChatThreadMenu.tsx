/*
 * Renders the options menu of one chat, whose single entry opens a question before anything is
 * deleted. Confirming closes the question and sends the deletion. Once that has succeeded, the
 * conversation held in this window is dropped, and the page is left if it still shows this chat.
 */
import { useNavigate } from 'react-router';
import { useDeleteChatThreadMutation } from '../../api/generated/operations/DeleteChatThread.ts';
import { useWrite } from '../../api/useWrite.ts';
import { chatPaths } from '../../frame/base/paths.ts';
import { IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { EllipsisVertical, Trash2 } from '../../ui/icons.ts';
import { Menu } from '../../ui/Menu.tsx';
import { forgetConversation } from './conversations.ts';
import type { ChatThread } from './useThreads.ts';

export function ChatThreadMenu({ chatThread: { _id: id, title } }: { chatThread: ChatThread }) {
  const navigate = useNavigate();
  const remove = useWrite({
    useMutation: useDeleteChatThreadMutation,
    failed: 'Unable to delete the chat',
    refresh: ['MyChatThreads'],
  });
  async function deleteThread() {
    // If this rejects, the steps below are skipped: the conversation and the page stay as they
    // are.
    await remove({ id });
    // Also stops an answer that is still coming in, which would otherwise go on for a deleted
    // thread.
    forgetConversation(id);
    // The person may have gone on to another page meanwhile.
    if (window.location.hash === `#${chatPaths.getThreadIdPath({ threadId: id })}`)
      void navigate(chatPaths.getIndexPath());
  }
  const question = useDialog((dialog) => (
    <ModalConfirm
      {...dialog}
      title="Delete chat"
      confirmButtonLabel="Delete chat"
      onConfirm={() => {
        dialog.setOpen(false);
        // Nothing awaits this promise, so without the empty catch a failed deletion would surface
        // as an unhandled rejection.
        void deleteThread().catch(() => {});
      }}
    >
      Delete '{title}'? This action is irreversible.
    </ModalConfirm>
  ));
  return (
    <>
      <Menu
        trigger={
          <IconButton
            icon={EllipsisVertical}
            label={`Options for ${title}`}
            toolTip=""
            className="opacity-0 group-hover:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100 data-popup-open:opacity-100"
          />
        }
        entries={[{ title: 'Delete', icon: Trash2, onClick: question.open }]}
      />
      {question.dialog}
    </>
  );
}
