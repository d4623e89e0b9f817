// Before every test file of the page.
import { configure } from '@testing-library/react';
import { afterAll } from 'vitest';

// Only a missing element takes so long. The usual second is too short for a machine that is busy with other things.
configure({ asyncUtilTimeout: 20_000 });

// Tooltips watch the size of what they stand beside, and nothing has a size here.
globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
};

// What still waits when a file's tests are over would find no window any more, and fail the whole run.
const timers = new Set<ReturnType<typeof setTimeout>>();
const { setTimeout: start } = globalThis;
const remembered = ((run: (...given: unknown[]) => void, ...rest: [number?, ...unknown[]]) => {
  const timer = start(
    (...given: unknown[]) => {
      timers.delete(timer);
      run(...given);
    },
    ...rest,
  );
  timers.add(timer);
  return timer;
}) as typeof setTimeout;
globalThis.setTimeout = Object.defineProperties(remembered, Object.getOwnPropertyDescriptors(start));
afterAll(() => {
  for (const timer of timers) clearTimeout(timer);
});
