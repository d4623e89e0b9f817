import type { Value } from './store.ts';

/** What is read again and again, such as the channels of a simulation, is weighed once: stored values never change. */
const heavy = new WeakMap<object, number>();

/** How long a value is about as JSON. */
export function weigh(value: Value): number {
  // A line break takes two characters there, what can't be printed six, and a number up to 24.
  if (typeof value === 'string' || typeof value === 'number') return JSON.stringify(value).length + 1;
  if (!value || typeof value !== 'object') return 6;
  const known = heavy.get(value);
  if (known) return known;
  let weight = 2;
  if (Array.isArray(value)) for (const one of value) weight += weigh(one);
  else for (const name in value) weight += name.length + 4 + weigh(value[name]);
  if (weight > 1000) heavy.set(value, weight);
  return weight;
}

/** Names of fields: the records share them, so they take memory once. */
const names = new Set<string>();
const MOST_NAMES = 10_000;

/** About how many bytes a value takes in memory. An empty list takes twenty times as many as it has characters. */
export function bytesOf(value: Value): number {
  if (typeof value === 'string') return 24 + value.length * (/[^\0-\xff]/.test(value) ? 2 : 1);
  if (typeof value === 'number') return Number.isInteger(value) ? 8 : 16;
  if (!value || typeof value !== 'object') return 8;
  let bytes = 64;
  if (Array.isArray(value)) for (const one of value) bytes += bytesOf(one);
  else
    for (const name in value) {
      if (!names.has(name)) bytes += 100 + name.length;
      if (names.size < MOST_NAMES) names.add(name);
      bytes += bytesOf(value[name]);
    }
  return bytes;
}
