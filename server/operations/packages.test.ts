/*
 * Checks the package operations through queries, each test in a store that it opens itself. The
 * first two tests take one pair of setups and let `createPackage` find what differs; the other two
 * write their items by hand, to settle publishing, chassis versions and the places of damper
 * adjusters. Records go in by `add` and come back by `get`, so what counts is what was stored, not
 * only what a query answers. Publishing and deleting depend on who is signed in, hence the calls
 * of `signIn` before them.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

/** Two setups of one chassis that differ in all that a package can carry. */
function addSetups({ add }: ReturnType<typeof openStore>, contestants = ['a', 'a']) {
  const element = (record: Fields) => add('AnySpecification', record);
  const [soft, hard] = ['soft', 'hard'].map((name) => element({ type: 'ELASTIC', elasticType: 'SPRING', name }));
  // The elastic type decides the key: this one at the rear is chosen as
  // "rear.torsionBar.specification", a spring as "rear.spring.specification".
  const bar = element({ type: 'ELASTIC', elasticType: 'TORSION_BAR', name: 'bar' });
  const [gear, longGear] = ['13/37', '14/37'].map((name) => element({ type: 'GEAR', gearType: 'STANDARD', name }));
  const [disc, duct] = ['disc', 'duct'].map((name) => element({ type: 'CUSTOM', name }));
  // Both wings share a name and so the key "aero.Wing.positionNames", and both setups put them at
  // P5. That is an item all the same, because with another aero package the baseline's "aero."
  // keys are dropped before the two are compared.
  const [wing, otherWing] = ['Wing', 'Wing'].map((name) =>
    element({ type: 'AERO_ELEMENT', name, positions: [4, 5], positionNames: ['P4', 'P5'] }),
  );
  const [sprint, wet] = [wing, otherWing].map((one) => element({ type: 'AERO_PACKAGE', aeroElementSpecIDs: [one] }));
  const groupID = add('SpecificationGroup', { name: 'Pump' });
  const pumps = ['a', 'b'].map((name) =>
    element({ type: 'CUSTOM', name, readingsRequired: 'FRONT_REAR', specificationGroupID: groupID }),
  );
  // Applying refuses a specification that the chassis does not have, so whatever the setups are
  // built of has to be listed here.
  const chassisSpecID = element({
    type: 'CHASSIS',
    springSpecIDs: [soft, hard],
    torsionBarSpecIDs: [bar],
    powertrain: { gearSpecIDs: [gear, longGear] },
    customSpecIDs: [disc, duct, ...pumps],
    aeroPackageSpecIDs: [sprint, wet],
  });
  // Each call adds another part. The same specification at the same place therefore still counts
  // as a change of the part, as with the soft spring at the front right.
  const part = (specificationID: string) => add('Part', { specificationID });
  const build = (record: Fields, parts: Fields[]) => {
    const chassisAssemblyID = add('AnyAssembly', { type: 'CHASSIS' });
    for (const one of parts) add('PartInstance', { parentID: chassisAssemblyID, ...one });
    return add('CarSetup', { chassisSpecID, chassisAssemblyID, ...record });
  };
  const at = (readingLocation: string, specificationID: string, more: Fields = {}) => ({
    readingLocation,
    specificationID,
    partID: part(specificationID),
    ...more,
  });
  // The wings know the name P5, so the package carries the name and not the number 5.
  const aero = (specificationID: string, element: string) => ({
    specificationID,
    aeroElements: [{ specificationID: element, position: 5, positionName: 'P5' }],
  });
  // The same for both setups: 301 + 299 + 311 + 309 is 1220 as well, the front stays at 600 and
  // the diagonal at 610. These have to come along with the changed wheel weights although they do
  // not differ themselves.
  const totals = { mCarTotal: 1220, rCarCross: 610 / 1220, rWeightF: 600 / 1220 };
  // The one part that is in both cars. Only its measurement differs there, 0.03 against 0.028, so
  // the adjustable is an item and the part is not.
  const shared = part(disc);
  // The ride height, the duct and the reading "used" are only in this setup. They become items
  // with null, which must clear them when the package is applied.
  const baseline = build(
    {
      contestantID: contestants[0],
      title: 'dry',
      setupInfo: 'dry',
      aeroPackage: aero(sprint, wing),
      frontLeft: {
        hRide: 0.05,
        spring: { specificationID: soft },
        damper: { adjusters: [{ value: 1 }, { value: 2 }] },
      },
      frontRight: { spring: { specificationID: soft } },
      rear: { spring: { specificationID: soft } },
      powertrainCentral: { gears: [{ gearNumber: '1', specificationID: gear }], differentialConfigName: '45/60' },
      massTeam: { mCarFL: 300, mCarFR: 300, mCarRL: 310, mCarRR: 310, ...totals },
    },
    [
      at('FRONT_LEFT', soft),
      at('FRONT_RIGHT', soft),
      { readingLocation: 'FRONT', specificationID: disc, partID: shared, measurements: [{ idx: 0, value: 0.03 }] },
      at('REAR', disc, { measurements: [{ idx: 0, stringValue: 'used' }] }),
      at('SINGLE', duct),
    ],
  );
  // Gear R and the pumps are only in this one. Both pumps come under the one key of their group,
  // which works because front and rear have the same specification.
  const candidate = build(
    {
      contestantID: contestants[1],
      title: 'wet',
      setupInfo: 'wet',
      aeroPackage: aero(wet, otherWing),
      frontLeft: { spring: { specificationID: hard }, damper: { adjusters: [{ value: 1 }, { value: 7 }] } },
      frontRight: { spring: { specificationID: soft } },
      rear: { spring: { specificationID: bar } },
      powertrainCentral: {
        gears: [
          { gearNumber: '1', specificationID: longGear },
          { gearNumber: 'R', specificationID: gear },
        ],
        differentialConfigName: '40/55',
      },
      massTeam: { mCarFL: 301, mCarFR: 299, mCarRL: 311, mCarRR: 309, ...totals },
    },
    [
      at('FRONT_LEFT', hard),
      at('FRONT_RIGHT', soft),
      { readingLocation: 'FRONT', specificationID: disc, partID: shared, measurements: [{ idx: 0, value: 0.028 }] },
      at('REAR', disc),
      ...['FRONT', 'REAR'].map((place) => at(place, pumps[1], { specificationGroupID: groupID })),
    ],
  );
  return { baseline, candidate, hard, chassisSpecID, groupID };
}

test('a package that was made from two setups makes the second out of the first', async () => {
  const opened = openStore();
  const { ask, get } = opened;
  const { baseline, candidate, hard, groupID } = addSetups(opened);
  // Runs twice: before applying for the items, and after it to see that no difference is left.
  const make = () =>
    ask(
      'createPackage',
      { baselineSetupID: baseline, candidateSetupID: candidate, name: 'p' },
      '{ _id items { path value } }',
    );
  const made = await make();
  const paths: string[] = made.items.map(({ path }: Fields) => path);
  // By the keys that the editor offers.
  expect(paths).toEqual(
    expect.arrayContaining([
      'aero.Wing.positionNames',
      'aeroPackage.specification',
      'frontLeft.damper.adjusters[1].value',
      'frontLeft.spring.specification',
      'part.springSpecs.FRONT_RIGHT',
      'powertrainCentral.differentialConfig',
      'powertrainCentral.gears.1',
      'rear.torsionBar.specification',
      `specGroup.${groupID}.specification`,
    ]),
  );
  // Keys end in "specification" where the record has "specificationID", and what names a setup
  // stays with it.
  expect(paths.filter((path) => /ID$|title|setupInfo/.test(path))).toEqual([]);

  // Changes the baseline itself, so the next `make` compares the result with the candidate.
  await ask('applyPackage', { packageID: made._id, carSetupIDs: [baseline] }, '{ success }');
  expect((await make()).items).toEqual([]);
  expect(get('CarSetup', baseline)).toMatchObject({
    title: 'dry',
    frontLeft: { spring: { specificationID: hard } },
    massTeam: get('CarSetup', candidate).massTeam,
  });
});

test('parts and weights stay on their car', async () => {
  const opened = openStore();
  // Two contestants mean two cars. The springs chosen are still carried, while the parts and the
  // wheel weights are not.
  const { baseline, candidate } = addSetups(opened, ['a', 'b']);
  const { items } = await opened.ask(
    'createPackage',
    { baselineSetupID: baseline, candidateSetupID: candidate, name: 'p' },
    '{ items { path } }',
  );
  const paths: string[] = items.map(({ path }: Fields) => path);
  expect(paths).toContain('frontLeft.spring.specification');
  expect(paths.filter((path) => /^(part\.|mass)/.test(path))).toEqual([]);
});

test('a package stays as it was published, and fits its own chassis specification only', async () => {
  const opened = openStore();
  const { add, ask, get, signIn } = opened;
  const { baseline } = addSetups(opened);
  signIn('CHIEF_ENGINEER');
  const items = [{ path: 'front.hRide', value: 0.06 }];
  const packageID = (await ask('addPackage', { record: { name: 'p', items } }, '{ record { _id } }')).record._id;
  const change = (record: Fields) => ask('updatePackage', { _id: packageID, record }, '{ recordId }');
  // From here on only `isPublic` may change. Sending the other fields with their old values
  // passes, as they are compared and not just looked for.
  await change({ isPublic: true });
  await expect(change({ name: 'q' })).rejects.toThrow('is published');
  // The form sends what it has.
  await change({ name: 'p', items, isPublic: true });
  await change({ isPublic: false });
  // A chassis without a common root is of another family, so the baseline is foreign to the
  // package now.
  await change({ name: 'q', chassisSpecID: add('AnySpecification', { type: 'CHASSIS' }) });

  const apply = () => ask('applyPackage', { packageID, carSetupIDs: [baseline] }, '{ success }');
  await expect(apply()).rejects.toThrow('another chassis specification');
  // The chassis fits again, which lets the check for empty values be reached.
  await change({ chassisSpecID: get('CarSetup', baseline).chassisSpecID, items: [{ path: 'front.hRide', value: '' }] });
  await expect(apply()).rejects.toThrow('no value for "front.hRide"');
  // Both refusals come before the first write.
  expect(get('CarSetup', baseline).front).toBeUndefined();
});

test('a package fits later versions of its chassis, and its clicks follow their adjusters', async () => {
  const { add, ask, get, signIn } = openStore();
  // The order of the names is what matters: items know an adjuster only by its index in this list.
  const damperOf = (names: string[], more?: Fields) =>
    add('AnySpecification', {
      type: 'DAMPER',
      name: 'TTX',
      damperAdjusters: names.map((name) => ({ name })),
      ...more,
    });
  const first = damperOf(['LS Bump', 'HS Bump', 'LS Rebound']);
  const chassisOf = (damper: string, more?: Fields) =>
    add('AnySpecification', { type: 'CHASSIS', damperSpecIDs: [damper], ...more });
  const madeFor = chassisOf(first);
  // New versions of both damper and chassis, tied to the first ones by their root. The chassis has
  // the new damper only, so an item that names the first one must end up at this version.
  const later = (names: string[]) => {
    const damper = damperOf(names, { rootSpecificationID: first });
    return { damper, chassisSpecID: chassisOf(damper, { rootSpecificationID: madeFor }) };
  };
  // Place 1 is "HS Bump" in the first damper. On the left the chosen damper tells so, on the right
  // the chassis that the package was made for.
  const items = [
    { path: 'frontLeft.damper.specification', value: first },
    // The right one has its damper already.
    ...['frontLeft', 'frontRight'].map((end) => ({ path: `${end}.damper.adjusters[1].value`, value: 7 })),
  ];
  // The id is kept to sign in as the same user again at the end.
  const author = signIn('CHIEF_ENGINEER');
  const packageID = add('Package', { name: 'p', chassisSpecID: madeFor, authorID: author, items });
  const apply = async (names: string[]) => {
    const { damper, chassisSpecID } = later(names);
    const frontRight = { damper: { specificationID: damper } };
    const setupID = add('CarSetup', { title: 's', chassisSpecID, frontRight });
    await ask('applyPackage', { packageID, carSetupIDs: [setupID] }, '{ success }');
    const setup = get('CarSetup', setupID);
    return ['frontLeft', 'frontRight'].map((end) => {
      const { specificationID, adjusters } = setup[end].damper;
      return [specificationID === damper, ...adjusters.map((one?: Fields) => one?.value ?? null)];
    });
  };
  // "HS Bump" has moved from place 1 to 0. A single 7 shows that the click went along and that
  // nothing was written at place 1, which is "LS Rebound" now.
  expect(await apply(['HS Bump', 'LS Rebound'])).toEqual([
    [true, 7],
    [true, 7],
  ]);
  // With "HS Bump" gone there is no place for its click, and applying fails instead of setting a
  // neighbour.
  await expect(apply(['LS Bump', 'LS Rebound'])).rejects.toThrow('"TTX" of the setup "s" has no adjuster "HS Bump"');

  // Another user of the same role: the role alone does not allow deleting.
  signIn('CHIEF_ENGINEER');
  const removal = () => ask('removePackage', { _id: packageID }, '{ recordId }');
  await expect(removal()).rejects.toThrow('Only its author');
  signIn('CHIEF_ENGINEER', {}, author);
  await removal();
});
