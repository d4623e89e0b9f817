// Drives the real desktop window on an invisible screen, by its window manager, its keys and the page in it.
import { type ChildProcess, execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { chmodSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { expect, vi } from 'vitest';
import { WebSocket } from 'ws';

const built = resolve(process.env.DIST ?? 'dist');
export const browser = process.env.VELMORA_BROWSER ?? '/usr/bin/chromium';

/** Other work may keep this machine busy. */
export const until = <Result>(look: () => Result | Promise<Result>, timeout = 50_000) =>
  vi.waitFor(look, { timeout, interval: 50 });

export async function openScreen() {
  // Two screens that look for a free number at the same moment would take the same.
  const own = `:${100 + Math.floor(50_000 * Math.random())}`;
  // "-r": on a busy machine a key may seem to be held, and would be repeated.
  const screen = spawn('Xvfb', [own, '-displayfd', '3', '-screen', '0', '1280x900x24', '-nolisten', 'tcp', '-r'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  const [number] = await once(screen.stdio[3] as NodeJS.ReadableStream, 'data');
  const display = `:${String(number).trim()}`;
  const manager = spawn('openbox', { env: { ...process.env, DISPLAY: display }, stdio: 'ignore' });
  const run = (command: string, ...args: string[]) =>
    execFileSync(command, args, { env: { ...process.env, DISPLAY: display }, encoding: 'utf8', stdio: 'pipe' });
  await until(() => run('wmctrl', '-m'));
  const windows = () => run('wmctrl', '-l').trim().split('\n').filter(Boolean);
  return {
    display,
    run,
    windows,
    window: () => String(Number(windows()[0].split(' ')[0])),
    close() {
      manager.kill();
      screen.kill();
    },
  };
}
export type Screen = Awaited<ReturnType<typeof openScreen>>;

/** A server as a team may have one: it knows nothing of pages from elsewhere. */
export async function openBareServer() {
  const seen: string[] = [];
  const server = createServer(({ method, url, headers }, response) => {
    seen.push(`${method} ${url} ${headers.authorization ?? 'without token'}`);
    if (url === '/broken')
      return void response
        .writeHead(200, { 'content-disposition': 'attachment; filename="runs.pdf"', 'content-length': 9_000_000 })
        .write('%PDF', () => response.destroy());
    if (url === '/back') return void response.writeHead(303, { location: 'http://velmora.localhost/' }).end();
    if (url === '/moved')
      return void response.writeHead(302, { location: `http://localhost:${headers.host?.split(':')[1]}/stored` }).end();
    if (url === '/lure') {
      const refresh = '<meta http-equiv="refresh" content="0;url=https://outside.example/login">';
      return void response.writeHead(200, { 'content-type': 'text/html' }).end(`<title>VELMORA</title>${refresh}`);
    }
    response.writeHead(method === 'OPTIONS' ? 405 : 200, { 'content-type': 'application/json', 'x-own': 'readable' });
    response.end('{"data":{}}');
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as { port: number };
  return { seen, port, address: `http://127.0.0.1:${port}`, close: () => server.close() };
}

/** A person's machine: a home folder, and a mail program and a browser that note what they are asked to open. */
export function makeHome() {
  const home = mkdtempSync(join(tmpdir(), 'velmora-shell-'));
  const data = join(home, '.config/Velmora');
  const program = (name: string, text: string) => {
    writeFileSync(join(home, 'bin', name), `#!/bin/sh\n${text}\n`);
    chmodSync(join(home, 'bin', name), 0o755);
    return join(home, 'bin', name);
  };
  mkdirSync(join(home, 'bin'));
  mkdirSync(data, { recursive: true });
  program('xdg-open', `echo "$1" >> ${home}/opened`);
  const read = (name: string) => (existsSync(join(home, name)) ? readFileSync(join(home, name), 'utf8') : '');
  return {
    home,
    data,
    program,
    read,
    settings: () => JSON.parse(read('.config/Velmora/settings.json')),
    // The last files of a browser may come after its end.
    remove: () => until(() => rmSync(home, { recursive: true, force: true })),
  };
}
export type Home = ReturnType<typeof makeHome>;

interface Start {
  screen: Screen;
  home: Home;
  args?: string[];
  env?: NodeJS.ProcessEnv;
}

/** Starts the shell, whatever comes of it. */
export function startShell({ screen, home, args = [], env: more }: Start) {
  const env = {
    PATH: `${home.home}/bin:${process.env.PATH}`,
    HOME: home.home,
    DISPLAY: screen.display,
    // The test looks into the page by a way of its own, since the shell's can't be shared.
    VELMORA_BROWSER: home.program('browser', `exec ${browser} --remote-debugging-port=0 "$@"`),
    ...more,
  };
  const program = join(built, 'node/shell/main.js');
  const child: ChildProcess = spawn(process.execPath, [program, ...args], { cwd: home.home, env });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream?.on('data', (data) => (output += data));
  const ended = once(child, 'close').then(([code]) => ({ code, output }));
  return { child, env, ended };
}

/** Starts the shell and waits until its page is there. */
export async function openShell(start: Start) {
  const { screen, home } = start;
  const profile = join(home.data, 'browser');
  rmSync(join(profile, 'DevToolsActivePort'), { force: true });
  const started = startShell(start);

  /** Of the window's own page, the first that there is. */
  let pageID: string | undefined;
  async function ask(method: string, params: object, patience = 5000) {
    const [port] = readFileSync(join(profile, 'DevToolsActivePort'), 'utf8').split('\n');
    const targets = await (await fetch(`http://127.0.0.1:${port}/json`)).json();
    pageID ??= targets.find(({ type }: { type: string }) => type === 'page').id;
    const { webSocketDebuggerUrl } = targets.find(({ id }: { id: string }) => id === pageID);
    const socket = new WebSocket(webSocketDebuggerUrl);
    await once(socket, 'open');
    socket.send(JSON.stringify({ id: 1, method, params }));
    const [answer] = await Promise.race([once(socket, 'message'), setTimeout(patience, ['{}'])]);
    socket.close();
    return JSON.parse(String(answer)).result;
  }
  /** Runs in the page as if a person's click had led to it. */
  async function evaluate(expression: string, patience = 50_000) {
    const options = { awaitPromise: true, returnByValue: true, userGesture: true };
    const { result, exceptionDetails } = await ask('Runtime.evaluate', { expression, ...options }, patience);
    if (exceptionDetails) throw new Error(exceptionDetails.exception.description);
    return result.value;
  }
  /** A page that is just being left never answers, and the next one does. */
  const shows = (expression: string, value: unknown) =>
    until(async () => expect(await evaluate(expression, 5000)).toEqual(value));
  await shows(`location.origin + ' ' + !!document.querySelector('#root > *')`, 'http://velmora.localhost true');

  return {
    ...started,
    evaluate,
    shows,
    crash: () => ask('Page.crash', {}),
    key: (...keys: string[]) =>
      screen.run(
        'xdotool',
        'search',
        '--onlyvisible',
        '--class',
        'Velmora',
        'windowactivate',
        '--sync',
        'key',
        '--delay',
        '60',
        ...keys,
      ),
    /** Moves the mouse to the middle of an element of the page. */
    async pointAt(selector: string) {
      const middle = `(() => {
        const { x, y, width, height } = document.querySelector('${selector}').getBoundingClientRect();
        const zoom = devicePixelRatio;
        return [screenX + (x + width / 2) * zoom, screenY + outerHeight + (y + height / 2 - innerHeight) * zoom];
      })()`;
      const [x, y]: number[] = await evaluate(middle);
      screen.run('xdotool', 'mousemove', x.toFixed(), y.toFixed());
    },
    /** As by the button of the window's frame. */
    clickClose: () => screen.run('wmctrl', '-x', '-c', 'Velmora'),
  };
}
export type Shell = Awaited<ReturnType<typeof openShell>>;
