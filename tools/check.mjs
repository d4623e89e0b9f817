// Lint and types, in some seconds, for whoever runs only some of the tests: npm run check
import { install, step, tool } from './run.mjs';

install();
const steps = [
  ['Reading the contract', process.execPath, 'tools/generate.mjs'],
  ['Linting', ...tool('biome'), 'check', '--error-on-warnings', '.'],
  ['Checking types', ...tool('tsc')],
];
// All of them, so that one run shows everything that is wrong.
const failed = steps.filter((command) => !step(...command));
process.exit(failed.length ? 1 : 0);
