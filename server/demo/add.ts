import type { Context } from '../context.ts';
import type { Fields } from '../store.ts';
import { create, update } from '../write.ts';

/** Where this server answers. It also stands in for the team's own simulation program. */
export const ownPort = Number(process.env.PORT) || 8347;

/** Stores a record and answers its id. `type` is the name that queries answer. */
export type Add = (type: string, record: Fields) => string;

export interface Demo {
  context: Context;
  add: Add;
  /** The running event lies around it. */
  now: Date;
}

export function startDemo(context: Context, now: Date): Demo {
  let count = 0;
  const add: Add = (type, record) => {
    count++;
    // Ids count up, so that bookmarks and stored selections still fit after a reset.
    return create(context, type, { _id: count.toString(16).padStart(24, '0'), ...record })._id;
  };
  return { context, add, now };
}

/** Makes each of these records the neighbour of the next, by `prev<type>ID` and `next<type>ID`. */
export function chain({ context }: Demo, type: string, ids: string[]) {
  ids.forEach((id, index) => {
    update(context, type, id, { [`prev${type}ID`]: ids[index - 1], [`next${type}ID`]: ids[index + 1] });
  });
}

/** Looks random and is the same at every start: from -1 to 1. */
export function noise(seed: number): number {
  const value = Math.sin(seed * 12.9898 + 4.1414) * 43_758.5453;
  return 2 * (value - Math.floor(value)) - 1;
}

export const round = (value: number, decimals: number) => Number(value.toFixed(decimals));

// Records hold SI units.
export const celsius = (degrees: number) => round(degrees + 273.15, 2);
export const bar = (value: number) => Math.round(value * 100_000);
export const mm = (value: number) => round(value / 1000, 6);
export const degrees = (value: number) => round((value * Math.PI) / 180, 9);

const FIVE_MINUTES = 5 * 60_000;

/** The instant some hours from `now`, on whole five minutes. */
export const hoursFrom = (now: Date, hours: number) =>
  new Date(Math.round((now.getTime() + hours * 3_600_000) / FIVE_MINUTES) * FIVE_MINUTES);
