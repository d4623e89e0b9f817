/*
 * Renders the context menu together with a tyre page while the query for the race series fails,
 * once for each of the two pages. The test then looks for the connection error and for the absence
 * of a prompt to select something.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { defaultSelection } from '../../frame/SelectionContext.tsx';
import { openScreen } from '../../records/openScreen.tsx';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { TyrePressureCalculationPage } from '../pressures/TyrePressureCalculationPage.tsx';
import { EventTyres } from './EventTyres.tsx';

test.each([
  ['event tyres', EventTyres],
  ['pressures', TyrePressureCalculationPage],
])('nobody is told to select a car for the %s while the database is out of reach', async (_, Tyres) => {
  const Page = () => (
    <>
      <ContextMenu selection={defaultSelection} updateSelection={() => {}} />
      <Tyres />
    </>
  );
  openScreen(Page, '/x', '/x', { GetRaceSeriesListForContextMenu: new Error('The database is busy') });
  // More than one match is awaited first, because the check for absence below would also pass on a
  // screen that has not yet settled.
  await waitFor(() => expect(screen.getAllByText('Unable to connect to the database.').length).toBeGreaterThan(1));
  expect(screen.queryByText(/^(Please s|S)elect /)).toBeNull();
});
