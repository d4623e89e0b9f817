/*
 * Renders car fields against one stored setup and checks the text that a list shows, the value
 * that a choice puts into the edit queue, and who gets a field to type in. show draws a CarField
 * in a static runtime, showField finds the select it drew, and textOf reads the chosen entry. The
 * token set before each test gives the role ADMIN, which the test of roles replaces before it
 * renders.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { editQueue } from '../../api/edits/edits.ts';
import { config_default } from '../../frame/base/settings.ts';
import { defaultSetupRuntime, type FlexSetup, SetupRuntimeStaticProvider } from '../runtime/SetupContext.tsx';
import { CarSetupTable } from '../sheets/CarSetupTable.tsx';
import type { Car } from '../sheets/car.ts';
import { cars } from '../sheets/cars.ts';
import { halfOfName } from '../sheets/options/halfOfName.ts';
import { options } from '../sheets/options/options.ts';
import { CarField } from './CarField.tsx';

/**
 * The one 'axle' entry describes both front.spring.kSpring and rear.spring.kSpring. Its entry
 * without a value is a heading. The two halves of the name write to the same stored path.
 */
const car: Car = {
  table: { columns: [] },
  sheet: [],
  values: {
    'axle.spring.kSpring': { options: [...options(250, 300), { name: 'Bilstein:' }, ...options(['NONE', 0])] },
    'aero.NFlapR': { options: options(['P1 - Green', 1], ['P2 - Blue', 2]) },
    'rear.kinematics.nameString': {
      options: options('AD', 'BE'),
      partOf: halfOfName('rear.kinematics.name', 'letters'),
    },
    'rear.kinematics.nameNumber': {
      options: options('13', '14'),
      partOf: halfOfName('rear.kinematics.name', 'number'),
    },
  },
};
/**
 * Stiffness is stored at a thousand times the listed number: 275_000 shows as 275, which the list
 * lacks. NFlapR is the text '2', though its list holds the number 2.
 */
const setup = {
  _id: 's1',
  front: { spring: { kSpring: 275_000 } },
  rear: { spring: { kSpring: 300_000 }, kinematics: { name: 'AD13' } },
  aero: { NFlapR: '2' },
};

beforeEach(() => {
  // No request settles, so no answer can change what a test sees.
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
});

function show(value: string, isRead?: boolean) {
  const runtime = { ...defaultSetupRuntime, query: 'GetCarSetup' as const, isLoading: false };
  return render(
    <SetupRuntimeStaticProvider value={{ ...runtime, carSetup: setup as unknown as FlexSetup }}>
      <CarField car={car} value={value} isRead={isRead} />
    </SetupRuntimeStaticProvider>,
  ).container;
}

function showField(value: string) {
  show(value);
  return screen.getByTestId<HTMLSelectElement>(`setupsheetfield-${value}`);
}
/**
 * The visible text, not the value: for NFlapR the value is '2' and the text 'P2 - Blue'.
 */
const textOf = (select: HTMLSelectElement) => select.selectedOptions[0]?.text;

test.each([
  // In the unit of the field; what the list doesn't have any more shows all the same.
  ['rear.spring.kSpring', '300', 'NONE', ['rear', 'spring', 'kSpring'], 0],
  ['front.spring.kSpring', '275', '250', ['front', 'spring', 'kSpring'], 250_000],
  // Without a unit a list of numbers stores numbers, and a stored text means the same entry.
  ['aero.NFlapR', 'P2 - Blue', 'P1 - Green', ['aero', 'NFlapR'], 1],
  ['rear.kinematics.nameString', 'AD', 'BE', ['rear', 'kinematics', 'name'], 'BE13'],
  ['rear.kinematics.nameNumber', '13', '', ['rear', 'kinematics', 'name'], 'AD  '],
])('%s shows %s, and choosing %s stores it', async (name, shown, chosen, path, stored) => {
  const select = showField(name);
  expect(textOf(select)).toBe(shown);
  await userEvent.selectOptions(select, chosen);
  // Paths are arrays, so both are joined to text to compare them by content, as 'aero,NFlapR'.
  expect(editQueue.edits.find((edit) => `${edit.path}` === `${path}`)?.value).toBe(stored);
});

test('who may only read sees a stored choice, also one that the list no longer has', () => {
  // Each call renders into a container of its own, so the two texts don't mix.
  expect(show('rear.spring.kSpring', true).textContent).toBe('300');
  expect(show('front.spring.kSpring', true).textContent).toBe('275');
});

test.each([
  ['AD13', ['AD', '13']],
  ['AD135', ['AD135', '-']],
  ['STANDARD', ['STANDARD', '-']],
])('the name %s shows whole, also where it is no letters and number', (name, shown) => {
  const [letters, number] = [halfOfName('', 'letters'), halfOfName('', 'number')];
  expect([letters.fromServer(name), number.fromServer(name) || '-']).toEqual(shown);
  // AD13 keeps its 13 behind the new letters. The longer names have no number to keep, so two
  // spaces fill its place.
  expect(letters.toServer('BE', name)).toBe(name.length === 4 ? 'BE13' : 'BE  ');
});

test.each([
  ['CHIEF_ENGINEER', ['frontLeft.suspension.aCamber', 'front.hRide']],
  ['CAR_ENGINEER', ['front.hRide']],
])('%s changes in the table of the run sheet what is theirs in the sheet', (role, theirs) => {
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role }))}.c`);
  const runtime = { ...defaultSetupRuntime, query: 'GetCarSetup' as const, carSetup: setup as unknown as FlexSetup };
  render(
    <SetupRuntimeStaticProvider value={runtime}>
      <CarSetupTable car={cars.TATUUS_T421 as Car} />
    </SetupRuntimeStaticProvider>,
  );
  const names = ['frontLeft.suspension.aCamber', 'front.hRide'];
  // queryByTestId gives null where getByTestId would throw, so a value that this role may only
  // read drops out of the names.
  expect(names.filter((name) => screen.queryByTestId(`setupsheetfield-${name}`))).toEqual(theirs);
});

test('a heading among the choices is none', () => {
  const heading = [...showField('rear.spring.kSpring').options].find(({ text }) => text === 'Bilstein:');
  // NONE has the value 0, which isn't undefined, so only the heading is disabled.
  expect(heading?.disabled).toBe(true);
});
