/*
 * Drives the dialogs and tabs against an in-memory server to check that figures survive being
 * saved and read again in metric and imperial units. Each case stores a chassis, picks a screen
 * and hands it to checkFigures, which opens it three times: to save it untouched, to type and
 * save, and to compare what comes back. The server is shared by all cases, so they add records of
 * their own instead of relying on existing ones.
 */
import { cleanup, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { type ComponentType, useState } from 'react';
import { Route, Routes } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import { openServer } from '../../server/server.ts';
import type { Fields } from '../../server/store.ts';
import { answersOf } from '../../server/testing/answers.ts';
import { create } from '../../server/write.ts';
import { notNullish } from '../domain/guards.ts';
import { openScreen } from '../records/openScreen.tsx';
import { EditCustomSpecModal } from './custom/EditCustomSpecModal.tsx';
import { ChassisSpecEditorPage } from './editor/ChassisSpecEditorPage.tsx';
import { BrakesPage, MassPage } from './editor/form-tabs.tsx';
import { MeasurementsPage } from './editor/MeasurementsPage.tsx';
import { aeroElementKind } from './elements/aero/aero-kinds.tsx';
import { antiRollBarKind } from './elements/anti-roll-bars/AntiRollBarsPage.ts';
import { damperKind } from './elements/dampers/DampersPage.ts';
import { editElement } from './elements/editElement.tsx';
import type { ElementKind, ElementSpec } from './elements/element-kind.ts';
import { externalKinematicsKind, internalKinematicsKind } from './elements/kinematics/kinematics-pages.ts';
import { differentialKind } from './elements/powertrain/differentialKind.tsx';
import { standardGearKind } from './elements/powertrain/gear-kinds.ts';
import {
  bumpRubberKind,
  helperSpringKind,
  reboundSpringKind,
  springKind,
  torsionBarKind,
} from './elements/springs/elastic-kinds.ts';
import { RegulationSetsPage } from './regulations/RegulationSetsPage.tsx';
import { useChassisSpecContext } from './version/ChassisSpecContext.ts';
import { ChassisSpecContextProvider } from './version/ChassisSpecContextProvider.tsx';
import { MeasurementsContext } from './version/units.ts';

// Hoisted code runs before the imports, so matchMedia is there even for a module that asks for it
// while loading. It answers that no query matches.
vi.hoisted(() => {
  globalThis.matchMedia = () => ({ matches: false, addEventListener() {} }) as unknown as MediaQueryList;
});
// The plot is replaced by an empty component, as these tests only read and fill input fields.
vi.mock('../ui/domain/LazyTracePlot.tsx', () => ({ LazyTracePlot: () => null }));

/**
 * The store lives in memory, so each run starts empty and leaves no file behind.
 */
const server = openServer('src/api', ':memory:');
/**
 * Used both for the records that add creates and for the answers that the screens get, so the two
 * work on the same store.
 */
const context = { ...server, claims: { sub: 'ann', role: 'ADMIN' }, address: 'http://localhost' };
const answers = answersOf(context);

/**
 * Creates a record through the server's own write code, within a transaction and without any
 * screen, and returns its id.
 */
const add = (record: Fields): string => server.store.transaction(() => create(context, 'AnySpecification', record))._id;

/**
 * The same five quantities in two systems. The inches are the harder case: 1.1 inches are 0.02794
 * metres, and that must come back as 1.1, not as a figure with a long tail.
 */
const systems = {
  millimetres: {
    lengths: 'MILLIMETRES',
    springRates: 'NEWTONS_PER_MILLIMETRE',
    torsionRates: 'NEWTON_METRES_PER_DEGREE',
    forces: 'NEWTONS',
    masses: 'KILOGRAMS',
  },
  inches: {
    lengths: 'INCHES',
    springRates: 'POUNDS_PER_INCH',
    torsionRates: 'POUNDS_INCHES_PER_DEGREE',
    forces: 'POUNDS_FORCE',
    masses: 'POUNDS',
  },
};

const elastic = (elasticType: string) => ({ type: 'ELASTIC', elasticType });
const range = { minValue: 1, maxValue: 2, step: 1 };
/**
 * One position with its coefficients, shared by both wings, so that each has a row of figures to
 * fill.
 */
const position = { positionNames: ['P1'], positions: [1], CzF: [1], CzR: [1], CxT: [1] };

/** An element of each kind, with all that must be there before its figures. */
// biome-ignore lint/suspicious/noExplicitAny: each kind has elements of its own
const kinds: Record<string, [kind: ElementKind<any>, list: string, record: Fields]> = {
  spring: [springKind, 'springSpecIDs', elastic('SPRING')],
  'helper spring': [helperSpringKind, 'helperSpringSpecIDs', elastic('HELPER_SPRING')],
  'rebound spring': [reboundSpringKind, 'reboundSpringSpecIDs', elastic('REBOUND_SPRING')],
  'torsion bar': [torsionBarKind, 'torsionBarSpecIDs', elastic('TORSION_BAR')],
  'bump rubber': [bumpRubberKind, 'bumpRubberSpecIDs', elastic('BUMP_RUBBER')],
  damper: [
    damperKind,
    'damperSpecIDs',
    { type: 'DAMPER', damperAdjusters: [{ name: 'bump' }], damperConfigs: [{ name: 'standard' }] },
  ],
  'anti-roll bar': [
    antiRollBarKind,
    'antiRollBarSpecIDs',
    { type: 'ANTI_ROLL_BAR', antiRollBarConfigs: [{ position1: 'P1' }] },
  ],
  'external kinematics': [
    externalKinematicsKind,
    'kinematicsExternalSpecIDs',
    { type: 'KINEMATICS_EXTERNAL', hRide: range, aCamber: range, aToe: range },
  ],
  'internal kinematics': [
    internalKinematicsKind,
    'kinematicsInternalSpecIDs',
    { type: 'KINEMATICS_INTERNAL', springReference: 'REF', bumpRubberReference: 'REF' },
  ],
  gear: [
    standardGearKind,
    'powertrain.gearSpecIDs',
    { type: 'GEAR', gearType: 'STANDARD', name: '12/35', numerator: 12, denominator: 35 },
  ],
  differential: [
    differentialKind,
    'powertrain.differentialSpecIDs',
    { type: 'DIFFERENTIAL', powertrainLocation: 'REAR', differentialConfigs: [{ name: 'a', frictionFaces: '8' }] },
  ],
  'wing of fixed steps': [
    aeroElementKind,
    'aeroElementSpecIDs',
    { type: 'AERO_ELEMENT', aeroElementType: 'STRICT', ...position },
  ],
  'wing with polynomials': [
    aeroElementKind,
    'aeroElementSpecIDs',
    { type: 'AERO_ELEMENT', aeroElementType: 'POLYNOMIAL', ...position },
  ],
};

/** A chassis with these units, and this element in its list. */
function addChassis(measurements: object, list?: string, record?: Fields): string {
  // The record is spread last, so its own name wins: the gear stays "12/35" while the spring is
  // called "it".
  const ids = record && [add({ name: 'it', decommissioned: false, ...record })];
  // A wing isn't listed by the chassis itself. A package that holds the wing is created in
  // between, and the chassis lists that package.
  const held = list === 'aeroElementSpecIDs' ? [add({ type: 'AERO_PACKAGE', aeroElementSpecIDs: ids })] : ids;
  // A dotted list is split into an outer and an inner field: "powertrain.gearSpecIDs" becomes a
  // powertrain object with gearSpecIDs in it. Without a list and a record, the field is called x
  // and its value is undefined, so the chassis gets no element.
  const [name, inner] = (list === 'aeroElementSpecIDs' ? 'aeroPackageSpecIDs' : (list ?? 'x')).split('.');
  return add({ type: 'CHASSIS', name: 'car', measurements, [name]: inner ? { [inner]: held } : held });
}

/** The dialog alone, in the units of its chassis. It is gone when it is closed. */
function dialogOf<Spec extends ElementSpec>(kind: ElementKind<Spec>, chassisSpecID: string): ComponentType {
  // Made outside Dialog, so the component stays the same between renders. Made inside, it would be
  // mounted anew each time and lose what was typed.
  const Edit = editElement(kind);
  function Dialog() {
    const { data } = useChassisSpecContext();
    const [open, setOpen] = useState(true);
    // There is no element until the chassis has loaded. After that it is the first of the kind's
    // list, and addChassis puts in just one.
    const [element] = (data && kind.listOf(data))?.filter(notNullish) ?? [];
    return (
      <MeasurementsContext value={data?.measurements ?? null}>
        <Edit open={open} setOpen={setOpen} row={{ element }} />
      </MeasurementsContext>
    );
  }
  // The provider must stand outside Dialog, because Dialog itself reads the context for its units
  // and its element.
  return () => (
    <ChassisSpecContextProvider id={chassisSpecID}>
      <Dialog />
    </ChassisSpecContextProvider>
  );
}

/**
 * Nests the tab in the editor page as it is in use, since the tab only has fields and relies on
 * the page around it for the form and its Save.
 */
const tabOf = (Tab: ComponentType) => () => (
  <Routes>
    <Route element={<ChassisSpecEditorPage />}>
      <Route path="*" element={<Tab />} />
    </Route>
  </Routes>
);

/**
 * Finds the decimal inputs and the fields whose description starts with "Numbers", in document
 * order and without disabled ones. The order matters, because checkFigures matches typed and shown
 * figures by their place.
 */
const figures = () =>
  [...document.querySelectorAll<HTMLInputElement>('input[inputmode=decimal], [aria-description^=Numbers]')].filter(
    ({ disabled }) => !disabled,
  );

// Unmounts the last screen of each test, so its fields aren't found by the next one.
afterEach(cleanup);

/**
 * Unmounts the screen before it, so that figures and the Save button are found just once. The
 * result holds what this one screen has sent, by operation, and a function that presses Save.
 */
async function open(Screen: ComponentType, id: string) {
  cleanup();
  const { sent } = openScreen(
    Screen,
    '/specifications/chassis-specs/:id/*',
    `/specifications/chassis-specs/${id}/x`,
    answers,
  );
  // Waits until the data is there and its fields are drawn. A screen without any figure fails
  // here, so no case can pass by having nothing to check.
  await waitFor(() => expect(figures().length).toBeGreaterThan(0));
  return { sent, save: () => userEvent.click(screen.getByRole('button', { name: 'Save' })) };
}

/**
 * The row is what gets typed into a field that takes a whole list of numbers; callers replace it
 * where these figures wouldn't do.
 */
async function checkFigures(Screen: ComponentType, id: string, row = '0,0.05,12.7') {
  const { sent, save } = await open(Screen, id);
  // Nothing is sent for having looked.
  await save();
  // There is no event to wait for when nothing should happen, so a request sent by mistake gets 50
  // ms to show up.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(sent).toEqual({});

  // Opened afresh, so that the requests counted from here on are only those of the typing.
  const again = await open(Screen, id);
  const typed: string[] = [];
  for (const [place, field] of figures().entries()) {
    // Each decimal field gets a figure of its own: 1.1 for the first, 2.1 for the second. If two
    // fields were swapped on the way, the comparison at the end would show it.
    const figure = field.inputMode === 'decimal' ? `${place + 1}.1` : row;
    typed.push(figure);
    await userEvent.clear(field);
    await userEvent.type(field, figure);
  }
  await again.save();
  // All the typed figures must go out in a single update, not one for each field.
  await waitFor(() => expect(again.sent.UpdateSpecification).toHaveLength(1));
  // The message tells that the write has finished. Opening the screen again before that could show
  // the old figures.
  await waitFor(() => expect(screen.queryByText(/updated$/)).not.toBeNull());

  const last = await open(Screen, id);
  // Compared as text, so 1.1 that comes back as 1.1000000000000001 fails.
  expect(figures().map(({ value }) => value)).toEqual(typed);
  // Saves once more without typing. Stored figures that differ from the shown ones only through
  // conversion must not count as a change.
  await last.save();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(last.sent).toEqual({});
}

/**
 * Pairs each of the two systems with each of the thirteen kinds, which makes 26 cases.
 */
const cases = Object.entries(systems).flatMap(([system, measurements]) =>
  Object.entries(kinds).map(([name, kind]) => ({ name, system, measurements, kind })),
);

test.each(cases)(
  '$name in $system: each figure is read as it was typed',
  async ({ measurements, kind: [kind, list, record] }) => {
    // A new chassis for each case, holding just this element in the units under test.
    const id = addChassis(measurements, list, record);
    // The gears of a box are counted.
    await checkFigures(dialogOf(kind, id), id, kind === standardGearKind ? '1,2' : undefined);
  },
);

test.each(Object.entries(systems))('the car itself in %s', async (_, measurements) => {
  // Each tab gets a chassis of its own, so the figures that one tab has saved aren't there when
  // the next one opens.
  for (const Tab of [MassPage, MeasurementsPage, BrakesPage]) {
    const id = addChassis(measurements);
    await checkFigures(tabOf(Tab), id);
  }
});

test.each(Object.entries(systems))('regulation sets in %s', async (_, measurements) => {
  // The set is stored beforehand, because checkFigures fills the fields that it finds and adds no
  // rows.
  const id = add({ type: 'CHASSIS', name: 'car', measurements, regulationSets: [{ name: 'Sprint' }] });
  await checkFigures(tabOf(RegulationSetsPage), id);
});

test.each(Object.entries(systems))('a custom specification in %s', async (_, measurements) => {
  // Three types of property with different amounts of data: a length without any figures, a spring
  // rate that has just a minimum, and a force with two named values.
  const adjustableProperties = [
    { type: 'LENGTH', index: 0, name: 'gap' },
    { type: 'SPRING_RATE', index: 2, name: 'rate', adjustableSpringRate: { minValue: 1 } },
    { type: 'FORCE', index: 3, name: 'preload', adjustableForce: { valueNames: ['low', 'high'], values: [1, 2] } },
  ];
  const spec = { type: 'CUSTOM', readingsRequired: 'SINGLE', adjustableProperties };
  const id = addChassis(measurements, 'customSpecIDs', spec);
  // Like the dialog in dialogOf, except that this one takes the id of its row and not the element.
  // The id is an empty string until the chassis has loaded.
  function Dialog() {
    const { data } = useChassisSpecContext();
    const [open, setOpen] = useState(true);
    return (
      <MeasurementsContext value={data?.measurements ?? null}>
        <EditCustomSpecModal open={open} setOpen={setOpen} row={{ _id: data?.customSpecs?.[0]?._id ?? '' }} />
      </MeasurementsContext>
    );
  }
  const Screen = () => (
    <ChassisSpecContextProvider id={id}>
      <Dialog />
    </ChassisSpecContextProvider>
  );
  await checkFigures(Screen, id);
});
