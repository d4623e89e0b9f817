import type { UIMessage } from 'ai';
import { pick, uniqBy } from 'es-toolkit';

/** As the server keeps it. Parts that no screen shows stay in it. */
export type ChatMessage = Pick<UIMessage, 'id' | 'role' | 'parts'>;

export const toStored = (message: UIMessage): ChatMessage => pick(message, ['id', 'role', 'parts']);

/** A message that was sent twice, since the first answer was lost, is one. */
export const fromStored = (messages: readonly unknown[] | null | undefined): ChatMessage[] =>
  uniqBy(
    (messages ?? []).filter((one): one is ChatMessage => Array.isArray((one as Partial<ChatMessage> | null)?.parts)),
    ({ id }) => id,
  );

export const textOf = ({ parts }: Pick<ChatMessage, 'parts'>): string =>
  parts.map((part) => (part.type === 'text' ? part.text : '')).join('');

/** So many messages travel with each question. */
const WINDOW = 20;

/** What the assistant gets to read. It begins with what the person has said. */
export function replyWindow<Message extends Pick<ChatMessage, 'role'>>(messages: readonly Message[]): Message[] {
  const last = messages.slice(-WINDOW);
  return last.slice(
    Math.max(
      0,
      last.findIndex(({ role }) => role === 'user'),
    ),
  );
}
