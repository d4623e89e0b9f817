/*
 * Checks that a change resets what lies beneath it, while a choice made in the same change keeps
 * its new value.
 */
import { expect, test } from 'vitest';
import { type ChoiceChain, withCleared } from './choice-chain.ts';

/**
 * Event and car hang below season only, so a new series must clear them through season.
 */
const chain: ChoiceChain<{ series: string; season: string; event: string; car: string }> = {
  nothing: { series: '', season: '', event: '', car: '' },
  below: { series: ['season'], season: ['event', 'car'] },
};

test.each([
  [{ series: 'b' }, { series: 'b', season: '', event: '', car: '' }],
  [{ event: 'b' }, { event: 'b' }],
  [
    { season: 'b', event: 'c' },
    { season: 'b', event: 'c', car: '' },
  ],
])('%o clears what lies below and is not chosen with it', (change, expected) =>
  expect(withCleared(chain, change)).toEqual(expected),
);
