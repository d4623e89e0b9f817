/*
 * Checks the desktop shell from end to end. Small table tests call its modules directly; the large
 * suite, which runs on Linux alone, starts the real program on an invisible screen and watches it
 * through code evaluated in the page, key presses, the list of windows and the files in its home
 * folder. One screen, one server and one home are made for that suite, and `shell` holds the
 * window that was opened last. The order of the tests counts, because settings, zoom, window size
 * or an open window left by one test are used by later ones. The group at the end starts the
 * program in homes of its own instead.
 */
import { execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { afterAll, beforeAll, describe, expect, onTestFinished, test, vi } from 'vitest';
import { findBrowser } from '../shell/browser/findBrowser.js';
import { readShellEnvironment } from '../shell/environment.ts';
import { openLog } from '../shell/log.ts';
import { buildMenu } from '../shell/menu.ts';
import { configuredServer } from '../shell/server.ts';
import { openSettings } from '../shell/settings.ts';
import { bringFirstForward } from '../shell/singleInstance.ts';
import {
  browser,
  type Home,
  makeHome,
  openBareServer,
  openScreen,
  openShell,
  type Screen,
  type Shell,
  startShell,
  until,
} from './shell-window.ts';

test.each([
  ['team.example.com', 'https://team.example.com'],
  ['HTTPS://team.example.com:443/graphql', 'https://team.example.com'],
  ['http://localhost', 'http://localhost:8347'],
  ['http://127.0.0.1:8447/', 'http://127.0.0.1:8447'],
  ['', undefined],
  ['https://', undefined],
])('the server of the setting "%s" is %s', (address, server) => expect(configuredServer(address)).toBe(server));

// Either variable is enough to bring the menus. DEBUG_PROD is read by its meaning, so "True"
// counts in spite of its capital while "no" does not, although it is a non-empty string.
test.each([
  [{}, false],
  [{ NODE_ENV: 'test', DEBUG_PROD: 'no' }, false],
  [{ NODE_ENV: 'development' }, true],
  [{ NODE_ENV: 'production', DEBUG_PROD: 'True' }, true],
])('%o decides about the menus for development', (variables, hasDevelopmentMenus) => {
  const environment = readShellEnvironment(variables);
  // The commands of the menus go into one flat list, so the test holds wherever the entry stands.
  const commands = buildMenu(environment, '1.2.3').flatMap(({ items }) => items.map(({ command }) => command));
  expect(commands.includes('toggleDeveloperTools')).toBe(hasDevelopmentMenus);
});

/**
 * Must be called while a test runs, because the removal is tied to the end of that test.
 */
function makeFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-shell-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return folder;
}

// The first text is valid JSON with a number where the theme should be, so the good style beside
// it survives. The second breaks off inside a string and can't be parsed at all, so the style
// reads as GT and not as the GT4 in the file.
test.each([
  ['a wrong value', '{"runsheet":{"style":"GT4"},"interface":{"theme":7},"security":{"jwt":"secret"}}', 'GT4'],
  ['half a file', '{"runsheet":{"style":"GT4"},"activeLogins":[{"token":"secret', 'GT'],
])('settings with %s are kept without their tokens', (_, damaged, style) => {
  const folder = makeFolder();
  writeFileSync(join(folder, 'settings.json'), damaged);
  // A store of secrets that starts empty and writes nothing to the disk, so whatever the folder
  // holds afterwards came from the settings or the log.
  const secrets = { read: () => ({}), write: vi.fn() };
  const settings = openSettings(folder, secrets, openLog(folder, 'main'), () => {});
  expect(settings.get('runsheet.style')).toBe(style);
  // Looks through whatever lies in the folder, the log included. GT4 has to be found even after
  // the half file, where the setting itself fell back to GT: what was damaged is kept for its
  // owner, but without the token.
  const texts = readdirSync(folder).map((name) => readFileSync(join(folder, name), 'utf8'));
  expect(texts.join()).toContain('GT4');
  expect(texts.join()).not.toContain('secret');
});

test('a folder on PATH that can not be read hides no browser', () => {
  const folder = makeFolder();
  // Any user is refused a link that leads to itself.
  symlinkSync('chromium', join(folder, 'chromium'));
  vi.stubEnv('VELMORA_BROWSER', '');
  // The folder goes first, so the search meets the link that can't be followed before it comes to
  // the real browsers.
  vi.stubEnv('PATH', `${folder}:${process.env.PATH}`);
  // The stubs change the environment of the whole process, and programs started later would
  // inherit them.
  onTestFinished(() => void vi.unstubAllEnvs());
  expect(findBrowser()).toMatch(/\w/);
});

// The invisible screen is Linux's own.
describe.skipIf(process.platform !== 'linux')('the desktop window', () => {
  let screen: Screen;
  let server: Awaited<ReturnType<typeof openBareServer>>;
  let home: Home;
  // Replaced by each call of open, so helpers have to read this variable when they run and not
  // keep an earlier window.
  let shell: Shell;
  beforeAll(async () => {
    home = makeHome();
    [screen, server] = await Promise.all([openScreen(), openBareServer()]);
  }, 60_000);
  // The home goes last, once the program has ended, since a running one could still write into it.
  // The question marks matter when the preparation failed halfway and some of these were not made.
  afterAll(async () => {
    shell?.child.kill();
    await shell?.ended;
    screen?.close();
    server?.close();
    await home?.remove();
  });
  // The window before must have ended by now: a second start with the same home hands over to the
  // one that is running, as a test below shows.
  const open = async (...args: string[]) => {
    shell = await openShell({ screen, home, args });
  };

  // Encodes one part of a JSON Web Token, which is JSON in base64url.
  const part = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
  // Header, claims and signature, joined by dots. The token is unsigned, and its expiry of 4e9
  // seconds lies in the year 2096, so it doesn't run out during a test.
  const token = `${part({ alg: 'none' })}.${part({ sub: '1', role: 'ENGINEER', exp: 4e9 })}.x`;

  describe('an open window', () => {
    // The settings are written before the program starts, with the token in plain text among them.
    // The tests of this group then share the window that opens here.
    beforeAll(async () => {
      const old = { interface: { theme: 'dark' }, security: { jwt: token }, api: { address: server.address } };
      writeFileSync(join(home.data, 'settings.json'), JSON.stringify(old));
      await open('velmora://#/resetpassword/secret');
    }, 60_000);

    test('begins at the link that started it, with the size and the theme that it should have', async () => {
      await shell.shows('location.hash', '#/resetpassword/secret');
      // The empty window before the first page is nothing to go back to.
      await shell.shows('history.length', 1);
      // Three answers in one array, so that size and theme have to be right at the same moment.
      // The dark theme comes from the settings written beforehand and reaches the page as a media
      // query.
      const look = `[innerWidth, innerHeight, matchMedia('(prefers-color-scheme: dark)').matches]`;
      await shell.shows(look, [800, 600, true]);
      expect(await shell.evaluate(`fetch(document.querySelector('link[rel=icon]').href).then(({ ok }) => ok)`)).toBe(
        true,
      );
    });

    test('keeps a token that an older version left in the settings where nobody else can read it', async () => {
      expect(await shell.evaluate(`velmoraShell.settings.get('security.jwt')`)).toBe(token);
      // The page still gets its token while the settings file has already lost it. The file of
      // secrets is searched as well, because the token must not stand there in plain text.
      expect(home.settings().security).toEqual({});
      expect(home.read('.config/Velmora/secrets.bin')).not.toContain(token);
      // The mode from stat also carries the type of the file. The mask leaves the permissions:
      // 0o100600 becomes 0o600, readable and writable for the owner alone.
      expect(statSync(join(home.data, 'secrets.key')).mode & 0o777).toBe(0o600);
      expect(home.read('.config/Velmora/logs/main.log')).toContain('secrets.key');
      // Folders need the execute bit to be entered, hence 700 for the first two and 600 for the
      // two files.
      const modes = ['.', 'logs', 'settings.json', 'logs/main.log'].map((name) => statSync(join(home.data, name)).mode);
      expect(modes.map((mode) => (mode & 0o777).toString(8))).toEqual(['700', '700', '600', '600']);
    });

    test('goes on with settings that the disk refuses, and says so once', async () => {
      const file = join(home.data, 'settings.json');
      rmSync(file);
      // A folder that isn't empty can't be replaced by a file, not even by root, whom mere
      // permissions would not stop.
      mkdirSync(join(file, 'in the way'), { recursive: true });
      for (const style of ['GT3', 'GT4'])
        await shell.evaluate(`velmoraShell.settings.set('runsheet.style', '${style}')`);
      expect(await shell.evaluate(`velmoraShell.settings.get('runsheet.style')`)).toBe('GT4');
      // The first 30 characters are enough to tell the notice. Comparing the whole list also shows
      // that two failed writes gave one notice and not two.
      const notices = `[...document.querySelectorAll('[data-testid=shell-notice]')].map((one) => one.textContent.slice(0, 30))`;
      await shell.shows(notices, ["Your settings can't be stored "]);

      // With the way clear, the next change writes the settings as a whole. That is why the GT4
      // that failed to reach the disk before arrives together with the new key.
      rmSync(file, { recursive: true });
      await shell.evaluate(`velmoraShell.settings.set('other', 1)`);
      expect(home.settings()).toMatchObject({ runsheet: { style: 'GT4' }, other: 1 });
    });

    test('says where a file went', async () => {
      // The file is made in the page itself and gets its name from the link, so no server takes
      // part in this download.
      await shell.evaluate(`{
        const link = document.createElement('a');
        link.href = URL.createObjectURL(new Blob(['1:45.123']));
        link.download = 'laps.csv';
        link.click();
      }`);
      await shell.shows(`document.body.textContent.includes('Saved as ${home.home}/Downloads/laps.csv')`, true);
      expect(home.read('Downloads/laps.csv')).toBe('1:45.123');
      // This link names no file, so runs.pdf has to come from the answer of the server.
      await shell.evaluate(`{
        const link = document.createElement('a');
        link.href = '${server.address}/broken';
        link.click();
      }`);
      await shell.shows(`document.body.textContent.includes("runs.pdf wasn't saved")`, true);
    });

    test('gives the page its settings, its log and the question before closing, and nothing else', async () => {
      // The exact list is a guard: whatever is added to this object becomes reachable for the page
      // and has to be added here too.
      expect(await shell.evaluate('Object.keys(velmoraShell)')).toEqual([
        'settings',
        'log',
        'onCloseRequest',
        'approveClose',
        'cancelClose',
      ]);
      // A value of the wrong shape is refused with an error that names the field. The comparison
      // further down finds mainviewSelections still empty, so nothing of it was stored.
      const wrong = `velmoraShell.settings.set('runsheet.mainviewSelections', { eventID: null })`;
      await expect(shell.evaluate(wrong)).rejects.toThrow('eventID');
      await shell.evaluate(`velmoraShell.settings.set('runsheet.style', 'QSeries')`);
      expect(home.settings().runsheet).toEqual({ style: 'QSeries', mainviewSelections: {}, secondarySelections: {} });
      await shell.evaluate(`velmoraShell.log.warn('Tyres', { set: 4 })`);
      // The entry reaches the file some time after the call has returned, hence the waiting.
      await until(() => expect(home.read('.config/Velmora/logs/renderer.log')).toMatch(/\[warn\] +Tyres {"set":4}/));

      // Even the shell's own page gets 403 when it asks this address by itself.
      const foreign = `fetch('/.shell/snapshot', { method: 'POST', body: '[]' }).then((answer) => answer.status)`;
      expect(await shell.evaluate(foreign)).toBe(403);
      // An empty frame has the same origin as the page around it, and still doesn't get the
      // object.
      const framed = `typeof document.body.appendChild(document.createElement('iframe')).contentWindow.velmoraShell`;
      expect(await shell.evaluate(framed)).toBe('undefined');

      // As at a single sign-on, which leads back when it is done.
      await shell.evaluate(`void location.assign('${server.address}/page')`);
      // The same window now shows another origin, and the object must be gone there.
      await shell.shows('[location.origin, typeof velmoraShell]', [server.address, 'undefined']);
      // The no-cors request may be sent, but its answer stays closed to the page. What counts is
      // the second request: "read" would mean that a foreign page can see the snapshot.
      const stolen = `fetch('http://velmora.localhost/.shell/snapshot', { method: 'POST', mode: 'no-cors', body: '[]' })
      .then(() => fetch('http://velmora.localhost/.shell/snapshot')).then(() => 'read', () => 'refused')`;
      expect(await shell.evaluate(stolen)).toBe('refused');
      await shell.evaluate(`void location.assign('/back')`);
      // Joins two checks into one text: "object" says that the shell's object is back, "true" that
      // the app has drawn something into its root.
      await shell.shows('typeof window.velmoraShell + !!document.querySelector("#root > *")', 'objecttrue');
    });

    test('lets the page ask its server, and sends the token with downloads from there only', async () => {
      const headers = `{ 'x-own': '1', 'content-type': 'application/json' }`;
      // A header of its own, JSON and credentials together make this a request that a browser
      // normally lets through to another origin only with that server's consent. Reading x-own
      // from the answer shows that the page may see the headers too.
      const answer = `fetch('${server.address}/any', { method: 'POST', headers: ${headers}, credentials: 'include' })
      .then((answer) => answer.headers.get('x-own'))`;
      expect(await shell.evaluate(answer)).toBe('readable');

      const other = await openBareServer();
      // A page can't add headers to the request of an image, so a token that arrives was put there
      // by the shell. The promise settles on the error event, which means that the answers must
      // not be real pictures.
      const show = (address: string, id = 7) =>
        shell.evaluate(`new Promise((resolve) => { const image = new Image();
        image.onerror = () => resolve(); image.src = '${address}/upload/file/download/${id}'; })`);
      await show(server.address);
      await show(other.address);
      await shell.evaluate(
        `fetch('${server.address}/upload/file/download/8', { headers: { authorization: 'own' } }).then(() => 0)`,
      );
      // Three rules at once: the configured server gets the stored token, a request that brings
      // its own authorization keeps it, and another server gets no token for the same path.
      expect(server.seen).toContain(`GET /upload/file/download/7 ${token}`);
      expect(server.seen).toContain('GET /upload/file/download/8 own');
      expect(other.seen).toEqual(['GET /upload/file/download/7 without token']);

      // Who signs in on another server changes the address first. Neither server ever sees the other one's token.
      const set = (key: string, value: string) => shell.evaluate(`velmoraShell.settings.set('${key}', '${value}')`);
      // Looks at the numbers 9 and 10 alone, so the downloads 7 and 8 from above don't disturb the
      // comparison.
      const downloads = ({ seen }: { seen: string[] }) => seen.filter((line) => /download.(9|10) /.test(line));
      // The order is the point. After the change of address the old token is still stored, yet
      // download 9 must go to the new server without it. Once the new token is set, download 10
      // carries that one, and the former server gets neither.
      await set('api.address', other.address);
      await show(other.address, 9);
      await set('security.jwt', `${token}2`);
      await show(other.address, 10);
      await show(server.address, 9);
      expect(downloads(other)).toEqual([
        'GET /upload/file/download/9 without token',
        `GET /upload/file/download/10 ${token}2`,
      ]);
      expect(downloads(server)).toEqual(['GET /upload/file/download/9 without token']);
      // The window is shared with later tests, which expect the first server and its token.
      await set('api.address', server.address);
      await set('security.jwt', token);
      other.close();
    });

    test('sends run sheets to a program that knows nothing of pages from elsewhere', async () => {
      const receiver = await openBareServer();
      // The text given here completes the options of the request, so the cases differ in nothing
      // else. A refusal by the browser becomes the word "refused" instead of an error.
      const send = (init: string) =>
        shell.evaluate(`fetch('${receiver.address}/runSheet', { method: 'POST', body: '{}', ${init} })
          .then((answer) => answer.status, () => 'refused')`);
      const headers = `'content-type': 'application/json', charset: 'utf-8'`;
      expect(await send(`headers: { ${headers} }`)).toBe(200);
      // Nothing but the POST itself may be recorded, and the token of the configured server stays
      // away from it.
      expect(receiver.seen).toEqual(['POST /runSheet without token']);
      // All else is the receiver's to allow.
      expect(await send(`headers: { ${headers}, authorization: 'own' }`)).toBe('refused');
      // Each refused case departs in one respect from the request that passed: one header too
      // many, credentials, or a header missing.
      expect(await send(`headers: { ${headers} }, credentials: 'include'`)).toBe('refused');
      expect(await send(`headers: { 'content-type': 'application/json' }`)).toBe('refused');
      expect(await send('')).toBe('refused');
      receiver.close();
    });

    test('zooms by its keys and remembers it', async () => {
      // Checks the zoom in three places: on the screen, in the file and in the settings as the
      // page reads them. The ratio is rounded to two decimals before it is compared, while the
      // stored factor has to match exactly.
      const isZoomed = async (factor: number) => {
        await shell.shows('Math.round(devicePixelRatio * 100) / 100', Math.round(factor * 100) / 100);
        await until(() => expect(home.settings().interface.zoomfactor).toBe(factor));
        expect(await shell.evaluate(`velmoraShell.settings.get('interface.zoomfactor')`)).toBe(factor);
      };
      shell.key('ctrl+plus', 'ctrl+KP_Add');
      // Two steps of 0.1 from 1 give 1.1 and then 1.2000000000000002 in floating point. It is
      // stored unrounded, so a plain 1.2 would not be equal.
      await isZoomed(1.2000000000000002);
      shell.key('ctrl+0', 'ctrl+minus');
      // Ctrl+0 went back to 1 and one step down gives 0.9. This zoom stays, and the tests of
      // closing look for it after a new start.
      await isZoomed(0.9);
    });

    test('has its menu behind Alt', async () => {
      // Maximized, the window has a known width, which tells the states below apart.
      screen.run('wmctrl', '-r', ':ACTIVE:', '-b', 'add,maximized_vert,maximized_horz');
      await shell.shows('outerWidth', 1280);
      shell.key('alt+v', 'f');
      await shell.shows('outerHeight', 900);
      shell.key('F11');
      // Out of full screen, but still maximized: less than the full height of 900 at the full
      // width. Until the height shrinks, the expression gives false and the wait goes on.
      await shell.shows('outerHeight < 900 && outerWidth', 1280);
      // Two ways into the menu, F10 with arrows and Alt with a letter. Each ends in an entry that
      // opens one address.
      shell.key('F10', 'Left', 'Down', 'Return');
      shell.key('alt+h', 'Down', 'Down', 'Return');
      // Each address ends with a line break, so two of them split into three pieces, the last one
      // empty.
      await until(() => expect(home.read('opened').split('\n')).toHaveLength(3));
      const [website, mail] = home.read('opened').split('\n');
      expect(website).toMatch(/^https:/);
      // In a mailto address the path is the receiver, and searchParams decodes subject and text.
      // The lines of the text are separated by CRLF.
      const { pathname, searchParams } = new URL(mail);
      expect(pathname).toContain('@');
      expect(searchParams.get('subject')).toBe('Issue with VELMORA');
      expect(searchParams.get('body')?.split('\r\n')).toHaveLength(11);
      expect(searchParams.get('body')).toContain('~/.config/Velmora/logs/');
    });

    test('leaves the keys of the browser to the page', async () => {
      await shell.evaluate(`window.keys = []; addEventListener('keydown', (event) => keys.push(event.key)); 0`);
      const keys = ['C', 'J', 'R', 'W'].map((key) => `ctrl+shift+${key.toLowerCase()}`);
      shell.key(...keys, 'ctrl+t', 'ctrl+n', 'ctrl+r', 'F5');
      // With Shift the letters arrive as capitals, hence CJRW before tnr. A key that the browser
      // kept would be missing here, and a reload by R or F5 would have lost the list altogether.
      await shell.shows(`keys.filter((key) => !/Control|Shift/.test(key)).join('')`, 'CJRWtnrF5');
      expect(screen.windows()).toHaveLength(1);
    });

    test('is the only one: addresses from elsewhere go to the system, whatever opens them', async () => {
      // This file grows from test to test; its length now marks where the addresses of this test
      // begin.
      const before = home.read('opened');
      // Covers the whole page, so the pointer meets the link or the password field and nothing of
      // the app.
      await shell.evaluate(`{
        document.body.insertAdjacentHTML('beforeend', \`<div id="probe" style="position: fixed; inset: 0; z-index: 9999">
          <input type="password"><a href="https://outside.example/link" style="font-size: 30px">A link</a>
        </div>\`);
      }`);
      // Takes the first entry of the browser's context menu. Escape first closes a menu that an
      // earlier try may have left open, and the pauses give the menu time to appear and to act.
      const chooseFirst = async (selector: string) => {
        await shell.pointAt(selector);
        screen.run('xdotool', 'key', 'Escape', 'click', '3', 'sleep', '1', 'key', 'Down', 'Return', 'sleep', '1');
      };
      // Chromium answers these keys itself, with its help and with caret browsing. Neither may
      // leave a second window.
      shell.key('F1', 'F7');
      await shell.evaluate(`void window.open('https://outside.example/page', '_blank', 'noopener')`);
      await until(() => expect(home.read('opened')).toContain('https://outside.example/page'));
      await until(() => expect(screen.windows()).toHaveLength(1));
      for (const [name, target] of [
        ['one', ''],
        ['two', '_blank'],
      ]) {
        await shell.evaluate(`{
          const link = document.createElement('a');
          Object.assign(link, { href: 'mailto:${name}@outside.example', target: '${target}', rel: 'noopener' });
          document.body.append(link);
          link.click();
        }`);
        await until(() => expect(home.read('opened')).toContain(`mailto:${name}@outside.example`));
      }
      // One for each link: a third match would mean that a click was passed on twice.
      expect(home.read('opened').match(/mailto:\w+@outside/g)).toHaveLength(2);
      // "Open link in new tab"
      await shell.evaluate(`getSelection().selectAllChildren(document.querySelector('#probe a'))`);
      // A busy machine may open the menu too late.
      await until(async () => {
        await chooseFirst('#probe a');
        expect(home.read('opened')).toContain('https://outside.example/link');
      });
      // The page, the two mail addresses and the link make four. A set is used because the retries
      // above may have opened the link more than once.
      expect(new Set(home.read('opened').slice(before.length).trim().split('\n')).size).toBe(4);
      await until(() => expect(screen.windows()).toHaveLength(1));

      // Dropped on the page, a link leads nowhere.
      await shell.evaluate(`getSelection().empty()`);
      await shell.pointAt('#probe a');
      screen.run('xdotool', 'mousedown', '1');
      // Many small steps with pauses, 100 pixels to the right and 200 down in total, since a
      // browser takes a pressed button for a drag only once the pointer moves.
      for (let step = 0; step < 10; step++) screen.run('xdotool', 'mousemove_relative', '10', '20', 'sleep', '0.05');
      screen.run('xdotool', 'mouseup', '1');
      expect(await shell.evaluate('location.origin')).toBe('http://velmora.localhost');
      // "Import passwords"
      await chooseFirst('#probe input');
      // A window opened by that menu entry would still be there, and the exact list of windows
      // that follows would show it.
      await shell.evaluate(`document.querySelector('#probe').remove()`);

      // A file of the server needs the sign-in, so it stays here, without address bar and tabs.
      await shell.evaluate(`void window.open('${server.address}/upload/file/download/20', '_blank', 'noopener')`);
      // The main window comes first in the list, the new one second. The dot in the pattern stands
      // for the slash of the address.
      await until(() => expect(screen.windows()).toEqual([expect.anything(), expect.stringMatching(/download.20$/)]));
      screen.run('wmctrl', '-c', 'download/20');
      await until(() => expect(screen.windows()).toHaveLength(1));
      // The server may keep it elsewhere. What the file itself leads to is shown where one sees the address.
      await shell.evaluate(`void window.open('${server.address}/moved', '_blank', 'noopener')`);
      await until(() => expect(screen.windows()).toEqual([expect.anything(), expect.stringMatching(/stored$/)]));
      screen.run('wmctrl', '-c', '/stored');
      await until(() => expect(screen.windows()).toHaveLength(1));
      // Several times: it leads on at once, and may be faster than whoever watches.
      for (const times of [1, 2, 3, 4]) {
        await shell.evaluate(`void window.open('${server.address}/lure', '_blank', 'noopener')`);
        // The count rises by one with each round. While nothing has matched yet, match gives null,
        // which fails the expectation, and the wait goes on.
        await until(() => expect(home.read('opened').match(/outside.example\/login/g)).toHaveLength(times));
        await until(() => expect(screen.windows()).toHaveLength(1));
      }
    });

    test('comes to the front when a link of the system starts the program again', async () => {
      await until(() =>
        expect(home.read('.config/mimeapps.list')).toContain('x-scheme-handler/velmora=velmora.desktop'),
      );
      // Takes the command as the desktop would run it, without the %u that stands for the address.
      const [, command] = /^Exec=(.*) %u$/m.exec(home.read('.local/share/applications/velmora.desktop')) ?? [];
      screen.run('xdotool', 'windowminimize', '--sync', screen.window());
      // A mark on the page that is loaded now. After a new load it is undefined, which arrives as
      // null inside an array.
      await shell.evaluate('window.isOld = true');
      // Goes on whether the command succeeded or failed, because resolve takes the error as well;
      // the state of the first window decides. The link has three slashes here, where the one at
      // the beginning had two.
      await new Promise((resolve) =>
        execFile('sh', ['-c', `${command} velmora:///#/resetpassword/other`], { env: shell.env }, resolve),
      );
      await shell.shows('[location.hash, window.isOld, document.visibilityState, outerWidth]', [
        '#/resetpassword/other',
        null,
        'visible',
        1280,
      ]);
      await until(() => expect(screen.run('xdotool', 'getactivewindow').trim()).toBe(screen.window()));

      // As "npm start" does where the first has taken its port.
      screen.run('xdotool', 'windowminimize', '--sync', screen.window());
      // True means that a running shell answered for this folder. The folder asked about next has
      // none, so the answer there is false.
      expect(await bringFirstForward(home.data)).toBe(true);
      await shell.shows('document.visibilityState', 'visible');
      expect(await bringFirstForward(home.home)).toBe(false);
    });

    test('loads a page anew that has crashed', async () => {
      await shell.evaluate('window.isOld = true');
      // The page may die before it answers this call. Left alone, the rejection would count as an
      // unhandled error and fail the test run.
      shell.crash().catch(() => {});
      await shell.shows('[window.isOld, !!document.querySelector("#root > *")]', [null, true]);
    });

    // Both cases end the window and open it again on the same home, so the second one works with
    // the window that the first left. SIGHUP is what a program gets when its terminal closes.
    test.each([
      ['by its button', () => shell.clickClose()],
      ['with the terminal that it was started in', () => shell.child.kill('SIGHUP')],
    ])('saves before it closes %s', async (_, close) => {
      // Whatever the closing saves has to be later than this moment.
      const begin = Date.now();
      // As a field does that somebody is still typing in.
      await shell.evaluate(`addEventListener('beforeunload', () => localStorage.setItem('typed', ${begin})); 0`);
      close();
      expect(await shell.ended).toEqual({ code: 0, output: '' });
      await open();
      // Reads the text that the app keeps in IndexedDB. It is JSON with the time of saving, which
      // tells a save at closing from an older one.
      const saved = `new Promise((resolve) => { indexedDB.open('velmora-cache').onsuccess = ({ target }) => {
      target.result.transaction('texts').objectStore('texts').get('queries').onsuccess = ({ target }) => resolve(target.result);
    } })`;
      expect(JSON.parse(await shell.evaluate(saved)).timestamp).toBeGreaterThan(begin);
      expect(await shell.evaluate(`localStorage.getItem('typed')`)).toBe(String(begin));
      // The zoom of 0.9 from the earlier test, times ten.
      await shell.shows('Math.round(devicePixelRatio * 10)', 9);
    });
  });

  // A transaction that writes holds back later ones on the same store until it ends. Here each
  // read starts the next from its own callback, so the transaction stays open and the saving has
  // to wait.
  test('a second click closes a window whose page is still saving', async () => {
    // The page waits for its turn at a store that is never free.
    await shell.evaluate(`void (indexedDB.open('velmora-cache').onsuccess = ({ target }) => {
    const store = target.result.transaction('texts', 'readwrite').objectStore('texts');
    const again = () => { store.get('queries').onsuccess = again; };
    again();
  })`);
    shell.clickClose();
    await shell.shows(`document.body.textContent.includes('Saving data - Please wait...')`, true);
    // The first click left the window open with its message; the second gives up the waiting, and
    // the program still ends with code 0.
    shell.clickClose();
    expect((await shell.ended).code).toBe(0);
  });

  test('what was saved outlives the sudden end of the window, of its browser, and of both', async () => {
    const texts = `new Promise((resolve) => { indexedDB.open('velmora-cache').onsuccess = ({ target }) =>
    resolve(target.result.transaction('texts', 'readwrite').objectStore('texts')); })`;
    await open();
    // Where edits wait for a connection. The browser writes it a moment later.
    await shell.evaluate(`localStorage.setItem('edit', 'waiting')`);
    const folder = join(home.data, 'browser/Default/Local Storage/leveldb');
    // The files are binary. Latin-1 turns each byte into one character, so plain text can be
    // searched for in them.
    const written = () => readdirSync(folder).map((name) => readFileSync(join(folder, name), 'latin1'));
    await until(() => expect(written().some((text) => text.includes('waiting'))).toBe(true));
    // Positions in the pair of shell and browser used below: first the browser dies, then the
    // shell, then both.
    for (const killed of [[1], [0], [0, 1]]) {
      const mark = `killed ${killed}`;
      await shell.evaluate(`velmoraShell.settings.set('mark', '${mark}')`);
      // Waits until the transaction is complete and not just for the put, because before that the
      // text may still be lost.
      await shell.evaluate(`${texts}.then((texts) => new Promise((resolve) => {
      texts.put('${mark}', 'mark');
      texts.transaction.oncomplete = () => resolve();
    }))`);
      const { pid = 0 } = shell.child;
      // Linux lists the children of a thread here, separated by spaces. The first child of the
      // shell is taken for the browser.
      const browser = Number(readFileSync(`/proc/${pid}/task/${pid}/children`, 'utf8').split(' ')[0]);
      for (const index of killed) process.kill([pid, browser][index], 'SIGKILL');
      await shell.ended;

      await open();
      // Three places are compared after each end: the settings file, IndexedDB and localStorage.
      expect(await shell.evaluate(`velmoraShell.settings.get('mark')`)).toBe(mark);
      const kept = `${texts}.then((texts) => new Promise((resolve) => {
      texts.get('mark').onsuccess = ({ target }) => resolve(target.result);
    }))`;
      expect(await shell.evaluate(kept)).toBe(mark);
      expect(await shell.evaluate(`localStorage.getItem('edit')`)).toBe('waiting');
    }
  });

  // Works in the window that the test before left open.
  test('a page from elsewhere has nothing to save, so the first click closes it', async () => {
    await shell.evaluate(`void location.assign('${server.address}/page')`);
    await shell.shows('location.origin', server.address);
    shell.clickClose();
    expect((await shell.ended).code).toBe(0);
  });

  // With a machine of its own each, since both mostly wait.
  test.concurrent('a page that hangs can be closed', async () => {
    await open();
    const log = () => home.read('.config/Velmora/logs/main.log');
    // On a busy machine it may have hung before.
    const before = log().length;
    // The endless loop starts from a timer of the page, so this call can return first. Run
    // directly, it would not come back.
    await shell.evaluate('void setTimeout(() => { for (;;); })');
    await until(() => expect(log().slice(before)).toContain('The page hangs.'));
    shell.clickClose();
    await until(async () => {
      // This setTimeout is the one of node:timers/promises, so after five seconds the race gives
      // undefined. Then another click follows, the expectation fails, and the wait tries again.
      const end = await Promise.race([shell.ended, setTimeout(5000)]);
      // While the shell looks in on the page, a click may do nothing: one clicks again.
      if (!end) shell.clickClose();
      expect(end).toMatchObject({ code: 0 });
    });
  });

  describe.concurrent('what a person can mend is said in a sentence', () => {
    // Starts the program, waits for its end and expects code 1 without the lines of a stack trace.
    // The home is removed before anything is checked, so a failed check leaves no folder behind.
    // Each case brings its own home, which lets them run side by side without touching `shell`.
    const complaint = async (own: Home, start: { args?: string[]; env?: NodeJS.ProcessEnv }) => {
      const { code, output } = await startShell({ screen, home: own, ...start }).ended;
      await own.remove();
      expect(code).toBe(1);
      expect(output).not.toMatch(/^ +at /m);
      return output;
    };

    test('no browser', async () => {
      expect(await complaint(makeHome(), { env: { VELMORA_BROWSER: '/nowhere/chrome' } })).toMatch(
        /VELMORA_BROWSER[\s\S]*\/nowhere\/chrome/,
      );
    });

    test('an old browser', async () => {
      const answer = JSON.stringify({ id: 1, result: { product: 'Chrome/90.0.1' } });
      const own = makeHome();
      // Plays a browser that is spoken to over pipes: it reads a few bytes from descriptor 3 and
      // answers on 4 with JSON that ends in a zero byte. The pause keeps it alive while the answer
      // is read.
      const old = own.program('old', `head -c 10 <&3 >/dev/null; printf '%s\\0' '${answer}' >&4; sleep 1`);
      expect(await complaint(own, { env: { VELMORA_BROWSER: old } })).toMatch(/newer[\s\S]*Chrome\/90/);
    });

    test('a folder that can not be written', async () => {
      // /dev/null is not a folder, so nothing can be made below it, not even by root.
      expect(await complaint(makeHome(), { args: ['--folder', '/dev/null/velmora'] })).toContain('--folder');
    });

    test('settings that can not be read', async () => {
      const own = makeHome();
      // A link to itself can't be opened by anybody, which makes the file unreadable for root as
      // well.
      symlinkSync('settings.json', join(own.data, 'settings.json'));
      expect(await complaint(own, {})).toMatch(/^VELMORA can't use .*settings.json .*--folder/);
    });

    test('a lock from before this computer had its name', async () => {
      const own = makeHome();
      mkdirSync(join(own.data, 'browser'));
      // Chromium's lock is a link whose target is the name of the computer, a hyphen and the
      // process number. As the name may contain hyphens too, the last one separates: "old-name"
      // and 1234.
      symlinkSync('old-name-1234', join(own.data, 'browser/SingletonLock'));
      expect(await complaint(own, {})).toMatch(/"old-name".*delete .*SingletonLock/);
    });

    test('a browser that uses the same folder', async () => {
      const own = makeHome();
      const profile = join(own.data, 'browser');
      // Chromium refuses to start as root while its sandbox is on.
      const sandbox = process.getuid?.() === 0 ? ['--no-sandbox'] : [];
      const other = spawn(browser, [`--user-data-dir=${profile}`, ...sandbox, '--no-first-run', 'about:blank'], {
        env: { ...process.env, HOME: own.home, DISPLAY: screen.display },
        stdio: 'ignore',
      });
      // It stands there before it answers.
      await until(async () => {
        // A failed connection rejects the wait for "connect", and the whole attempt is repeated
        // until the browser listens.
        const socket = connect(join(profile, 'SingletonSocket'));
        await once(socket, 'connect');
        socket.destroy();
      });
      // As on a busy machine, where it takes nobody's call for a while.
      other.kill('SIGSTOP');
      const said = await startShell({ screen, home: own }).ended;
      // A stopped process still obeys SIGKILL, while a gentler signal would wait until it runs
      // again. Its exit is awaited before the folder goes, because the browser's files are in
      // there.
      other.kill('SIGKILL');
      await once(other, 'exit');
      await own.remove();
      expect(said).toEqual({ code: 1, output: expect.stringMatching(/^Another browser is using/) });
    });
  });
});
