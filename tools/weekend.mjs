// A race weekend in ten minutes, against the built page: "node tools/weekend.mjs", or with another number of runs than 200.
import { spawnSync } from 'node:child_process';
import { findBrowser } from '../shell/browser/findBrowser.js';
import { buildPage, install, tool } from './run.mjs';

install();
process.env.VELMORA_BROWSER ??= findBrowser();
process.env.WEEKEND_RUNS = process.argv[2] ?? '200';
buildPage();
const [node, vitest] = tool('vitest');
const { status } = spawnSync(node, [vitest, 'run', '--silent=false', '--project', 'journeys', 'e2e/weekend.test.ts'], {
  stdio: 'inherit',
});
process.exit(status ?? 1);
