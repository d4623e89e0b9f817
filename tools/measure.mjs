// Measures the figures of one built file and sends them to the process that started this one.
import { pathToFileURL } from 'node:url';

const { figures, end } = await import(pathToFileURL(process.argv[2]).href);

/** The medians of several measurements, taken in turn, so that a machine that is busy for a while slows all of them. */
async function medians(measures, times = 50) {
  for (const measure of measures) await measure();
  const values = measures.map(() => []);
  const start = performance.now();
  const isEnough = ({ length }) =>
    length >= times || (length >= 3 && performance.now() - start > 3000 * measures.length);
  while (!isEnough(values[0])) for (const [index, measure] of measures.entries()) values[index].push(await measure());
  return values.map((list) => list.sort((a, b) => a - b)[list.length >> 1]);
}

for (const { name, unit, limit, measure, bare, times } of figures) {
  const [value, library] = await medians(bare ? [measure, bare] : [measure], times);
  const most = typeof limit === 'function' ? limit(library) : limit;
  process.send({ name, unit, limit: most, value, ratio: bare && value / library });
}
await end?.();
process.exit();
