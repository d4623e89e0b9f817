// "npm run bench" measures what every file of this folder exports as `figures`, and shows all of them in one table:
//
//   export const figures: Figure[] = [
//     {
//       name: 'A run sheet of 30 laps drawn',
//       unit: 'ms',
//       limit: 50,
//       measure: time(() => draw(laps)),
//       bare: time(() => library.draw(rows)),   // the same by the library alone: the table shows the ratio
//     },
//   ];
//   export const end = () => server.close();    // when all of the file's figures are measured
//
// Each file runs in a process of its own, with nothing else on. What it needs it prepares at its top, with `await`.
// For figures of a page, `openWorld` of e2e/world.ts gives a browser, the built page and a server with demo data.

export interface Figure {
  name: string;
  unit: 'ms' | 's' | 'MB' | 'kB';
  /** The most that the median may be, or how it follows from what the library alone takes. */
  limit: number | ((bare: number) => number);
  /** One value. It is taken until three seconds are over, at most 50 times, and once before that to warm up. */
  measure: () => number | Promise<number>;
  bare?: () => number | Promise<number>;
  /** How often, where one value takes long. */
  times?: number;
}

/** A measurement that takes the time of some work, in milliseconds. */
export const time = (work: () => unknown) => async () => {
  const start = performance.now();
  await work();
  return performance.now() - start;
};

/** Used memory in megabytes, without what is only waiting to be thrown away. */
export function memory(): number {
  global.gc?.();
  return process.memoryUsage().heapUsed / 1e6;
}
