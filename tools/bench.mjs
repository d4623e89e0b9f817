// How fast and how big it is: "npm run bench", or "npm run bench -- server" for single files of bench/.
import { fork } from 'node:child_process';
import { cpSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { findBrowser } from '../shell/browser/findBrowser.js';
import { buildPage, dist, install, stop } from './run.mjs';

install();
// Child processes inherit this environment. A browser set by the caller wins, and `findBrowser` is
// then not called.
process.env.VELMORA_BROWSER ??= findBrowser();
const wanted = process.argv.slice(2);
/**
 * `figure` is left out even when it is asked for by name.
 */
const files = readdirSync('bench')
  .filter((file) => file.endsWith('.ts'))
  .map((file) => file.replace(/\.ts$/, ''))
  .filter((name) => name !== 'figure' && (!wanted.length || wanted.includes(name)));
if (!files.length) stop(`bench/ has no file ${wanted.join(' or ')}.`);

buildPage();

const built = join(dist, 'bench');
const { build } = await import('vite');
await build({
  logLevel: 'warn',
  build: {
    ssr: true,
    outDir: built,
    rolldownOptions: { input: files.map((name) => `bench/${name}.ts`), output: { entryFileNames: '[name].js' } },
  },
});

// The server starts it as a file of its own, beside the code that does.
cpSync('server/report/join-pdfs.js', join(built, 'assets/join-pdfs.js'));

const figures = [];
/**
 * Files whose process ended with an error code. Figures they sent before that stay in the table.
 */
const broken = [];
for (const name of files) {
  console.log(`Measuring ${name}`);
  // Each child is awaited before the next starts, so two benchmarks do not run at once. The flag
  // gives the child a `gc()` to call.
  const child = fork('tools/measure.mjs', [join(built, `${name}.js`)], { execArgv: ['--expose-gc'] });
  child.on('message', (figure) => figures.push(figure));
  const code = await new Promise((resolve) => child.on('exit', resolve));
  if (code) broken.push(name);
}
rmSync(built, { recursive: true, force: true });

/**
 * Whole numbers from 100 on, two significant digits below: 123.4 gives 123 and 3.14 gives 3.1.
 * `Number` undoes the exponent that `toPrecision` may write, as 99.6 becomes "1.0e+2" and then
 * 100.
 */
const show = (value, unit) => `${value >= 100 ? Math.round(value) : Number(value.toPrecision(2))} ${unit}`;
const rows = figures.map(({ name, unit, limit, value, ratio }) => [
  name,
  show(value, unit),
  show(limit, unit),
  ratio ? `${ratio.toFixed(1)} x` : '',
  value > limit ? 'over' : '',
]);
const table = [['', 'median', 'limit', 'library alone', ''], ...rows];
const widths = table[0].map((_, column) => Math.max(...table.map((row) => row[column].length)));
console.log();
for (const [name, ...cells] of table)
  console.log(name.padEnd(widths[0]), ...cells.map((cell, index) => cell.padStart(widths[index + 1] + 1)));

const over = figures.filter(({ value, limit }) => value > limit).map(({ name }) => name);
/**
 * A file that could not be measured counts as a miss, so the exit code is 1 even if every figure
 * received keeps its limit.
 */
const misses = [...over, ...broken.map((name) => `all of ${name} (could not be measured)`)];
console.log(misses.length ? `\nOver the limit: ${misses.join('; ')}` : '\nEvery figure keeps its limit.');
process.exit(misses.length ? 1 : 0);
