// Measures the figures of one built file and sends them to the process that started this one.
import { pathToFileURL } from 'node:url';

const { figures, end } = await import(pathToFileURL(process.argv[2]).href);

async function median(measure, times = 50) {
  await measure();
  const values = [];
  const start = performance.now();
  while (values.length < times && (values.length < 3 || performance.now() - start < 3000)) values.push(await measure());
  return values.sort((a, b) => a - b)[values.length >> 1];
}

for (const { name, unit, limit, measure, bare, times } of figures) {
  const value = await median(measure, times);
  process.send({ name, unit, limit, value, ratio: bare && value / (await median(bare, times)) });
}
await end?.();
process.exit();
