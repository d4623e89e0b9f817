/*
 * Checks by keyboard that the delete button of a row removes the element without also opening its
 * dialog. The screen gets its answers from a store set up in the test, so the result is read from
 * the stored chassis specification.
 */
import { cleanup, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { answersOf } from '../../../server/testing/answers.ts';
import { openStore } from '../../../server/testing/ask.ts';
import { openScreen } from '../../records/openScreen.tsx';
import { ChassisSpecContextProvider } from '../version/ChassisSpecContextProvider.tsx';
import { MainSpringsPage } from './springs/spring-pages.ts';

// Hoisted above the imports, so that modules which ask for matchMedia while loading find it.
vi.hoisted(() => {
  globalThis.matchMedia = () => ({ matches: false, addEventListener() {} }) as unknown as MediaQueryList;
});
afterEach(cleanup);

test('Enter on the bin of a row deletes it, and opens nothing', async () => {
  const { ask, asker, get } = openStore();
  const add = async (record: object): Promise<string> =>
    (await ask('addSpecification', { record }, '{ recordId }')).recordId;
  // The chassis comes first because the spring has to name its id.
  const chassisSpecID = await add({ type: 'CHASSIS', name: 'car' });
  await add({ type: 'ELASTIC', elasticType: 'SPRING', name: 'soft', chassisSpecID });
  const Screen = () => (
    <ChassisSpecContextProvider id={chassisSpecID}>
      <MainSpringsPage />
    </ChassisSpecContextProvider>
  );
  openScreen(Screen, '/x', '/x', answersOf(asker()));
  // One spring means one delete button; findByRole would fail on several.
  (await screen.findByRole('button', { name: /delete/i })).focus();
  await userEvent.keyboard('{Enter}');
  // The deletion may finish after the key press has returned, hence the wait. The dialog is looked
  // for afterwards, when Enter has had its effect.
  await waitFor(() => expect(get('AnySpecification', chassisSpecID).springSpecIDs).toEqual([]));
  expect(screen.queryByRole('dialog')).toBeNull();
});
