/*
 * Puts the context menu and the hint on one screen and checks that both tell a failed list of race
 * series from an empty one. The answers are given to `openScreen` under the name of the query.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { defaultSelection } from '../../frame/SelectionContext.tsx';
import { openScreen } from '../../records/openScreen.tsx';
import { ContextMenu } from './ContextMenu.tsx';
import { SelectionHint } from './SelectionHint.tsx';

/**
 * The selection stays empty whatever the menu asks for, so each level remains without a choice.
 */
const Screen = () => (
  <>
    <ContextMenu selection={defaultSelection} updateSelection={() => {}} />
    <SelectionHint>Please create a session</SelectionHint>
  </>
);

test('a database out of reach isn’t an empty one', async () => {
  openScreen(Screen, '/x', '/x', { GetRaceSeriesListForContextMenu: new Error('The database is busy') });
  // The selection says it, and what stands below it, a moment apart.
  await waitFor(() => expect(screen.getAllByText('Unable to connect to the database.')).toHaveLength(2));
  // Covers the texts of empty boxes, which begin with "No ", and the hint itself.
  expect(screen.queryByText(/^No |Please/)).toBeNull();
});

test('an empty one says what to make first', async () => {
  openScreen(Screen, '/x', '/x', { GetRaceSeriesListForContextMenu: { raceSeriesAll: { items: [] } } });
  await screen.findByText('Please create a session');
  // The seasons aren't even queried without a race series, yet their box has to stop loading and
  // say this.
  await screen.findByText('No Seasons');
});
