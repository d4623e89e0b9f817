/*
 * Plays out two people editing one text through fields that save to a pretend server, in random
 * steps that each seed repeats exactly. A save waits in its writer's requests until it replaces
 * the shared stored text; the news of it then waits in both writers' pushes. After the random
 * steps both fields are left and the queues drained, and only then are the texts compared.
 */
import { act, fireEvent, render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { RawBaseField } from './live-field/RawBaseField.tsx';
import type { SaveCallbacks } from './live-field/useFieldEdit.ts';

/** Numbers from 0 to 1 that are the same in every run. */
function randomFrom(seed: number) {
  let state = seed;
  return () => {
    // Seed 1 gives 1,015,568,748 here and returns about 0.236. The product stays below 2 ** 53, so
    // the arithmetic is exact.
    state = (state * 1_664_525 + 1_013_904_223) % 2 ** 32;
    return state / 2 ** 32;
  };
}

/** Two people write into the same text; their saves and what the server tells them travel with delays. */
function play(seed: number) {
  const random = randomFrom(seed);
  const changesCacheAtOnce = random() < 0.5;
  let stored = 'start';
  const words: string[] = [];

  const writers = ['a', 'b'].map((name) => {
    const requests: { text: string; callbacks: SaveCallbacks }[] = [];
    const pushes: (() => void)[] = [];
    const draw = (value: string) => (
      <RawBaseField
        aria-label={name}
        type="textarea"
        allowMultiUserEdit
        valueSourceId="sheet"
        currentServerValue={value}
        updateValueOnServer={(text, callbacks) => {
          requests.push({ text: String(text), callbacks });
          // Put off to a microtask, so that the field isn't drawn anew while it is still inside
          // its own save call.
          if (changesCacheAtOnce) queueMicrotask(() => act(() => view.rerender(draw(String(text)))));
        }}
      />
    );
    const view = render(draw(stored));
    const area = view.container.querySelector('textarea') as HTMLTextAreaElement;
    return { name, requests, pushes, view, draw, area };
  });

  const steps = {
    write({ name, area }: (typeof writers)[0]) {
      // The running number makes each word unique, and the dot keeps "a1." from being found within
      // "a12.".
      const word = `${name}${words.length}.`;
      words.push(word);
      fireEvent.focus(area);
      fireEvent.change(area, { target: { value: `${area.value} ${word}` } });
    },
    leave: ({ area }: (typeof writers)[0]) => fireEvent.blur(area),
    reachServer({ requests }: (typeof writers)[0]) {
      const request = requests.shift();
      if (!request) return;
      const { text, callbacks } = request;
      // Nothing is merged here: the request replaces the whole text, so the other writer's word
      // survives only if the sending field had taken it in.
      stored = text;
      for (const { pushes, view, draw } of writers) pushes.push(() => view.rerender(draw(text)));
      // The sender is known by its queue. Its success is queued behind the text itself, so it
      // hears of the text first.
      const sender = writers.find((writer) => writer.requests === requests);
      sender?.pushes.push(() => callbacks.onSuccess());
    },
    hearServer: ({ pushes }: (typeof writers)[0]) => pushes.shift()?.(),
  };
  const run = async (step: keyof typeof steps, writer: (typeof writers)[0]) => act(async () => steps[step](writer));
  return {
    writers,
    words,
    stored: () => stored,
    async go() {
      const names = Object.keys(steps) as (keyof typeof steps)[];
      for (let i = 0; i < 30; i++) {
        await run(names[Math.floor(random() * names.length)], writers[Math.floor(random() * 2)]);
      }
      // Leaving comes before the draining, so that a save it sets off is still delivered.
      for (const writer of writers) await run('leave', writer);
      // A delivery may cause another save, hence the loop; the limit ends it even if the fields
      // keep answering each other.
      for (let i = 0; i < 100 && writers.some((w) => w.requests.length || w.pushes.length); i++) {
        for (const writer of writers) {
          await run('reachServer', writer);
          await run('hearServer', writer);
        }
      }
    },
  };
}

test('what two people write into one text at the same time is all kept, and both see the same in the end', async () => {
  for (let seed = 1; seed <= 20; seed++) {
    const { writers, words, stored, go } = play(seed);
    await go();
    for (const word of words) expect(stored(), `seed ${seed}`).toContain(word);
    for (const { area, view } of writers) {
      expect(area.value, `seed ${seed}`).toBe(stored());
      view.unmount();
    }
  }
}, 30_000);
