/*
 * Checks that unread bytes are added up per person over all open connections. For ann, 150e6 pass,
 * but 90e6 more make 240e6, above the limit of 200e6, so even her empty connection is refused,
 * while ben may use it.
 */
import { EventEmitter } from 'node:events';
import type { Socket } from 'node:net';
import { expect, test } from 'vitest';
import type { Context } from './context.ts';
import { checkUnread } from './unread.ts';

test('whoever takes no answers gets no more, on whatever connection, until they are taken', () => {
  const open = (writableLength: number) => Object.assign(new EventEmitter(), { writableLength }) as unknown as Socket;
  const as = (sub: string) => ({ claims: { sub } }) as Context;
  const [idle, slow, next] = [open(150e6), open(90e6), open(0)];
  checkUnread(as('ann'), idle);
  expect(() => checkUnread(as('ann'), slow)).toThrow('still being answered');
  expect(() => checkUnread(as('ann'), next)).toThrow('still being answered');
  checkUnread(as('ben'), next);
  idle.emit('close');
  // It had read another question before.
  checkUnread(as('ann'), Object.assign(idle, { destroyed: true }));
  // Only the 90e6 of `slow` may count now; had the closed connection been added again, this would
  // throw.
  checkUnread(as('ann'), next);
});
