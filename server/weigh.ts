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
  if (weight > 10_000) heavy.set(value, weight);
  return weight;
}
