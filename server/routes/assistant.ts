import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import { Refusal, type Route, readJson, sendJson } from '../exchange.ts';

interface Message {
  role: string;
  parts?: { type: string; text?: string }[];
}

/** No assistant runs here. What stands in for it repeats the question, in the way a real one streams its reply. */
export const answerAssistant: Route = async ([command], request, response) => {
  if (command === 'health') return sendJson(response, { status: 'ok' });
  if (command === 'title') {
    const { text } = await readJson<{ text?: string }>(request);
    const title = String(text ?? '').trim();
    return sendJson(response, { title: title.length > 40 ? `${title.slice(0, 39)}…` : title || 'New chat' });
  }
  if (command) throw new Refusal(404, 'There is nothing at this address.');

  const { messages } = await readJson<{ messages?: Message[] }>(request);
  const question = messages?.findLast(({ role }) => role === 'user')?.parts?.flatMap(({ text }) => text ?? []);
  if (!question) throw new Refusal(400, 'There is no question in this request.');
  const reply = `This server has no assistant. You wrote: ${question.join('')}`;
  const id = randomUUID();
  response.writeHead(200, { 'content-type': 'text/event-stream', 'x-vercel-ai-ui-message-stream': 'v1' });
  const send = (part: object) => response.write(`data: ${JSON.stringify(part)}\n\n`);
  send({ type: 'start', messageId: id });
  send({ type: 'text-start', id });
  for (const delta of reply.match(/\S+\s*/g) ?? []) {
    if (response.destroyed) return;
    send({ type: 'text-delta', id, delta });
    await setTimeout(20);
  }
  send({ type: 'text-end', id });
  send({ type: 'finish' });
  response.end('data: [DONE]\n\n');
};
