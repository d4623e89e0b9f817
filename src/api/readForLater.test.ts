/*
 * Checks that an answer is stored only while the person who asked for it is still signed in.
 */
import { expect, test, vi } from 'vitest';
import { config_default } from '../frame/base/settings.ts';
import { keepAnswers } from './answer-store.ts';
import { readForLater } from './readForLater.ts';

vi.mock('./answer-store.ts', () => ({ keepAnswers: vi.fn() }));

/**
 * An empty name sets an empty token instead of one with an empty sub.
 */
const signIn = (sub: string) => config_default.set('security.jwt', sub && `a.${btoa(JSON.stringify({ sub }))}.c`);

test.each(['', 'tom'])('an answer that comes after its person has left is not kept for "%s"', async (next) => {
  signIn('marta');
  const queryKey = ['GetJobs'];
  const queryFn = async () => {
    // The person changes while the request is under way, between the two looks at the owner.
    signIn(next);
    return 'jobs of marta';
  };
  await expect(readForLater({ queryKey, queryFn })).rejects.toThrow('Somebody else');
  expect(keepAnswers).not.toHaveBeenCalled();

  await readForLater({ queryKey, queryFn: async () => 'own jobs' });
  expect(keepAnswers).toHaveBeenCalledOnce();
  // Both rows share this mock, and the second begins by expecting no call.
  vi.mocked(keepAnswers).mockClear();
});
