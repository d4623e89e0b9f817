import { whenPersonChanges } from '../../api/cacheOwner.ts';
import { Conversation } from './Conversation.ts';
import type { ChatMessage } from './messages.ts';

const conversations = new Map<string, Conversation>();

// Whoever signs in next has others, and an answer to somebody who has left is nobody's.
whenPersonChanges(() => {
  for (const { chat } of conversations.values()) void chat.stop();
  conversations.clear();
});

/** The one that goes on in this window, if there is one. */
export const conversationGoingOn = (id: string) => conversations.get(id);

/** `saved` is what the server has answered, which another window may have added to. */
export function conversationOf(id: string, saved: readonly ChatMessage[]): Conversation {
  const known = conversations.get(id);
  if (known?.isAheadOf(saved)) return known;
  const conversation = new Conversation(id, saved);
  conversations.set(id, conversation);
  return conversation;
}

export function forgetConversation(id: string) {
  void conversations.get(id)?.chat.stop();
  conversations.delete(id);
}
