import type { ExecutionArgs, ExecutionResult } from 'graphql';
import type { Claims, Context } from './context.ts';
import { run } from './execute.ts';
import { offer } from './known-writes.ts';
import { limitsOf } from './limits.ts';
import type { Store } from './store.ts';

interface Answer {
  /** JSON, as it goes out. */
  text: Buffer;
  /** Without data nothing was read, since the variables don't fit. */
  hasData: boolean;
}

/** In bytes, questions included. A quiet server would else keep all that was ever asked. */
const MOST_KEPT = 50e6;

interface Kept {
  commits: number;
  size: number;
  answers: Map<string, Answer>;
}
const keptFor = new WeakMap<Store, Kept>();

/**
 * Thirty people look at the same run sheets: after each change all of them ask the same, or are sent the same. It is
 * worked out and made into text once, and kept until the next change. Those who are limited to the same events and cars
 * share it as well. What was read of somebody's claims on the way makes the answer theirs alone.
 */
export function sharedAnswer(args: ExecutionArgs): Answer | Promise<Answer> {
  const context = args.contextValue as Context;
  const { claims, address, isRemote } = context;
  const kept = keptOf(context.store);
  const limits = limitsOf(context);
  const question = [args.document, args.rootValue].map(numberOf);
  const forAll = JSON.stringify([
    ...question,
    args.operationName,
    args.variableValues,
    address,
    isRemote,
    !!claims,
    limits?.key,
  ]);
  const forOne = forAll + JSON.stringify(claims);
  const known = kept.answers.get(forAll) ?? kept.answers.get(forOne);
  if (known) return known;

  let isPersonal = false;
  const watched = claims && watch(claims, () => (isPersonal = true));
  const result = run({ ...args, contextValue: { ...context, claims: watched, limits } });
  if (result instanceof Promise) return result.then(toAnswer);
  const answer = toAnswer(result);
  const key = isPersonal ? forOne : forAll;
  kept.size += answer.text.length + key.length;
  if (kept.size < MOST_KEPT) kept.answers.set(key, answer);
  return answer;
}

export const toAnswer = (result: ExecutionResult): Answer => ({
  text: Buffer.from(JSON.stringify({ ...result, extensions: offer })),
  hasData: 'data' in result,
});

function keptOf(store: Store): Kept {
  const known = keptFor.get(store);
  if (known?.commits === store.commits) return known;
  const fresh = { commits: store.commits, size: 0, answers: new Map() };
  keptFor.set(store, fresh);
  return fresh;
}

/** Whether somebody is signed in can be seen without a call; who it is can't. */
function watch(claims: Claims, onRead: () => void): Claims {
  return new Proxy(claims, {
    get(target, name) {
      onRead();
      return Reflect.get(target, name);
    },
    has(target, name) {
      onRead();
      return Reflect.has(target, name);
    },
  });
}

let count = 0;
const numbers = new WeakMap<object, number>();
/** Documents and records are never changed in place, so a number stands for all that is in them. */
function numberOf(thing: unknown): number {
  if (!thing || typeof thing !== 'object') return 0;
  const number = numbers.get(thing) ?? ++count;
  numbers.set(thing, number);
  return number;
}
