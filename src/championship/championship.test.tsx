/*
 * Tests the event manager's screens with prepared answers in place of a server. openScreen takes
 * the answers by operation name: an object, a function that makes one, or an Error for a refusal.
 * It returns `sent`, which lists the variables of each write by operation, so the tests can check
 * exactly what would reach the server.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { openScreen } from '../records/openScreen.tsx';
import { losesUnsavedChanges } from '../ui/unsaved.ts';
import { EventContestantsSection } from './events/EventContestantsSection.tsx';
import { EventEditPage } from './events/EventEditPage.tsx';
import type { LoadedEvent } from './events/event-form.ts';
import { RaceSeriesEditPage } from './race-series/RaceSeriesEditPage.tsx';
import { RaceSeriesListPage } from './race-series/RaceSeriesListPage.tsx';
import { SeasonsPage } from './seasons/SeasonsPage.tsx';

const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });

test('a record is deleted only when the server has said that nothing hangs on it', async () => {
  // Replaced by the mock below at each request, so the test itself decides when the answer
  // arrives.
  let answer = (_seasons: { name: string }[]) => {};
  const { sent } = openScreen(RaceSeriesListPage, '/series', '/series', {
    GetBasicRaceSeriesList: { raceSeriesAll: { items: [{ _id: 's', name: 'Cup', seasonIDs: [], sortingIndex: 1 }] } },
    GetRaceSeriesInfo: () =>
      new Promise((resolve) => {
        answer = (seasons) => resolve({ raceSeries: { _id: 's', name: 'Cup', seasons } });
      }),
    RemoveRaceSeries: new Error('It still has seasons (1). Delete them first.'),
  });
  const open = async () => userEvent.click(await screen.findByRole('button', { name: 'delete item' }));
  await open();
  // Nothing is known yet, so deleting must wait.
  expect(button('Delete Race Series').disabled).toBe(true);
  await act(async () => answer([{ name: '2026' }, { name: '2027' }]));
  await screen.findByText('• 2027');
  expect(button('Delete Race Series').disabled).toBe(true);

  // The next time it asks again, whatever it knew.
  await userEvent.click(button('Cancel'));
  // Opening again starts a new request, and `answer` now resolves that one.
  await open();
  expect(button('Delete Race Series').disabled).toBe(true);
  await act(async () => answer([]));
  await waitFor(() => expect(button('Delete Race Series').disabled).toBe(false));
  await userEvent.click(button('Delete Race Series'));
  // The server has the last word: it can still refuse after an answer without seasons, and its
  // message must be seen.
  await screen.findByText('It still has seasons (1). Delete them first.');
  expect(sent.RemoveRaceSeries).toEqual([{ id: 's' }]);
});

test('a season takes the contestant that is only typed, and is not created twice when one fails', async () => {
  // The mock reads this at each call: contestant 8 fails while it is true and passes once it is
  // false.
  let refused = true;
  const { sent } = openScreen(SeasonsPage, '/series/:raceSeriesId', '/series/s', {
    GetRaceSeriesInfo: { raceSeries: { _id: 's', name: 'Cup', seasons: [] } },
    AddSeason: { addSeason: { recordId: 'new', record: { _id: 'new', name: '2027', eventIDs: [] } } },
    AddContestant: ({ record }: { record: { startNumber: string } }) =>
      record.startNumber === '8' && refused ? new Error('No') : { addContestant: { recordId: 'c' } },
    UpdateSeason: { updateSeason: { recordId: 'new' } },
  });
  await userEvent.click(await screen.findByRole('button', { name: 'Add Season' }));
  await screen.findByText('Add Season to Cup');
  await userEvent.type(screen.getByRole('textbox', { name: 'Name' }), '2027');
  // Enter turns 7 into an entry, whereas 8 is merely typed when Save is clicked.
  await userEvent.type(screen.getByLabelText('Start Number'), '7{Enter}8');
  await userEvent.click(button('Save'));
  await screen.findByText('Unable to create Contestant with Season');
  // The dialog stays open after the failure, so that saving can be tried again.
  expect(screen.getByRole('dialog')).toBeTruthy();

  refused = false;
  // A changed name gives the second attempt something to update in the season that exists by now.
  await userEvent.type(screen.getByRole('textbox', { name: 'Name' }), 'b');
  await userEvent.click(button('Save'));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(sent.AddSeason).toHaveLength(1);
  expect(sent.UpdateSeason).toEqual([{ id: 'new', record: { name: '2027b' } }]);
  // 7 went through the first time and isn't sent again; 8 is sent twice because its first attempt
  // failed.
  expect(sent.AddContestant.map((write) => (write as { record: object }).record)).toEqual(
    ['7', '8', '8'].map((startNumber) => ({ seasonID: 'new', startNumber, class: '' })),
  );
});

test('what is typed stays when the record changes, and what is emptied is emptied on the server', async () => {
  const series = { _id: 's', name: 'Cup', shortName: 'C', groupName: 'GT', sortingIndex: 4, lapTypeOrder: ['PUSH'] };
  const answer = {
    raceSeries: { ...series, lapTypeConfig: { IN: { name: 'In', displayString: ' ', lapTypeColor: null } } },
  };
  const { client, sent } = openScreen(RaceSeriesEditPage, '/series/:raceSeriesId', '/series/s', {
    // A function, so that the later refetch gets the answer as reassigned below.
    GetSeriesInfoForEditPage: () => answer,
    UpdateRaceSeries: { updateRaceSeries: { recordId: 's' } },
  });
  await userEvent.clear(await screen.findByLabelText('Short Name'));
  await userEvent.clear(screen.getByLabelText('Sorting Index'));
  // Somebody else changes both a field that was left alone and one that was just emptied here. The
  // first must follow to GT4, the second must stay empty.
  answer.raceSeries = { ...answer.raceSeries, groupName: 'GT4', shortName: 'CUP' };
  await act(() => client.invalidateQueries());
  await waitFor(() => expect(screen.getByLabelText<HTMLInputElement>('Group Name').value).toBe('GT4'));
  expect(screen.getByLabelText<HTMLInputElement>('Short Name').value).toBe('');

  // PUSH is in lapTypeOrder but has no config yet; switching it on must fill in the defaults
  // expected below.
  await userEvent.click(screen.getByRole('switch', { name: 'Use PUSH' }));
  await userEvent.click(button('Save'));
  // Somebody has given it another short name meanwhile.
  expect(sent.UpdateRaceSeries).toBeUndefined();
  // The short name was C when editing began and is CUP now, so saving asks before it overwrites
  // that.
  const saveMine = await screen.findByRole('button', { name: 'Save mine' });
  // Nothing is on its way before the answer.
  expect(losesUnsavedChanges()).toBe(true);
  await userEvent.click(saveMine);
  await screen.findByText('The page before');
  const [{ record }] = sent.UpdateRaceSeries as [{ record: { lapTypeConfig: object } }];
  // Emptied fields are sent as null, because a field left out of the record counts as unchanged.
  expect(record).toMatchObject({ shortName: null, sortingIndex: null });
  // Nobody touched the group name here, so the other person's GT4 must survive.
  expect(record).not.toHaveProperty('groupName');
  expect(record.lapTypeConfig).toMatchObject({
    IN: null,
    PUSH: { name: 'PUSH', displayString: 'P', lapTypeColor: '#ef4444' },
  });
  expect(record).not.toHaveProperty('lapTypeOrder');
});

test('an event is saved without what others may have changed meanwhile', async () => {
  const event = { _id: 'e', name: 'Round 1', NEventSeason: 1, tLapAverage: 90, DFuel: 0.7, trackLayoutIDs: [] };
  const { sent } = openScreen(EventEditPage, '/events/:id', '/events/e', {
    GetEvent: { event },
    UpdateEvent: { updateEvent: { recordId: 'e' } },
  });
  await userEvent.clear(await screen.findByLabelText('Fuel Density'));
  // 185 in the form is sent as 185_000, a factor of 1000.
  await userEvent.type(screen.getByLabelText('Min Pressure FL'), '185');
  await userEvent.click(button('Save'));
  await screen.findByText('Event "Round 1" updated');
  // The tyre defaults travel as a whole object, with null for the two values that weren't typed.
  const tyreDefaultsFL = { pTyreMin: 185_000, pTyreTarget: null, pTyreStartRun: null };
  // toEqual allows no further keys, so untouched fields such as the name must not be sent along.
  expect(sent.UpdateEvent).toEqual([{ id: 'e', record: { DFuel: null, tyreDefaultsFL } }]);
});

test('a driver whom the car has no longer stays in the event until somebody chooses anew', async () => {
  const drivers = ['ann', 'bob'].map((_id) => ({ _id, acronym: _id.toUpperCase(), name: null, username: null }));
  const car = { _id: 'c', startNumber: '7', drivers, driverIDs: ['ann', 'bob'] };
  // The event still lists "gone", whom the car's own drivers no longer include.
  const event = { _id: 'e', seasonID: 's', contestants: [{ _id: 'c', driverIDs: ['ann', 'gone'] }] } as unknown;
  const { sent } = openScreen(() => <EventContestantsSection event={event as LoadedEvent} />, '/event', '/event', {
    GetSeasonContestants: { season: { _id: 's', contestants: [car] } },
    UpdateDriversInEventContestant: { updateDriversInEventContestant: { contestants: [] } },
  });
  const select = await screen.findByRole('combobox', { name: 'Drivers of contestant 7' });
  await userEvent.click(select);
  await userEvent.click(select);
  // Opening and closing the select without a choice must write nothing, even though "gone" isn't
  // among the options.
  expect(sent).toEqual({});
  await userEvent.click(select);
  await userEvent.click(screen.getByRole('option', { name: 'BOB' }));
  // Choosing BOB sends the full new list: ann stays, bob is added, and "gone" drops out now.
  expect(sent.UpdateDriversInEventContestant).toEqual([{ eventID: 'e', contestantID: 'c', driverIDs: ['ann', 'bob'] }]);
});
