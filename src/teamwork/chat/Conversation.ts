import { Chat } from '@ai-sdk/react';
import { DefaultChatTransport, type UIMessage } from 'ai';
import { getAccess } from '../../api/endpoints.ts';
import { fetcher } from '../../api/fetcher.ts';
import { AppendChatThreadMessagesDocument } from '../../api/generated/operations/AppendChatThreadMessages.ts';
import { SetChatThreadTitleDocument } from '../../api/generated/operations/SetChatThreadTitle.ts';
import { queryClient } from '../../api/queryClient.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { randomId } from '../../domain/randomId.ts';
import { logger } from '../../frame/base/log.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import { type ChatMessage, replyWindow, textOf, toStored } from './messages.ts';

const transport = new DefaultChatTransport<UIMessage>({
  prepareSendMessagesRequest({ id: threadId, messages }) {
    const { server, token } = getAccess();
    return {
      api: `${server.ai}/`,
      headers: { authorization: `Bearer ${token}` },
      body: { threadId, messages: replyWindow(messages) },
    };
  },
});

const showThreads = () => queryClient.invalidateQueries({ queryKey: ['MyChatThreads'] });

/** One thread with the assistant. It stands outside the screen, so that an answer goes on while one looks elsewhere. */
export class Conversation {
  readonly chat: Chat<UIMessage>;
  /** So many messages from the first on are on the server. */
  #saved: number;
  #saving: Promise<void> = Promise.resolve();

  constructor(id: string, saved: readonly ChatMessage[]) {
    this.#saved = saved.length;
    this.chat = new Chat({
      id,
      messages: [...saved],
      transport,
      generateId: randomId,
      onFinish: ({ isAbort, isDisconnect, isError }) => this.#end(isAbort || isDisconnect || isError),
    });
  }

  get isBusy() {
    return this.chat.status === 'submitted' || this.chat.status === 'streaming';
  }

  /** Does it hold more than a state that the server has answered? */
  isAheadOf(saved: readonly ChatMessage[]) {
    return this.isBusy || this.chat.messages.length >= saved.length;
  }

  ask(text: string) {
    void this.chat.sendMessage({ role: 'user', parts: [{ type: 'text', text }] });
    // At once: the answer may never come.
    void this.#save();
  }

  /** Asks for another answer to the last question. */
  retry() {
    void this.chat.regenerate();
    void this.#save();
  }

  #end(hasFailed: boolean) {
    const { messages } = this.chat;
    // A part of an answer is none.
    if (hasFailed && messages.at(-1)?.role === 'assistant') this.chat.messages = messages.slice(0, -1);
    if (hasFailed) return;
    const isFirst = messages.filter(({ role }) => role === 'assistant').length === 1;
    void this.#save().then(() => (isFirst ? this.#findTitle() : undefined));
  }

  /** Brings the messages to the server that it doesn't have yet, one request after another. */
  #save() {
    this.#saving = this.#saving.then(async () => {
      const { messages } = this.chat;
      const isGrowing = this.isBusy && messages.at(-1)?.role === 'assistant';
      const missing = messages.slice(this.#saved, isGrowing ? -1 : undefined);
      if (!missing.length) return;
      try {
        await fetcher(AppendChatThreadMessagesDocument, { id: this.chat.id, messages: missing.map(toStored) })();
        this.#saved += missing.length;
        void showThreads();
      } catch (error) {
        logger.error('The messages of a chat were not saved', error);
        // They go with the next ones. A thread that was deleted meanwhile needs none.
        const reason = reasonOf(error);
        if (reason !== 'Thread not found') showFailure('Unable to save the chat', reason);
      }
    });
    return this.#saving;
  }

  /** The thread keeps the title that it has when this fails. */
  async #findTitle() {
    try {
      const { server, token } = getAccess();
      const response = await fetch(`${server.ai}/title`, {
        method: 'POST',
        headers: { authorization: `Bearer ${token}`, 'content-type': 'application/json' },
        body: JSON.stringify({ text: textOf(this.chat.messages[0]) }),
      });
      const { title } = response.ok ? await response.json() : {};
      if (!title) return;
      await fetcher(SetChatThreadTitleDocument, { id: this.chat.id, title })();
      void showThreads();
    } catch (error) {
      logger.log('The chat has got no title', error);
    }
  }
}
