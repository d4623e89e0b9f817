/*
 * Keeps conversations as records with a title and a list of messages; whatever reads or changes a
 * thread by its ID looks it up through own first, and new messages go after the old ones.
 */
import type { Context, Operations } from '../context.ts';
import { inOrder } from '../list.ts';
import type { Stored } from '../store.ts';
import { create, remove, update } from '../write.ts';

/** Conversations with the assistant. Each is its author's alone. */
export const operations: Operations = {
  chatThread: ({ id }, context) => own(context, id),
  myChatThreads: (_, { store, claims }) =>
    inOrder(store.where('ChatThread', 'personID', claims?.sub), 'updatedAt').reverse(),

  createChatThread({ text }, context) {
    // A text of 41 characters becomes 39 and the ellipsis, so no title is longer than 40.
    const title = text.length > 40 ? `${text.slice(0, 39)}…` : text;
    return create(context, 'ChatThread', { title, messages: [], personID: context.claims?.sub });
  },

  appendChatThreadMessages({ id, messages }, context) {
    return update(context, 'ChatThread', id, { messages: [...own(context, id).messages, ...messages] });
  },

  setChatThreadTitle({ id, title }, context) {
    return update(context, 'ChatThread', own(context, id)._id, { title });
  },

  deleteChatThread: ({ id }, context) => remove(context, 'ChatThread', own(context, id)._id),
};

function own({ store, claims }: Context, id: string): Stored {
  const thread = store.get('ChatThread', id);
  // Without claims, a missing thread has undefined on both sides of the comparison, so it needs
  // the second check. Somebody else's thread gives the same message as one that doesn't exist.
  if (thread?.personID !== claims?.sub || !thread) throw new Error('Thread not found');
  return thread;
}
