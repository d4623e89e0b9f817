/*
 * Starts the built server as a process of its own and judges it by its output, its exit code and
 * the files it leaves. Each test has a fresh temporary folder, shared by the servers it starts,
 * and the build has to exist before the tests run.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { chmodSync, mkdirSync, mkdtempSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { demoPassword } from './demo/persons.ts';

let data: string;
const children: ReturnType<typeof spawn>[] = [];
beforeEach(() => {
  data = mkdtempSync(join(tmpdir(), 'started-'));
});
// Killing doesn't wait for the end of the process, so the removal is tried again if the folder is
// still being written to.
afterEach(() => {
  for (const child of children.splice(0)) child.kill('SIGKILL');
  // Until they have ended, they may write there.
  rmSync(data, { recursive: true, maxRetries: 10 });
});

/** Starts a server on the folder, and gives what it says until it listens or ends. */
async function start() {
  // Port 0 lets the system choose a free one, so the address has to be read from what the server
  // says.
  const env = { ...process.env, DATA: data, PORT: '0' };
  const child = spawn(process.execPath, [`${process.env.DIST ?? 'dist'}/node/server/main.js`], { env });
  children.push(child);
  let said = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (text) => (said += text));
  // Listened for from the start, so that an early end isn't missed. 'close' comes after the output
  // has ended, which makes `said` complete.
  const ended = once(child, 'close');
  await expect.poll(() => /listens at .*\n/.test(said) || child.exitCode !== null, { timeout: 50_000 }).toBe(true);
  if (child.exitCode !== null) await ended;
  return { said, address: /http\S+/.exec(said)?.[0] ?? '', child, ended };
}

test('other users of the machine can read nothing, and one folder has one server', async () => {
  // As an older version left it.
  mkdirSync(join(data, 'files'));
  writeFileSync(join(data, 'files', 'old'), 'x');
  // A temporary folder is made for its owner alone, so it has to be opened up for the server to
  // have something to close.
  for (const path of [data, join(data, 'files')]) chmodSync(path, 0o755);
  const first = await start();
  const query = `mutation { login(username: "tom", password: "${demoPassword}") { token } }`;
  const answer = await fetch(`${first.address}/graphql`, { method: 'POST', body: JSON.stringify({ query }) });
  const form = new FormData();
  form.append('file', new Blob(['new']), 'new.txt');
  const headers = { authorization: (await answer.json()).data.login.token };
  await fetch(`${first.address}/upload/file/track/`, { method: 'POST', headers, body: form });

  const paths = ['', ...(readdirSync(data, { recursive: true }) as string[])].map((path) => join(data, path));
  // Guards the next check, which an almost empty folder would pass without showing much.
  expect(paths.length).toBeGreaterThan(6);
  // The mask keeps the rights of group and others: 0o755 leaves 0o055 and is listed, 0o700 leaves
  // 0 and is not.
  expect(paths.filter((path) => statSync(path).mode & 0o077)).toEqual([]);

  const second = await start();
  expect(second.child.exitCode).toBe(1);
  expect(second.said).toMatch(/^Another server is using the records in .*records\.db\. .*\n$/);
  // A killed server can't tidy up after itself, and the folder must be usable again all the same.
  first.child.kill('SIGKILL');
  await first.ended;
  expect((await start()).address).toBeTruthy();
});

test('a damaged store names its file and the way out', async () => {
  // 10,000 bytes of plain text, where the server expects its database.
  writeFileSync(join(data, 'records.db'), 'no records'.repeat(1000));
  const { said, child } = await start();
  expect(child.exitCode).toBe(1);
  expect(said).toMatch(/^The records in .*records\.db are damaged\. .*npm start -- --reset.*\n$/);
});
