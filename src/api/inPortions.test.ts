/*
 * Checks that long lists in the variables go out in portions and come back as one answer, from a
 * stubbed server that echoes the ids it gets.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { inPortions } from './inPortions.ts';
import type { Operation } from './operation.ts';

type List = { items: string[]; count?: number };
const document = 'query Lists { a b }' as Operation<
  { a: List; b: List | null },
  { a: string[]; b: string[]; c: number }
>;

afterEach(() => vi.unstubAllGlobals());

test('lists that are longer than an answer come whole, and in their order', async () => {
  const asked: unknown[] = [];
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { variables } = JSON.parse(body);
    asked.push(variables);
    return Response.json({ data: { a: { items: variables.a, count: 1 }, b: { items: variables.b } } });
  });
  const a = ['1', '2', '3', '4', '5'];
  expect(await inPortions(document, { a, b: ['x', 'y', 'z'], c: 7 }, 2)()).toEqual({
    a: { items: a, count: 1 },
    b: { items: ['x', 'y', 'z'] },
  });
  // Five ids in portions of 2 make three requests. The shorter list has run out by the third and
  // is sent empty, while the number goes along unchanged.
  expect(asked).toEqual([
    { a: ['1', '2'], b: ['x', 'y'], c: 7 },
    { a: ['3', '4'], b: ['z'], c: 7 },
    { a: ['5'], b: [], c: 7 },
  ]);
  // Without ids one request is still sent, so the answer keeps its shape.
  expect(await inPortions(document, { a: [], b: [], c: 7 }, 2)()).toMatchObject({ a: { items: [] } });
});
