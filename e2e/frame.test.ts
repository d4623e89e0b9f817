/*
 * Runs the application in real browser pages against a server whose store the tests can read
 * directly, and checks the sign-in, the menu, the routes and what stays on the machine. One world
 * is opened for the tests here and shared by them, so data that one test writes is still there for
 * the next. A test opens a page, signs in through the world or through the form, acts as a person
 * would, and compares the screen with the browser's storage or the server's store. Counts and
 * plain expectations don't wait, so they come after a wait that proves the screen has settled.
 */
import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { demoPassword } from '../server/demo/persons.ts';
import { create } from '../server/write.ts';
import { keepShown } from './keepShown.ts';
import { isAt, openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// If the world could not be opened the variable is still unset, and the question mark keeps a
// second error from covering the first.
afterAll(() => world?.close());

/**
 * The route lives in the hash, and its own query stays in the result: an address ending in
 * "#/profile?a=1" gives "/profile?a=1".
 */
const pathOf = (page: Page) => new URL(page.url()).hash.slice(1);

/**
 * Sends the form with Enter from the password field and returns without waiting for an answer. The
 * form must be on the screen already, and the caller waits for whichever outcome it expects.
 */
async function logIn(page: Page, username: string, password = demoPassword) {
  await page.getByLabel('Username').fill(username);
  await page.getByLabel('Password').fill(password);
  await page.keyboard.press('Enter');
}

test('a person signs in, picks a session of today and is there again after a reload', async () => {
  const page = await world.open();
  await isAt(page, '/auth/login');
  await page.getByLabel('Username').waitFor();
  // The count is taken at once, so it means something only after the form has been drawn: whoever
  // is not signed in gets no menu.
  expect(await page.getByRole('complementary').count()).toBe(0);

  await logIn(page, 'tom', 'wrong');
  await page.getByText('Wrong user name or password').waitFor();
  expect(await page.getByLabel('Username').inputValue()).toBe('tom');
  await logIn(page, 'tom');
  await page.getByText('Welcome tom!').waitFor();
  await isAt(page, '/home');
  await expect.poll(() => page.title()).toMatch(/^Home \| VELMORA /);

  await page
    .getByRole('button', { name: /Free Practice 2.*remaining/ })
    .first()
    .click();
  await isAt(page, '/protocol/runsheets');
  // Storage is read anew on each call, so the same helper serves before and after the reload. A
  // missing entry becomes an empty object, and then an expectation fails instead of the
  // destructuring.
  const selection = () => page.evaluate(() => JSON.parse(localStorage.getItem('runsheet.mainviewSelections') ?? '{}'));
  const { sessionID, server } = await selection();
  // The stored id is looked up on the server, because only the name found there proves that the
  // clicked session was the one selected.
  expect(world.server.store.get('Session', sessionID)?.name).toBe('Free Practice 2');
  expect(server).toBe(world.address);

  // A reload drops everything in memory, so the sign-in and the selection checked below can come
  // only from what was stored.
  await page.reload();
  await page.getByRole('link', { name: 'Run Sheet', exact: true }).waitFor();
  await isAt(page, '/protocol/runsheets');
  expect((await selection()).sessionID).toBe(sessionID);
});

test('the screen stands where it stays, also while the menu is on its way', async () => {
  const page = await world.open({ viewport: { width: 800, height: 600 } });
  // The empty function only satisfies the compiler. A promise runs its executor at once, so by the
  // next statement this variable already holds the function that lets the menu's script through.
  let send = () => {};
  const isAsked = new Promise<void>((resolve) => {
    send = resolve;
  });
  // Holds back the script of the menu until the test calls send. The route has to stand before the
  // sign-in, or the script could be loaded before anybody stops it.
  await page.route(/\/Sidebar-.*\.js/, async (route) => {
    await isAsked;
    await route.continue();
  });
  await world.signIn(page, 'tom');
  await page.getByText('Current Active Sessions').waitFor();
  // Proves that the menu really is still missing. Otherwise both measurements could be taken with
  // the menu in place, and would agree whatever the layout does.
  expect(await page.getByRole('link', { name: 'Protocol' }).count()).toBe(0);
  const place = () => page.getByRole('main').boundingBox();
  const before = await place();
  send();
  await page.getByRole('link', { name: 'Protocol' }).waitFor();
  expect(await place()).toEqual(before);
});

test('a long form scrolls in its screen, and the window stays as it is', async () => {
  const page = await world.open({ viewport: { width: 800, height: 600 } });
  const [{ _id }] = world.server.store.all('TimingServiceConfig');
  await world.signIn(page, 'admin', `/system/agents/timing-service/${_id}`);
  await page.getByText('Adjust Session names for').waitFor();
  // For a document that fits its window this height equals that of the viewport, here 600. A form
  // that pushed the page longer would give more, and the window itself would scroll.
  expect(await page.evaluate(() => document.documentElement.scrollHeight)).toBe(600);
});

test('the menu works without a mouse, and each role sees its own part of it', async () => {
  const page = await world.open();
  await world.signIn(page, 'luca');
  await page.getByRole('link', { name: 'Protocol' }).focus();
  expect(await page.getByRole('link', { name: 'Tyres' }).count()).toBe(0);

  // The keys open the submenu of the focused link, move to an entry and follow it. No pointer is
  // involved, so an entry that reacts only to hovering would fail here.
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await isAt(page, '/protocol/dashboard');

  // The heading of a new page takes the focus until somebody presses a key.
  await page.locator('h1:focus').waitFor({ state: 'attached' });
  // Shift changes nothing on the page but counts as a key, so the heading gives up its hold and
  // the next focus call stays where it is put.
  await page.keyboard.press('Shift');
  await page.getByRole('link', { name: 'luca' }).focus();
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await isAt(page, '/auth/login');
  // The history still holds pages from before the logout, and going back to one of them must end
  // at the login again.
  await page.goBack();
  await isAt(page, '/auth/login');
});

test('a pop-up of the menu stands at its entry, and stays while the pointer is on its way there', async () => {
  const page = await world.open({ viewport: { width: 800, height: 600 } });
  await world.signIn(page, 'tom');
  // Gives a point inside a row, and its height. The point lies at most 80 px from the left edge: a
  // row 300 px wide is met at 80, one of 100 px at 50.
  const middleOf = async (row: Locator) => {
    const { x, y, width, height } = (await row.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
    return [x + Math.min(width / 2, 80), y + height / 2, height] as const;
  };
  // The search is limited to the menu, since a screen may have links of the same name, and the
  // exact match keeps longer names out.
  const entry = (name: string) => page.getByRole('complementary').getByRole('link', { name, exact: true });
  const popup = (name: string) => page.getByRole('menu', { name, exact: true });
  await entry('Admin').hover();
  await popup('Admin').waitFor();
  // Most of its entries are hidden from him.
  const [, place, height] = await middleOf(entry('Admin'));
  const { y, height: popupHeight } = (await popup('Admin').boundingBox()) ?? { y: 0, height: 0 };
  // Together the two checks demand that pop-up and entry overlap in height. With an entry 40 px
  // high around 300, the pop-up must begin above 320 and end below 280.
  expect(y).toBeLessThan(place + height / 2);
  expect(y + popupHeight).toBeGreaterThan(place - height / 2);

  // It closes with its page, though the pointer still lies there.
  await page.keyboard.press('Control+Shift+W');
  await popup('Admin').waitFor({ state: 'detached' });
  // The pointer has to leave the entry first. It still lies there from before, and hovering the
  // same spot again would not count as entering it.
  await page.getByRole('main').hover();
  await entry('Admin').hover();
  await popup('Admin').waitFor();
  await page.goBack();
  await popup('Admin').waitFor({ state: 'detached' });
  // However slow this machine is, no time passes on the way.
  await page.clock.install();
  // The clock can only jump forward to where it is to stop, hence a minute ahead. From here on the
  // page's timers advance only through runFor, so the pop-up below has to open without one.
  await page.clock.pauseAt(Date.now() + 60_000);
  await entry('Protocol').hover();
  await popup('Protocol').waitFor();
  const [fromX, fromY] = await middleOf(entry('Protocol'));
  const [toX, toY] = await middleOf(popup('Protocol').getByRole('menuitem', { name: 'Dashboard' }));
  await page.mouse.move(fromX, fromY);
  // Thirty steps make the pointer cross whatever lies between the two points, as a hand would. A
  // single jump would never touch the entries on the way.
  await page.mouse.move(toX, toY, { steps: 30 });
  // A whole second lets any timer started on the way run out. The pop-up must survive it, because
  // the pointer has arrived inside.
  await page.clock.runFor(1000);
  expect(await popup('Protocol').count()).toBe(1);

  // Who comes to rest on the way means the entry there.
  await page.mouse.move(fromX, fromY);
  // The helper also returns a height, which slice cuts off, and the cast restores the pair that
  // mouse.move needs before its options.
  await page.mouse.move(...((await middleOf(entry('Tyres'))).slice(0, 2) as [number, number]), { steps: 5 });
  // The clock stands still, so merely reaching the entry has not switched the pop-up yet. The 250
  // ms that follow are enough for the switch.
  expect(await popup('Tyres').count()).toBe(0);
  await page.clock.runFor(250);
  await popup('Tyres').waitFor();
  expect(await popup('Protocol').count()).toBe(0);
});

test('the first click on "Login" counts, also from the address field', async () => {
  const page = await world.open({ viewport: { width: 800, height: 600 } });
  const provider = page.getByRole('button', { name: /^Login with/ });
  await provider.first().waitFor();
  await page.getByLabel('Username').fill('tom');
  await page.getByLabel('Password').fill('wrong');
  // Who asks for the providers again has to wait for them.
  await page.route('**/graphql', (route) =>
    route.request().postData()?.includes('GetAvailableSsoProviders') ? undefined : route.continue(),
  );
  const address = page.getByLabel('Server address');
  // Puts the focus into the address field, so that pressing the mouse on the button takes it away
  // and sets off whatever the field does when it is left.
  await address.click();
  const login = page.getByRole('button', { name: 'Login', exact: true });
  const place = await login.boundingBox();
  await page.mouse.move((place?.x ?? 0) + 20, (place?.y ?? 0) + 5);
  await page.mouse.down();
  // Waits between press and release until the field has lost the focus. A browser reports a click
  // only if both meet the same element, so a button that moved now would lose it.
  await page.getByLabel('Server address').and(page.locator(':not(:focus)')).waitFor();
  // The earlier providers stay on the screen while they are asked for again, which keeps the
  // button under the pointer.
  expect(await provider.count()).toBeGreaterThan(0);
  await page.mouse.up();
  const failure = page.getByText('Wrong user name or password');
  await failure.waitFor();
  const { y, height } = (await failure.boundingBox()) ?? { y: 600, height: 0 };
  // The message must end inside the window of 600 px: one that starts at 560 and is 24 high ends
  // at 584 and can be read without scrolling.
  expect(y + height).toBeLessThanOrEqual(600);
  expect(await login.boundingBox()).toEqual(place);

  // Those of another server are others.
  await address.fill('127.0.0.1:9');
  // Leaving the field makes the new address count. The query for the providers is still held back,
  // so the old buttons have to go without waiting for an answer.
  await page.getByLabel('Username').focus();
  await provider.first().waitFor({ state: 'detached' });
  expect(await login.boundingBox()).toEqual(place);
});

test('a screen that the role may not see is neither drawn nor asked for', async () => {
  const page = await world.open();
  await world.signIn(page, 'luca');
  await page.getByRole('link', { name: 'Home' }).waitFor();
  // Setting the hash changes the route inside the running page, without a reload, as an address
  // typed by hand would.
  await page.evaluate(() => {
    location.hash = '/protocol/run-compare';
  });
  await isAt(page, '/protocol/runsheets');
  await page.getByText(/Your role restricts you/).waitFor();
  // The keys of a page that isn't in the person's menu lead nowhere.
  await page.keyboard.press('Control+Shift+W');
  await page.evaluate(() => {
    location.hash = '/weather';
  });
  await isAt(page, '/home');
  // One step back reaches the run sheets only if the shortcut added no page to the history and the
  // home page took the place of the refused address.
  await page.goBack();
  await isAt(page, '/protocol/runsheets');
  await page.evaluate(() => {
    location.hash = '/no/such/path';
  });
  await isAt(page, '/home');
  await page.getByText("This route doesn't exist").waitFor();
});

describe('several servers', () => {
  let other: World;
  beforeAll(async () => {
    // A second server with its own store and address, needed because the sign-ins below must be
    // told apart by where they are sent.
    other = await openWorld({ data: 'empty' });
  });
  afterAll(() => other?.close());

  // The key is handed over as an argument, because the inner function runs in the browser and
  // can't see variables of the test. A missing entry gives null.
  const stored = (page: Page, key: string) =>
    page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null'), key);

  test('a further login takes over only once its server has accepted it', async () => {
    const page = await world.open();
    const sent: string[] = [];
    // Notes origin and token of each request from before the sign-in on, so that none is missed. A
    // request without the header is noted with "undefined" in place of the token.
    page.on('request', (request) => {
      sent.push(`${new URL(request.url()).origin} ${request.headers().authorization?.replace('Bearer ', '')}`);
    });
    await world.signIn(page, 'tom', '/manage-logins');
    await page.getByText('ACTIVE').waitFor();
    const token = await stored(page, 'security.jwt');

    await page.getByRole('button', { name: 'Add additional login' }).click();
    // The blanks around the address must not reach the storage: further down it is compared with
    // the bare address.
    await page.getByLabel('Server address').fill(` ${other.address} `);
    await logIn(page, 'marta', 'wrong');
    await page.getByText('Wrong user name or password').waitFor();
    // After the refusal both address and token are still those of the first login, so a failed
    // attempt costs nobody the session at hand.
    expect(await stored(page, 'api.address')).toBe(world.address);
    expect(await stored(page, 'security.jwt')).toBe(token);

    await logIn(page, 'marta');
    await page.getByRole('link', { name: 'marta' }).waitFor();
    expect(await stored(page, 'api.address')).toBe(other.address);
    // Neither server ever hears of the other one's sign-in.
    await page.waitForLoadState('networkidle');
    // The list has to contain the allowed pair first, or the two checks for forbidden pairs would
    // also pass on a list that recorded nothing. By now the stored token is the one from the other
    // server.
    expect(sent).toContain(`${world.address} ${token}`);
    expect(sent).not.toContain(`${other.address} ${token}`);
    expect(sent).not.toContain(`${world.address} ${await stored(page, 'security.jwt')}`);

    await page.getByRole('button', { name: /tom$/ }).first().click();
    await page.getByRole('link', { name: 'tom' }).waitFor();
    expect(await stored(page, 'api.address')).toBe(world.address);

    // The other server does not know the stored sign-in any more.
    await page.evaluate(() => {
      const logins: { token: string }[] = JSON.parse(localStorage.getItem('activeLogins') ?? '[]');
      // The further login was added last, so this is the one of marta. Replacing the last four
      // characters of its token keeps the length but makes the server refuse it.
      const last = logins[logins.length - 1];
      last.token = `${last.token.slice(0, -4)}abcd`;
      localStorage.setItem('activeLogins', JSON.stringify(logins));
    });
    await page.reload();
    await page
      .getByRole('button', { name: /marta$/ })
      .first()
      .click();
    // A refused token leads to the form with the name filled in, and the login that was active
    // stays active until the new one is accepted.
    await expect.poll(() => page.getByLabel('Username').inputValue()).toBe('marta');
    expect(await stored(page, 'security.jwt')).toBe(token);

    // Anybody's link may lead there, so it asks.
    await page.goto('about:blank');
    await page.goto(`${world.url}#/auth/logout`);
    await page.getByRole('button', { name: 'Cancel' }).click();
    await page.getByRole('link', { name: 'tom' }).click();
    await page.getByRole('button', { name: 'Logout' }).click();
    await isAt(page, '/auth/login');
    const logins: { username: string; token: string }[] = await stored(page, 'activeLogins');
    // Logging out empties the tokens of both logins, also that of the other server, but keeps the
    // names and their order for the next sign-in.
    expect(logins.map(({ username, token }) => [username, token])).toEqual([
      ['tom', ''],
      ['marta', ''],
    ]);
  });
});

test('a token in the address counts only after the own sign-on button', async () => {
  const { server } = world;
  // The provider is written straight into the store before the page opens, with no person's
  // claims. It stays there for the tests that follow, and its button below reads "Team Account".
  server.store.transaction(() =>
    create({ ...server, claims: null, address: '' }, 'SsoProvider', { name: 'team-account' }),
  );
  const page = await world.open();
  await world.signIn(page, 'tom');
  const token = await page.evaluate(() => JSON.parse(localStorage.getItem('security.jwt') ?? ''));
  // The token is kept in the test and taken out of the storage, so only the address can offer it.
  // The entry holds JSON, hence the quotes: text of no length could not be parsed.
  await page.evaluate(() => localStorage.setItem('security.jwt', '""'));

  await page.goto(`${world.url}?token=${token}`);
  await page.getByLabel('Username').waitFor();
  // Gives a sign-in by the token time to happen. Checking at once would pass even if the page were
  // about to accept it.
  await page.waitForLoadState('networkidle');
  await isAt(page, '/auth/login');

  await page.getByRole('button', { name: 'Login with Team Account' }).click();
  await page.getByRole('button', { name: /Aiko Moriya/ }).click();
  await isAt(page, '/home');
  // The way over the button also brings a token back, and it must not stay in the address, where
  // it would be copied and kept in the history.
  expect(new URL(page.url()).search).toBe('');
});

test('unsaved changes are never left without a question', async () => {
  const page = await world.open();
  await world.signIn(page, 'sven', '/home');
  await page.getByRole('link', { name: 'sven' }).click();
  await page.getByLabel('Name', { exact: true }).fill('Sven H.');
  // Each way out starts from the same unsaved change, since cancelling keeps the text. An entry
  // that really left the page would therefore spoil the rounds after it.
  for (const leave of [
    () => page.getByRole('link', { name: 'Home' }).click(),
    () => page.goBack(),
    () => page.getByRole('button', { name: 'Logout' }).click(),
    // An address that is typed into the same tab.
    () => page.evaluate(() => location.assign('#/home')),
    // A link that the desktop window was given.
    () => page.evaluate(() => dispatchEvent(new CustomEvent('velmora-link', { detail: '/home', cancelable: true }))),
    async () => {
      await page.getByRole('link', { name: 'sven' }).focus();
      await page.keyboard.press('ArrowRight');
      await page.getByText('Clear Cache / Reload').click();
    },
  ]) {
    await leave();
    await page.getByText('You have unsaved changes. Are you sure?').waitFor();
    // The form may have a Cancel of its own, so the last one on the page is taken, which belongs
    // to the question.
    await page.getByRole('button', { name: 'Cancel' }).last().click();
    // The question has to be gone before the next round, or that round would find this one and
    // prove nothing.
    await page.getByText('You have unsaved changes').waitFor({ state: 'detached' });
    expect(await page.getByLabel('Name', { exact: true }).inputValue()).toBe('Sven H.');
    // Going back or assigning an address changes the hash before the question is answered, so the
    // old path returns a moment later. The pattern leaves the end open for a query.
    await expect.poll(() => pathOf(page)).toMatch(/^\/profile/);
  }
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('All changes saved!').waitFor();
  expect(world.server.store.where('Person', 'username', 'sven')[0].name).toBe('Sven H.');
  // The same link that asked in the loop now leads on at once, because saving has left nothing to
  // lose.
  await page.getByRole('link', { name: 'Home' }).click();
  await isAt(page, '/');
});

/** All answers that the machine keeps for the next start. */
const kept = (page: Page) =>
  page.evaluate(async () => {
    // Turns a database request into a promise, so that opening and reading can be awaited one
    // after the other.
    const result = <Value>(request: IDBRequest<Value>) =>
      new Promise<Value>((resolve) => {
        request.onsuccess = () => resolve(request.result);
      });
    const database = await result(indexedDB.open('velmora-cache'));
    const texts = await result(database.transaction('texts').objectStore('texts').getAll());
    return texts.join();
  });

test('what is kept on the machine for the next start holds no secrets', async () => {
  const page = await world.open();
  // A team's server answers the secret, which this one forgets.
  await page.route('**/graphql', async (route) => {
    const response = await route.fetch();
    // The replacement works on the raw text and leaves answers without this field as they are.
    // From here on the page receives the secret with each answer that has the field.
    const body = (await response.text()).replaceAll('"clientSecret":null', '"clientSecret":"nadias-secret"');
    await route.fulfill({ response, body });
  });
  await world.signIn(page, 'nadia', '/profile');
  const secret = page.getByLabel('Client secret');
  await page.getByRole('button', { name: 'Show credentials' }).click();
  await page.getByLabel('Company (Client ID)').fill('nadias-company');
  await secret.fill('nadias-secret');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('All changes saved!').waitFor();
  await page.reload();
  // The company comes from the same form as the secret. Once it has been kept, the absence of the
  // secret means it was left out, not that nothing was written yet.
  await expect.poll(() => kept(page)).toContain('nadias-company');
  expect(await kept(page)).not.toContain('nadias-secret');

  await page.waitForLoadState('networkidle');
  // Hidden twice, the page has nothing new to write the second time, but when that was.
  const written = await page.evaluate(async () => {
    const keys: unknown[] = [];
    const { put } = IDBObjectStore.prototype;
    // This must be a plain function, since the store arrives as its "this" and is passed on to the
    // original. The key is noted first, and the write goes ahead unchanged.
    IDBObjectStore.prototype.put = function (value, key) {
      keys.push(key);
      return put.call(this, value, key);
    };
    // A property on the document itself hides the browser's own, so the page believes it is out of
    // sight at both events.
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' });
    for (let i = 0; i < 2; i++) {
      // Empties the same array at the start of each round, so what is returned belongs to the
      // second round alone. The first one writes whatever was still outstanding.
      keys.length = 0;
      document.dispatchEvent(new Event('visibilitychange'));
      // What is said about all of them is written last.
      while (!keys.includes('queries')) await new Promise((resolve) => setTimeout(resolve, 10));
    }
    return keys;
  });
  expect(written).toEqual(['queries']);

  // Another save must not delete what was left out.
  await page.getByRole('button', { name: 'Show credentials' }).click();
  // The kept copy lacks the secret, so the field has to be filled from the server's answer. An
  // empty field here would be saved as such.
  await expect.poll(() => secret.inputValue()).toBe('nadias-secret');
});

test('the window says when the server is gone, and shows what it knows', async () => {
  const page = await world.open();
  await world.signIn(page, 'aiko');
  await page
    .getByRole('button', { name: /Free Practice 2/ })
    .first()
    .waitFor();
  // This has to come before the server is cut off, because the reload below can show only what is
  // on the machine by then.
  await keepShown(page);
  await page.route('**/graphql', (route) => route.abort());
  // The page talks to the server by requests and by a socket. Both have to be cut, or it would
  // still be connected by one of them.
  await page.routeWebSocket('**/graphql', (socket) => socket.close());
  await page.reload();
  await page.getByText('No connection').waitFor();
  await page
    .getByRole('button', { name: /Free Practice 2/ })
    .first()
    .waitFor();

  // From midnight on it asks for other days.
  const tomorrow = await page.context().newPage();
  await tomorrow.routeWebSocket('**/graphql', (socket) => socket.close());
  await tomorrow.route('**/graphql', (route) => route.abort());
  // Hour 24 rolls over to the next day: on the 5th this gives half past midnight on the 6th. The
  // time is fixed before the page loads, so its first queries already use it.
  await tomorrow.clock.setFixedTime(new Date().setHours(24, 30));
  await tomorrow.goto(`${world.url}#/home`);
  await tomorrow
    .getByRole('button', { name: /Free Practice 2/ })
    .first()
    .waitFor();

  // A server that doesn't answer holds nobody up who loads the page anew.
  await page.unroute('**/graphql');
  // A handler that does nothing leaves the requests hanging, unlike the abort before, which failed
  // them at once.
  await page.route('**/graphql', () => {});
  await page.getByRole('link', { name: 'aiko' }).focus();
  await page.keyboard.press('ArrowRight');
  // The wait for the load begins before the click, since a quick reload could otherwise be over
  // before anybody listens.
  await Promise.all([page.waitForEvent('load'), page.getByText('Clear Cache / Reload').click()]);
});

test('the menu tells how long the session on the screen still runs', async () => {
  const { store } = world.server;
  const [session] = store.where('Session', 'name', 'Free Practice 2');
  const [run] = store.where('RunSheet', 'sessionID', session._id);
  const page = await world.open();
  // Written before the sign-in, so that the setting is there when the menu is drawn.
  await page.evaluate(() => localStorage.setItem('session.showSessionTimeRemaining', 'true'));
  // The run is named in the address and nobody has picked a session, so the time can come only
  // from what this screen shows.
  await world.signIn(page, 'tom', `/protocol/dashboard?run=${run._id}`);
  const left = page.getByRole('complementary').getByText(/^\d+h \d+m \d+s$/);
  await left.waitFor();
  // Nothing is selected for the other pages.
  await page.getByRole('link', { name: 'Home' }).click();
  // Once the menu says that nothing is selected, the count below can't catch the time of the page
  // just left.
  await page.getByLabel('No session selected').waitFor();
  expect(await left.count()).toBe(0);
});

test('two windows keep their own selection, and share one sign-in', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom');
  // Both pages share the local storage and with it the sign-in, while each tab has a session
  // storage of its own, where its selection is kept.
  const second = await page.context().newPage();
  await second.goto(`${world.url}#/home`);
  await page
    .getByRole('button', { name: /Free Practice 1/ })
    .first()
    .click();
  await second
    .getByRole('button', { name: /Free Practice 2/ })
    .first()
    .click();
  await isAt(page, '/protocol/runsheets');
  await isAt(second, '/protocol/runsheets');
  // The car is chosen a moment later, by the page itself.
  const shown = (one: Page) =>
    one.evaluate(() => JSON.parse(sessionStorage.getItem('runsheet.mainviewSelections') ?? '{}').sessionID);
  const before = await shown(page);
  // Without this a missing selection in one window would pass as a different one.
  expect(before).toBeTruthy();
  expect(before).not.toBe(await shown(second));
  await page.reload();
  await page.getByRole('link', { name: 'Run Sheet', exact: true }).waitFor();
  // The second window chose last, so a selection taken from the shared storage would now be the
  // wrong one.
  expect(await shown(page)).toBe(before);

  await page.evaluate(() => {
    location.hash = '/auth/logout';
  });
  // The logout is opened by a fresh start of the page, and the button is sought inside the dialog,
  // as the screen behind may have one too.
  await page.reload();
  await page.getByRole('dialog').getByRole('button', { name: 'Logout' }).click();
  await isAt(page, '/auth/login');
  // Nothing is done in the second window: it has to notice by itself both that the sign-in ended
  // and, below, that somebody else has signed in.
  await isAt(second, '/auth/login');
  await logIn(page, 'marta');
  await second.getByRole('link', { name: 'marta' }).waitFor();
});
