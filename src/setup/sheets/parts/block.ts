import type { Block, Row } from '../car.ts';

/** A part of the car whose rows belong together. */
export const block = (title: string, ...rows: readonly Row[]): Block => ({ title, groups: [{ rows }] });
