// A race weekend in ten minutes, against the built page: "node tools/weekend.mjs", or with another number of runs than 200.
import { spawnSync } from 'node:child_process';
import { findBrowser } from '../shell/browser/findBrowser.js';
import { install, step, stop, tool } from './run.mjs';

install();
process.env.VELMORA_BROWSER ??= findBrowser();
process.env.WEEKEND_RUNS = process.argv[2] ?? '200';
const isBuilt =
  step('Reading the contract', process.execPath, 'tools/generate.mjs') &&
  step('Building the page', ...tool('vite'), 'build', '--bypass-lock', '--logLevel', 'warn');
if (!isBuilt) stop('Without a build there is nothing to drive.');
const [node, vitest] = tool('vitest');
const { status } = spawnSync(node, [vitest, 'run', '--silent=false', '--project', 'journeys', 'e2e/weekend.test.ts'], {
  stdio: 'inherit',
});
process.exit(status ?? 1);
