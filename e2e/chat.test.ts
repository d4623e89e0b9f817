/*
 * Drives the chat page in a browser and checks beside it what the server's store holds. Questions
 * typed through `ask` start threads, which `threadAsked` finds again by the text of their first
 * message, so a first question must not be used by two tests. One server serves all tests in turn.
 * The last test puts its thread into the store itself, because it needs an answer with links of
 * its own making.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * Gives undefined, whatever the cast says, while no thread begins with this question. `roles`
 * passes that on, so a poll may start before the server has stored anything.
 */
const threadAsked = (question: string) =>
  world.server.store.all('ChatThread').find(({ messages }) => messages[0]?.parts[0].text === question) as Stored;
const roles = (question: string) => threadAsked(question)?.messages.map(({ role }: Stored) => role);

async function ask(page: Page, text: string) {
  await page.getByLabel('Message').fill(text);
  await page.keyboard.press('Enter');
}

test('an answer goes on while one looks at something else, and is whole when one comes back', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/chat');
  const question = 'Which car was fastest in the second practice session of this event?';
  await ask(page, question);
  await page.getByText('This server has no').waitFor();
  // The next question can be typed at once.
  const focused = () => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
  await expect.poll(focused).toBe('Message');
  // Typed but not sent: the draft has to outlast the change of page, and is looked for again after
  // the return.
  await page.getByLabel('Message').fill('And who');
  await page.getByRole('link', { name: 'Issue Manager' }).click();
  await page.getByRole('heading', { name: 'Issue Manager' }).waitFor();
  // Read from the store while another page is on view, so the answer has to be completed without
  // anybody looking at it.
  await expect.poll(() => roles(question)).toEqual(['user', 'assistant']);
  await expect.poll(() => threadAsked(question).title).toMatch(/^Which car was fastest.*…$/);

  await page.getByRole('link', { name: 'AI Chat' }).click();
  await page.getByRole('link', { name: /^Which car was fastest/ }).click();
  await page.getByRole('cell', { name: '1:39.870' }).waitFor();
  await expect.poll(() => page.getByLabel('Message').inputValue()).toBe('And who');
  await ask(page, 'And in the race?');
  await expect.poll(() => roles(question)).toEqual(['user', 'assistant', 'user', 'assistant']);
  await page.reload();
  await page.getByText('And in the race?').first().waitFor();
  // One record with this title means that the follow-up question went into the same thread instead
  // of beginning a second one.
  expect(world.server.store.where('ChatThread', 'title', threadAsked(question).title)).toHaveLength(1);

  await page.getByRole('button', { name: /^Options for Which car/ }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete chat' }).click();
  await page.getByText('Ask about your events, sessions and laps.').waitFor();
  expect(threadAsked(question)).toBeUndefined();
  await page.close();
});

test('a question whose answer broke off is still there after a reload', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/chat');
  await ask(page, 'Break off after some words');
  await page.getByText('The reply did not finish.').waitFor();
  // An immediate count is enough here, as the notice above has already come: the words that
  // arrived before the break are gone, and the store keeps the question alone.
  expect(await page.getByText('This server has no').count()).toBe(0);
  await expect.poll(() => roles('Break off after some words')).toEqual(['user']);
  await page.reload();
  await page.getByRole('main').getByText('Break off after some words').last().waitFor();

  // This time it comes.
  await page.route('**/api/vlm/', (route) =>
    route.continue({ postData: route.request().postData()?.replace('Break off', 'Go on') }),
  );
  // The route swaps the words in the request only, so the server now answers in full, while the
  // stored question keeps its old text and `roles` still finds it by that.
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect.poll(() => page.locator(':focus').getAttribute('aria-label')).toBe('Message');
  await page.getByRole('cell', { name: '1:39.870' }).waitFor();
  await expect.poll(() => roles('Break off after some words')).toEqual(['user', 'assistant']);
  await page.close();
});

test('an answer neither loads pictures nor leads anywhere', async () => {
  const [{ _id: personID }] = world.server.store.where('Person', 'username', 'aiko');
  const text = '![x](http://elsewhere.invalid/?laps=1) [the session](http://elsewhere.invalid/session)';
  const messages = [{ id: 'a', role: 'assistant', parts: [{ type: 'text', text }] }];
  const _id = 'c'.repeat(24);
  world.server.store.transaction(() => world.server.store.put('ChatThread', { _id, personID, title: 'Odd', messages }));
  const page = await world.open();
  // Listening begins before the sign-in, so that a request made as the page first draws the answer
  // is counted, too.
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await world.signIn(page, 'aiko', `/chat/${_id}`);
  // Both addresses have to be readable as text. Waiting for them also proves that the answer is
  // drawn; before that, an empty list of requests would say nothing.
  await page.getByText('http://elsewhere.invalid/session').first().waitFor();
  await page.getByText('http://elsewhere.invalid/?laps=1').first().waitFor();
  expect(asked.filter((url) => url.includes('elsewhere'))).toEqual([]);
  expect(await page.locator('main a[href*="elsewhere"]').count()).toBe(0);

  // Another's thread is none.
  await world.signIn(page, 'tom', `/chat/${_id}`);
  await page.getByText('Chat not found.').waitFor();
  await page.close();
});
