/*
 * Answers a chat client under one route, where the first path segment picks a health check, a
 * title for a new chat, or, when it is absent, the reply itself. The reply is a fixed Markdown
 * text around the quoted question, sent word by word as server-sent events. Requests are refused
 * before the stream's headers go out, since the status can't change afterwards.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import { Refusal, type Route, readJson, sendJson } from '../exchange.ts';

interface Message {
  role: string;
  parts?: { type: string; text?: string }[];
}

const replyTo = (question: string) => `This server has no assistant. You wrote:

> ${question.replaceAll('\n', '\n> ')}

A real one may answer with **words**, a list:

- sessions of the event
- runs of each car

a table:

| Session | Laps | Best lap |
| --- | ---: | ---: |
| FP1 | 31 | 1:41.203 |
| Q | 12 | 1:39.870 |

or code:

\`\`\`
best = min(lap.time for lap in session.laps)
\`\`\`
`;

/** The answer to a question that begins so ends in the middle, as when the connection is lost. */
const BROKEN = 'Break off';

/** No assistant runs here. What stands in for it repeats the question, in the way a real one streams its reply. */
export const answerAssistant: Route = async ([command], request, response, context) => {
  if (command === 'health') return sendJson(response, { status: 'ok' });
  if (command === 'title') {
    const { text } = await readJson<{ text?: string }>(request, context);
    const title = String(text ?? '').trim();
    // A title has at most 40 characters: one of 41 keeps its first 39 and gains the ellipsis.
    return sendJson(response, { title: title.length > 40 ? `${title.slice(0, 39)}…` : title || 'New chat' });
  }
  if (command) throw new Refusal(404, 'There is nothing at this address.');

  const { messages } = await readJson<{ messages?: Message[] }>(request, context);
  // Parts without text drop out here. A last user message without parts gives undefined, and so a
  // 400.
  const question = messages?.findLast(({ role }) => role === 'user')?.parts?.flatMap(({ text }) => text ?? []);
  if (!question) throw new Refusal(400, 'There is no question in this request.');
  // Each piece keeps the whitespace after it, so the deltas joined together give back the Markdown
  // with its line breaks.
  const words = replyTo(question.join('')).match(/\S+\s*/g) ?? [];
  const isBroken = question.join('').startsWith(BROKEN);
  const id = randomUUID();
  response.writeHead(200, { 'content-type': 'text/event-stream', 'x-vercel-ai-ui-message-stream': 'v1' });
  const send = (part: object) => response.write(`data: ${JSON.stringify(part)}\n\n`);
  send({ type: 'start', messageId: id });
  send({ type: 'text-start', id });
  for (const [index, delta] of words.entries()) {
    if (response.destroyed) return;
    // Five deltas, "This server has no assistant.", have gone out by now, and neither text-end nor
    // [DONE] follows.
    if (isBroken && index === 5) return void response.destroy();
    send({ type: 'text-delta', id, delta });
    await setTimeout(20);
  }
  send({ type: 'text-end', id });
  send({ type: 'finish' });
  response.end('data: [DONE]\n\n');
};
