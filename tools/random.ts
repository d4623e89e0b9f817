/** Random numbers from 0 to 1 that come again with their seed. */
export function seeded(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

export type Chance = ReturnType<typeof chance>;

function chance(seed: number) {
  const random = seeded(seed);
  /** A whole number from 0 up to, but not including, a limit. */
  const below = (limit: number) => Math.floor(random() * limit);
  const pick = <Item>(items: readonly Item[]): Item => items[below(items.length)];
  const list = <Item>(most: number, make: () => Item) => Array.from({ length: below(most + 1) }, make);
  /** Pieces in any order, up to so many. */
  const text = (pieces: readonly string[], most: number) => list(most, () => pick(pieces)).join('');
  /** Anything that JSON can hold. */
  function json(depth = 3): unknown {
    const kind = below(depth ? 10 : 8);
    if (kind === 8) return list(4, () => json(depth - 1));
    if (kind === 9) return Object.fromEntries(list(4, () => [pick(hostile), json(depth - 1)]));
    return kind < 4 ? pick(hostile) : pick([null, true, false, 0, -1, 1.5, 1e308, 2 ** 53]);
  }
  return { random, below, pick, list, text, json };
}

/** Texts that programs have stumbled over. */
export const hostile = [
  ...[
    '',
    ' ',
    '0',
    '-',
    '1e999',
    'NaN',
    'null',
    'undefined',
    '[]',
    '{}',
    '{"',
    '"',
    "'",
    '`',
    '\\',
    '\0',
    '\n',
    '\u2028',
  ],
  ...['__proto__', 'constructor', 'toString', 'length', '_id', 'id', '$where', '../..', '%', '%00', '%2e%2e%2f', '<b>'],
  ...[
    '\ud800',
    '😀',
    'e\u0301',
    'İ',
    '\u202e',
    '(a+)+$',
    '((',
    '*'.repeat(50),
    'x'.repeat(5000),
    '2027-02-30',
    '24:61',
  ],
];

/** Seconds of computing that no case may take; waiting doesn't count, so that a busy machine is no fault. */
const LIMIT = 3;

/**
 * Runs many cases, the same ones each time, and names the seed of one that fails: "SEED=17 CASES=1" runs only that one.
 * "CASES=100000" looks further than "npm test" does.
 */
export async function tryCases(count: number, run: (chance: Chance) => unknown) {
  const first = Number(process.env.SEED ?? 1);
  const last = first + Number(process.env.CASES ?? count);
  for (let seed = first; seed < last; seed++) {
    const before = process.cpuUsage().user;
    try {
      await run(chance(seed));
    } catch (error) {
      throw new Error(`Case ${seed} failed`, { cause: error });
    }
    const seconds = (process.cpuUsage().user - before) / 1e6;
    if (seconds > LIMIT) throw new Error(`Case ${seed} took ${seconds.toFixed(1)} s`);
  }
}
