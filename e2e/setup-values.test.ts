/*
 * Enters values on setup sheets in real browser pages and checks what becomes of them in the
 * server's store, in other pages, in later runs and in the parts fitted to the car. A test picks
 * its setup with `setupsOfSession`, prepares records with `change`, lets `layOut` put the needed
 * fields on the sheet, and only then opens a page and writes through `field`. All tests share one
 * world that is not reset, so a later one starts from what the earlier ones left in the store.
 * Writes arrive late, which is why most results are polled.
 */
import { groupBy } from 'es-toolkit';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { place as placeIn } from '../server/operations/part-places.ts';
import type { Stored } from '../server/store.ts';
import { create, update } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/** Changes something on the server that no window has asked for. */
function change(work: (context: Parameters<typeof update>[0]) => void) {
  const { server } = world;
  // All that `work` writes falls into one transaction of the store. `world.server` is read at each
  // call, so it is the present server also after a restart.
  server.store.transaction(() => work({ ...server, claims: null, address: '' }));
}

/** The setups that a car is driven with in the session with most runs, in their order. */
function setupsOfSession(): Stored[] {
  const { store } = world.server;
  // The key holds session and contestant, so two cars in the same session don't mix their runs.
  const byCar = groupBy(store.all('RunSheet'), ({ sessionID, contestantID }) => `${sessionID} ${contestantID}`);
  const [runs] = Object.values(byCar).sort((a, b) => b.length - a.length);
  const inOrder = runs.toSorted((a, b) => a.NRunTiming - b.NRunTiming);
  // A run whose setup isn't found adds nothing, so the list may be shorter than the runs. Two runs
  // with the same setup would give it twice.
  return inOrder.flatMap(({ setupID }) => store.get('CarSetup', setupID) ?? []);
}

/** Shows these values to everybody, whatever layout they had. */
function layOut({ chassisSpecID }: Stored, keys: string[]) {
  const item = (fieldKey: string) => ({ items: [{ type: 'INPUT', fieldKey, colSpan: 1 }] });
  const groups = [{ rows: keys.map(item) }];
  const blocks = [{ x: 0, y: 0, width: 6, height: 1, tabs: [{ title: 'Values', type: 'CUSTOM', groups }] }];
  const layouts = world.server.store.where('SetupSheetStyle', 'chassisSpecID', chassisSpecID);
  change((context) => {
    // The layouts belong to the chassis specification, so the sheets of its other setups change
    // too. Types other than FULL keep their blocks.
    for (const { _id, type } of layouts) if (type === 'FULL') update(context, 'SetupSheetStyle', _id, { blocks });
  });
}

async function openSetup(person: 'tom' | 'marta' | 'admin', { _id }: Stored) {
  const page = await world.open();
  await world.signIn(page, person, `/setupsheets/${_id}`);
  return page;
}

const field = (page: Page, name: string) => page.getByTestId(`setupsheetfield-${name}`);

test('two people change one setup while the server is restarted, also the same list, and nothing is lost', async () => {
  const [setup] = setupsOfSession();
  const { store } = world.server;
  const [wing] = store.get('AnySpecification', setup.aeroPackage.specificationID)?.aeroElementSpecIDs ?? [];
  const [disc] = store.get('AnySpecification', setup.chassisSpecID)?.customSpecIDs ?? [];
  let flap = '';
  change((context) => {
    // The copy must not bring its `_id` along, as it is to be a specification of its own. The rest
    // stays the same, so both wings have the same steps.
    const { _id, ...spec } = store.get('AnySpecification', wing) as Stored;
    flap = create(context, 'AnySpecification', { ...spec, name: 'Flap' })._id;
    update(context, 'AnySpecification', setup.aeroPackage.specificationID, { aeroElementSpecIDs: [wing, flap] });
  });
  const adjuster = (index: number) => `frontLeft.damper.adjusters.${index}.value`;
  // A wing is addressed by its specification, not by its index as an adjuster is, so the path
  // doesn't depend on the order of the list.
  const position = (id: string) => `aeroPackage.aeroElements[specificationID=${id}].position`;
  const discAt = (place: string) => `spec.${disc}.adjustables.0.${place}`;
  layOut(setup, [
    ...['frontLeft.damper.specification', 'mBallasts.nose', 'mBallasts.tail', 'aero.Rear wing.positions'],
    ...['aero.Flap.positions', 'frontLeft.aCamber', 'frontRight.aCamber', discAt('FRONT_LEFT'), discAt('FRONT_RIGHT')],
  ]);
  // The two never write the same value, but always neighbours: adjusters 0 and 2 of one list, nose
  // and tail, left and right, wing and flap. So the end value of each field is certain, and a
  // write that replaced the whole list would show as a loss.
  const writers = [
    {
      person: 'tom',
      texts: [adjuster(0), 'mBallasts.nose', 'frontLeft.aCamber', discAt('FRONT_LEFT')],
      wing: position(wing),
    },
    {
      person: 'admin',
      texts: [adjuster(2), 'mBallasts.tail', 'frontRight.aCamber', discAt('FRONT_RIGHT')],
      wing: position(flap),
    },
  ] as const;
  const pages = await Promise.all(writers.map(({ person }) => openSetup(person, setup)));
  // Both sheets have to be there before the writing starts, because the server goes away during
  // it.
  await Promise.all(pages.map((page) => field(page, adjuster(0)).waitFor()));

  // More than 4 rounds won't do: the options of a wing count from 0, so option 4 is position 7,
  // its last step.
  const rounds = 4;
  async function write(page: Page, { texts, wing }: (typeof writers)[number]) {
    for (let round = 1; round <= rounds; round++) {
      // Filling the next field takes the focus from the one before. Only the last one needs the
      // Tab.
      for (const name of texts) await field(page, name).fill(String(round));
      await page.keyboard.press('Tab');
      // The steps of both wings are 3 to 7.
      await field(page, wing).selectOption({ value: String(round) });
    }
  }
  // The restart runs beside the writing, so some of the values are typed while no server may be
  // there to take them.
  await Promise.all([world.restartServer(1000, true), ...pages.map((page, at) => write(page, writers[at]))]);

  const fields = writers.flatMap(({ texts, wing }) => [...texts, wing]);
  for (const page of pages) {
    // Each page is asked for the fields of both writers, so it must also have received what the
    // other one wrote.
    const shown = () => Promise.all(fields.map(async (name) => [name, Number(await field(page, name).inputValue())]));
    await expect.poll(shown).toEqual(fields.map((name) => [name, rounds]));
  }
  // The store is fetched anew, since `store` was taken before the restart. Adjusters 1 and 3,
  // which nobody touched, must still be 12 and 6. Lists have to match in length too, so there are
  // exactly two wings, both at 3 + 4 = 7.
  await expect
    .poll(() => world.server.store.get('CarSetup', setup._id))
    .toMatchObject({
      frontLeft: { damper: { adjusters: [{ value: rounds }, { value: 12 }, { value: rounds }, { value: 6 }] } },
      mBallasts: { ...setup.mBallasts, nose: rounds, tail: rounds },
      aeroPackage: { aeroElements: [wing, flap].map((id) => ({ specificationID: id, position: 3 + rounds })) },
    });
  const discs = world.server.store.where('PartInstance', 'parentID', setup.chassisAssemblyID);
  for (const readingLocation of ['FRONT_LEFT', 'FRONT_RIGHT']) {
    const instance = discs.find((one) => one.specificationID === disc && one.readingLocation === readingLocation);
    // The discs are stored in thousandths of what is typed: 4 becomes 0.004. Each side has a part
    // instance of its own.
    expect(instance?.measurements).toMatchObject([{ idx: 0, value: rounds / 1000 }]);
  }
});

test('what is forwarded reaches the later runs of the session, but no locked setup and no other team', async () => {
  const [first, ...later] = setupsOfSession();
  layOut(first, ['frontLeft.aToe', 'frontLeft.damper.specification', 'frontLeft.spring.specification']);
  // The session needs at least four setups. The free one comes after both exceptions, so
  // forwarding must pass over them and not stop there.
  const [locked, others, free] = later;
  expect(free).toBeTruthy();
  change((context) => {
    const teamID = create(context, 'Team', { name: 'Another team' })._id;
    update(context, 'CarSetup', locked._id, { isLocked: true });
    update(context, 'CarSetup', others._id, { teamID });
  });
  const page = await openSetup('marta', first);
  await field(page, 'frontLeft.aToe').fill('0.5');
  await field(page, 'frontLeft.damper.adjusters.1.value').fill('17');
  // `selectOption` returns the values it has chosen, here the ID of the new spring's
  // specification.
  const [spring] = await field(page, 'frontLeft.spring.specificationID').selectOption({ index: 1 });
  await page.keyboard.press('Tab');

  const stateOf = ({ _id }: Stored) => {
    const { aToe, damper, spring } = world.server.store.get('CarSetup', _id)?.frontLeft ?? {};
    return [aToe, damper.adjusters[1].value, spring.specificationID];
  };
  const before = [locked, others].map(stateOf);
  // The angle is typed in degrees and stored in radians: 0.5 becomes about 0.008727. It is
  // compared with a tolerance, as the last digits may differ.
  const expected = [expect.closeTo((0.5 * Math.PI) / 180, 9), 17, spring];
  await expect.poll(() => [first, free].map(stateOf)).toEqual([expected, expected]);
  expect([locked, others].map(stateOf)).toEqual(before);
});

test('a part is chosen for a spring, and goes with it; parts of a group get another specification', async () => {
  const { store } = world.server;
  const setup = setupsOfSession()[0];
  const spec = store.get('AnySpecification', setup.chassisSpecID) as Stored;
  const [groupID] = spec.specificationGroupIDs;
  layOut(setup, [
    ...['frontLeft.spring.specification', 'part.springSpecs.FRONT_LEFT.select', 'customSimulationPayload'],
    ...[`specGroup.${groupID}.specification`, `specGroup.${groupID}.adjustables.0.FRONT_LEFT`, 'mBallasts.nose'],
  ]);
  change((context) => {
    // The part has the specification of the spring that is fitted now, and the teams of the person
    // who opens the sheet.
    const specificationID = store.get('CarSetup', setup._id)?.frontLeft.spring.specificationID;
    const teamIDs = store.where('Person', 'username', 'tom').map(({ teamID }) => teamID);
    create(context, 'Part', { reference: 'SP-07', specificationID, teamIDs, partStatus: { active: true } });
  });
  const partsAt = (isMeant: (part: Stored) => boolean) =>
    store.where('PartInstance', 'parentID', setup.chassisAssemblyID).filter(isMeant);
  // Gives the places where the part is fitted, so an empty list means that it is nowhere on the
  // car.
  const springs = () =>
    partsAt(({ partID }) => store.get('Part', partID)?.reference === 'SP-07').map((one) => one.readingLocation);
  const page = await openSetup('tom', setup);

  // The run has driven without this part.
  const question = page.getByTestId('correction');
  const part = page.getByRole('combobox', { name: 'part.springSpecs.FRONT_LEFT.select' });
  const ballast = field(page, 'mBallasts.nose');
  // It comes while its person is in the middle of the next value.
  let isTyping = false;
  await page.route(/graphql/, async (route) => {
    // Holds back the mileage query until the typing has begun. Otherwise the answer could be there
    // before, and the test would not show that a question waits. Other requests pass at once.
    if (route.request().postData()?.includes('query GetMileageSummaryData'))
      await expect.poll(() => isTyping).toBe(true);
    await route.continue();
  });
  // Cancel comes first because it must leave everything as it was, so the second round starts from
  // the same state. A button is found by a part of its name.
  for (const answer of ['Cancel', 'Correct th']) {
    await part.click();
    await page.getByRole('option', { name: 'SP-07' }).click();
    await ballast.fill('1');
    isTyping = true;
    // The keys go on from the 1 that is already in the field and make it 12.75. At 400 ms each
    // they take about 1.6 seconds, time enough for the question to arrive too early.
    await page.keyboard.type('2.75', { delay: 400 });
    expect(await question.count()).toBe(0);
    await page.keyboard.press('Tab');
    await question.getByRole('button', { name: answer }).click();
    expect(await ballast.inputValue()).toBe('12.75');
    await question.waitFor({ state: 'detached' });
    // Set back for the next round, or its query would pass before anybody types.
    isTyping = false;
    if (answer === 'Cancel') expect(springs()).toEqual([]);
  }
  // `isTyping` is false from here on, so a further mileage query would be held up in vain.
  await page.unroute(/graphql/);
  await expect.poll(springs).toEqual(['FRONT_LEFT']);

  const group = page.getByRole('combobox', { name: `specGroup.${groupID}.specification` });
  await group.selectOption({ index: 2 });
  const chosen = await group.inputValue();
  const value = field(page, `specGroup.${groupID}.adjustables.0.FRONT_LEFT`);
  await value.fill('5');
  await page.keyboard.press('Tab');
  const ofGroup = () => partsAt(({ specificationGroupID }) => specificationGroupID === groupID);
  // One choice for the group changes all four of its part instances.
  await expect.poll(() => ofGroup().map((one) => one.specificationID)).toEqual(Array(4).fill(chosen));
  // Unlike the discs, this value is stored as it is typed: 5 stays 5.
  const measured = () =>
    partsAt(({ specificationID, readingLocation }) => specificationID === chosen && readingLocation === 'FRONT_LEFT')
      .flatMap(({ measurements }) => measurements ?? [])
      .map((one) => one.value);
  await expect.poll(measured).toContain(5);

  // Somebody who comes back is asked again, and keeps part and specification without an answer.
  await page.reload();
  const spring = field(page, 'frontLeft.spring.specificationID');
  const fitted = store.get('CarSetup', setup._id)?.frontLeft.spring.specificationID;
  await expect.poll(() => spring.inputValue()).toBe(fitted);
  await spring.selectOption({ index: 2 });
  await question.getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(() => spring.inputValue()).toBe(fitted);
  await expect.poll(() => store.get('CarSetup', setup._id)?.frontLeft.spring.specificationID).toBe(fitted);
  expect(springs()).toEqual(['FRONT_LEFT']);
  await spring.selectOption({ index: 2 });
  await question.getByRole('button', { name: 'Correct th' }).click();
  // The part belongs to the former specification, so it leaves its place when the spring is really
  // changed.
  await expect.poll(springs).toEqual([]);
  expect(store.get('CarSetup', setup._id)?.frontLeft.spring.specificationID).toBe(await spring.inputValue());

  const payload = field(page, 'customSimulationPayload');
  const stored = () => store.get('CarSetup', setup._id)?.customSimulationPayload;
  // The second text lacks `laps`, which must then be gone: the payload is replaced as a whole, not
  // merged.
  for (const text of ['{"aero":{"drag":1.2},"laps":[3]}', '{"aero":{"drag":1.3}}']) {
    await payload.fill(text);
    await page.keyboard.press('Tab');
    await expect.poll(stored).toEqual(JSON.parse(text));
  }
  // Text that is no complete JSON only marks the field. The last valid payload stays in the store.
  await payload.fill('{"aero":');
  await page.keyboard.press('Tab');
  await expect.poll(() => payload.getAttribute('aria-invalid')).toBe('true');
  expect(stored()).toEqual({ aero: { drag: 1.3 } });
});

test('who chooses another damper, spring or aero package by mistake has all back with the former', async () => {
  const { store } = world.server;
  const setup = setupsOfSession()[0];
  layOut(setup, ['frontLeft.damper.specification', 'frontLeft.spring.specification', 'aeroPackage.specification']);
  const places = ['damper', 'spring'] as const;
  const partIDs: string[] = [];
  change((context) => {
    for (const place of places) {
      const { specificationID } = setup.frontLeft[place];
      const partID = create(context, 'Part', { reference: place, specificationID, partStatus: { active: true } })._id;
      partIDs.push(partID);
      const where = { specificationID, readingLocation: 'FRONT_LEFT' };
      const { _id } = placeIn(context, setup.chassisAssemblyID, where);
      update(context, 'PartInstance', _id, { partID, measurements: [{ idx: 0, value: 3 }] });
    }
    for (const { _id } of store.where('AnySpecification', 'name', 'Norvik N4 short'))
      update(context, 'AnySpecification', _id, { damperAdjusters: [{ name: 'Preload' }] });
    // It can be chosen again, though nobody is offered it any more.
    update(context, 'AnySpecification', setup.frontLeft.spring.specificationID, { decommissioned: true });
  });
  const parts = () => partIDs.flatMap((partID) => store.where('PartInstance', 'partID', partID));
  const fitted = () => {
    const { frontLeft, aeroPackage } = store.get('CarSetup', setup._id) as Stored;
    // The `_id` is left out, so a part that comes back in a new record at the same place, with its
    // measurements, counts as the same.
    const built = parts().map(({ _id, ...part }) => part);
    return { damper: frontLeft.damper, spring: frontLeft.spring, aeroPackage, built };
  };
  // Taken after the parts are placed and before a page is open, so it is the state that each
  // return to the former choice must reach.
  const before = fitted();
  const page = await openSetup('marta', setup);

  for (const place of places) {
    const select = field(page, `frontLeft.${place}.specificationID`);
    const former = setup.frontLeft[place].specificationID;
    await expect.poll(() => select.inputValue()).toBe(former);
    await select.selectOption(place === 'damper' ? { label: 'Norvik N4 short' } : { index: 2 });
    // Makes sure that the option at this index isn't the former one, or nothing would be tested.
    expect(await select.inputValue()).not.toBe(former);
    // The run has driven with these parts. Who corrects it is asked once.
    if (place === 'damper') await page.getByTestId('correction').getByRole('button', { name: 'Correct th' }).click();
    // Only the part of the changed place goes. The other stays, and as each round restores its
    // own, one is left in both rounds.
    await expect.poll(() => parts().length).toBe(1);
    // The new damper's adjuster was given a name only, so any value found here would come from the
    // former damper.
    if (place === 'damper') expect(JSON.stringify(fitted().damper.adjusters)).not.toContain('value');
    await select.selectOption(former);
    await expect.poll(fitted).toEqual(before);
  }
  const aero = field(page, 'aeroPackage.specificationID');
  const former = setup.aeroPackage.specificationID;
  await expect.poll(() => aero.inputValue()).toBe(former);
  await aero.selectOption('');
  // The elements have to be gone before the former package is chosen, or the last comparison could
  // succeed on a state that never changed.
  await expect.poll(() => fitted().aeroPackage?.aeroElements).toBeUndefined();
  await aero.selectOption(former);
  await expect.poll(fitted).toEqual(before);
});
