/*
 * Checks the import of element lists at two levels. The first test feeds text straight to the
 * readers. The second goes through the button, the menu and the dialog against a store opened for
 * the test, and then looks at the stored records, with one entry to update, one to add and one
 * that is refused.
 */
import { cleanup, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import type { Fields } from '../../../server/store.ts';
import { answersOf } from '../../../server/testing/answers.ts';
import { openStore } from '../../../server/testing/ask.ts';
import { openScreen } from '../../records/openScreen.tsx';
import { ChassisSpecContextProvider } from '../version/ChassisSpecContextProvider.tsx';
import { readers } from './read-spec-list.ts';
import { SpecListImportButton } from './SpecListImportButton.tsx';

// `vi.hoisted` runs before the imports are evaluated, so modules that ask for `matchMedia` while
// loading find this one.
vi.hoisted(() => {
  globalThis.matchMedia = () => ({ matches: false, addEventListener() {} }) as unknown as MediaQueryList;
});
afterEach(cleanup);

/**
 * The reader skips this line and goes by position: counted from zero, the description is at 2, the
 * name at 4, the kind at 6, its parameter at 7 and the mark for concurrent use at 8.
 */
const head = 'a;b;description;c;name;d;kind;parameter;concurrent';

test('the entries of each kind of file', () => {
  // `toString` is a key that every plain object inherits. The entry must come out without a type,
  // which holds only if the lookup of kinds heeds own keys.
  const lines = [head, ';;left;;S1;;elastic;front,rear;x', ';;;;B1;;anti_rollbar;rear;', ';;;;?;;toString;x;', ''];
  const expected = [
    { name: 'S1', description: 'left', type: 'ELASTIC', readingsAllowable: ['FRONT', 'REAR'] },
    { name: 'B1', type: 'ANTI_ROLL_BAR', antiRollBarDisplayLocation: 'REAR' },
    { name: '?' },
  ];
  expect(readers['Import .csv'](lines.join('\r\n'))).toMatchObject(expected);
  // Now with bare line feeds and no line break at the end.
  expect(readers['Import .csv'](lines.join('\n').trimEnd())).toMatchObject(expected);

  const [spec] = readers['Import new .csv']('name;readings\nDisc;corners;;M-7;D-1;R');
  expect(spec).toEqual({
    type: 'CUSTOM',
    name: 'Disc',
    readingsRequired: 'CORNERS',
    manufacturerReference: 'M-7',
    drawingNumber: 'D-1',
    reference: 'R',
  });
  expect(readers['Import .vlmpar']('{"PartCategories":[{"Name":"Disc","Id":1}]}')).toEqual([{ name: 'Disc' }]);
  // A file without the expected list has to throw, as the button tells a wrong file by that alone.
  expect(() => readers['Import .vlmpar']('{}')).toThrow();
});

test('what is refused stays with its reason, and an update empties nothing that the file leaves open', async () => {
  const { ask, asker, get, store } = openStore();
  const addSpec = async (record: Fields) => (await ask('addSpecification', { record }, '{ recordId }')).recordId;
  const chassis: string = await addSpec({ type: 'CHASSIS', name: 'car' });
  const disc: string = await addSpec({ type: 'CUSTOM', chassisSpecID: chassis, name: 'Disc', description: 'vented' });
  const Screen = () => (
    <ChassisSpecContextProvider id={chassis}>
      <SpecListImportButton />
    </ChassisSpecContextProvider>
  );
  openScreen(Screen, '/x', '/x', answersOf(asker()));
  await userEvent.click(await screen.findByRole('button', { name: 'Import Specs' }));
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Import .csv' }));
  // Disc exists already and has an empty description here, S1 is new, and S2 names a position that
  // the server refuses.
  const lines = [head, ';;;;Disc;;custom;corners;', ';;;;S1;;elastic;front;', ';;;;S2;;elastic;sideways;'];
  await userEvent.upload(
    screen.getByLabelText('Import Specs', { selector: 'input' }),
    new File([lines.join('\n')], 'a'),
  );

  const dialog = within(await screen.findByRole('dialog'));
  for (const name of ['Disc', 'S1', 'S2']) await userEvent.click(dialog.getByLabelText(name));
  const save = dialog.getByRole<HTMLButtonElement>('button', { name: 'Save' });
  // S1 and S2 are both new, elastic and ticked, and neither has a kind yet.
  expect(save.disabled).toBe(true);
  // This answers for S2 as well, since it stands below S1 and has no kind, and so the button is
  // enabled.
  await userEvent.selectOptions(dialog.getByLabelText('Kind of S1'), 'HELPER_SPRING');
  await userEvent.click(save);

  // The refusal of S2 must not keep the other two from being stored.
  await dialog.findByText(/"SIDEWAYS"/);
  await waitFor(() => expect(get('AnySpecification', disc).readingsRequired).toBe('CORNERS'));
  expect(get('AnySpecification', disc).description).toBe('vented');
  const [spring] = store.where('AnySpecification', 'name', 'S1');
  // Setups offer it.
  expect(spring).toMatchObject({ elasticType: 'HELPER_SPRING', decommissioned: false, allowableSockets: [] });
  // Only the spring that was stored is linked to the chassis.
  expect(get('AnySpecification', chassis).helperSpringSpecIDs).toEqual([spring._id]);
});
