/*
 * Tests the confirmation and the create dialog against prepared server answers, mostly by
 * comparing the changes that were sent. The first tests dissolve sets, the next ones delete sets
 * with their tyres, including tyres that two sets share, and the last one creates a set through a
 * failure and a second try. Answers are keyed by operation name, and an Error as the answer makes
 * that request fail. The order of requests matters throughout: a set may only go after the step
 * for its tyres has succeeded.
 */
import { screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { corners } from '../../domain/corners.ts';
import { logger } from '../../frame/base/log.ts';
import { openScreen } from '../../records/openScreen.tsx';
import { TyreConfirmDialogs } from './TyreConfirmDialogs.tsx';
import { TyreSetCreate } from './TyreSetCreate.tsx';
import type { TyreConfirmation } from './tyre-confirmation.ts';

// Some answers are errors on purpose, so the logger is kept quiet.
vi.spyOn(logger, 'error').mockReturnValue();

/**
 * The name serves as the id, too. `setsOf(['A', 'one', null])` is a set A with the tyre "one" and
 * a corner that has none.
 */
const setsOf = (...sets: [name: string, ...tyres: (string | null)[]][]) =>
  sets.map(([name, ...tyres]) => ({ _id: name, name, tyres: tyres.map((tyreId) => ({ tyreId })) }));

/**
 * The answer of an assignment that succeeds.
 */
const inUse = { success: true };

/** What the server has of the sets by now. */
const stored = (...sets: [name: string, ...tyres: (string | null)[]][]) => ({
  GetBasicTyreSetList: {
    tyreSets: {
      items: sets.map(([name, ...tyres]) => ({
        _id: name,
        name,
        ...Object.fromEntries(corners.map((corner, i) => [`tyre${corner}`, tyres[i] ? { _id: tyres[i] } : null])),
      })),
    },
  },
});

/** Where the set A is: in the pool of one contestant, and at an event of two, one of which has another set there. */
const places = {
  GetBasicTyreSetList: {
    tyreSets: {
      items: [
        {
          _id: 'A',
          tyreFL: { _id: 'one' },
          tyreFR: { _id: 'two' },
          tyreRR: { _id: 'one' },
          assignment: {
            seasonContestants: [{ _id: 'car' }],
            events: [
              {
                _id: 'Spa',
                contestants: [
                  { _id: 'car', tyreSetIDs: ['A', 'B'] },
                  { _id: 'other', tyreSetIDs: ['B'] },
                ],
              },
            ],
          },
        },
        { _id: 'B', assignment: null, tyreFL: { _id: 'three' } },
      ],
    },
  },
};

/**
 * Opens the dialog with the given answers. `sent` collects the variables of the changes by
 * operation; the list of sets that the dialog reads does not show up in it, which is why whole
 * logs can be compared below.
 */
function confirm(confirmation: TyreConfirmation, answers: Record<string, object>) {
  const setOpen = vi.fn();
  const { sent } = openScreen(
    () => <TyreConfirmDialogs {...confirmation} open setOpen={setOpen} />,
    '/tyres',
    '/tyres',
    answers,
  );
  async function press() {
    // It can be pressed once the sets are read.
    await waitFor(() => expect(screen.getByTestId<HTMLButtonElement>('delete-btn').disabled).toBe(false));
    await userEvent.click(screen.getByTestId('delete-btn'));
  }
  return { sent, setOpen, press };
}

test('the tyres of a dissolved set stay in every pool and at every event where it was', async () => {
  // A names "one" twice and has an empty corner, to show that repeated ids are merged and empty
  // ones dropped.
  const data = setsOf(['A', 'one', 'two', null, 'one'], ['B', 'three']);
  const { sent, press } = confirm(
    { type: 'tyreSetsDissolve', data },
    {
      ...places,
      AddTyresToContestant: { addTyresToContestant: inUse },
      AddTyresToEventContestant: { addTyresToEventContestant: inUse },
      RemoveManyTyreSets: { removeManyTyreSets: { deletedCount: 2 } },
    },
  );
  await press();
  await screen.findByText('Dissolved 2 tyre sets');
  // Only "one" and "two" are assigned, to "car" alone: "other" is at Spa without A. B has no
  // assignment, so "three" is sent nowhere, yet B is deleted along with A.
  expect(sent).toEqual({
    AddTyresToContestant: [{ contestantID: 'car', tyreIDs: ['one', 'two'] }],
    AddTyresToEventContestant: [{ eventID: 'Spa', contestantID: 'car', tyreIDs: ['one', 'two'] }],
    RemoveManyTyreSets: [{ tyreSetIDs: ['A', 'B'] }],
  });
});

test('a set stays when its tyres could not be kept, or not be deleted', async () => {
  const data = setsOf(['A', 'one']);
  const first = confirm(
    { type: 'tyreSetsDissolve', data },
    {
      ...places,
      AddTyresToContestant: new Error('No connection'),
      AddTyresToEventContestant: { addTyresToEventContestant: inUse },
    },
  );
  await first.press();
  await screen.findByText('Unable to dissolve the tyre sets');
  // Of the two assignments one succeeds and one fails. The single failure is enough to end the
  // work before the sets are removed.
  expect(first.sent.RemoveManyTyreSets).toBeUndefined();
});

test.each<[string, TyreConfirmation, object]>([
  ['sets', { type: 'multipleTyreSetsDelete', data: setsOf(['A', 'one', null, 'two']) }, ['one', 'three']],
  [
    'sets and tyres',
    {
      type: 'multipleTyreSetsAndTyresDelete',
      data: [
        { ...setsOf(['A', 'one'])[0], isTyreSet: true },
        { _id: 'loose', name: 'Loose', isTyreSet: false },
      ],
    },
    ['loose', 'one', 'three'],
  ],
])('deleting %s begins with their present tyres, and ends when they stay', async (_, confirmation, tyreIDs) => {
  // The row that was handed to the dialog still has "two", while the server has "three" by now.
  // The expected ids follow the server. In the mixed case "loose" comes first, because single
  // tyres are listed before those of sets.
  const now = stored(['A', 'one', null, 'three']);
  const { sent, press, setOpen } = confirm(confirmation, { ...now, RemoveManyTyres: new Error('In use') });
  await press();
  await screen.findByText('In use');
  // There is no `RemoveManyTyreSets` here: the failed deletion of the tyres has stopped the second
  // step.
  expect(sent).toEqual({ RemoveManyTyres: [{ tyreIDs }] });
  // The dialog closes after a failure as well, since the message is shown outside of it.
  expect(setOpen).toHaveBeenCalledWith(false);
});

// Each case has the words shown for the shared tyre and the tyres that are then deleted. With only
// A chosen, "one" stays for B and just "two" goes. When "one" is chosen itself, or B is chosen as
// well, it goes too, and the warning says that it is lost.
test.each<[string, TyreConfirmation, string, string[]]>([
  [
    'one of its sets, and stays',
    { type: 'multipleTyreSetsDelete', data: setsOf(['A', 'one', 'two']) },
    'Not deleted, since another set has them, too:M3 FL (M3, M4)',
    ['two'],
  ],
  [
    'one of its sets, and is chosen itself',
    {
      type: 'multipleTyreSetsAndTyresDelete',
      data: [
        { ...setsOf(['A', 'one', 'two'])[0], isTyreSet: true },
        { _id: 'one', name: 'M3 FL', isTyreSet: false },
      ],
    },
    'In more than one set, and lost to all of them:M3 FL (M3, M4)',
    ['one', 'two'],
  ],
  [
    'all of its sets',
    { type: 'multipleTyreSetsDelete', data: setsOf(['A', 'one', 'two'], ['B', null, null, 'one']) },
    'In more than one set, and lost to all of them:M3 FL (M3, M4)',
    ['one', 'two'],
  ],
])('a tyre of two sets loses %s', async (_, confirmation, words, tyreIDs) => {
  // The same tyre is in A at FL and in B at RL, so both set names appear behind it.
  const shared = { _id: 'one', name: 'M3 FL' };
  const items = [
    { _id: 'A', name: 'M3', tyreFL: shared, tyreFR: { _id: 'two', name: 'M3 FR' } },
    { _id: 'B', name: 'M4', tyreRL: shared },
  ];
  const { sent, press } = confirm(confirmation, {
    GetBasicTyreSetList: { tyreSets: { items } },
    RemoveManyTyres: { removeManyTyres: { deletedCount: 1 } },
    RemoveManyTyreSets: { removeManyTyreSets: { deletedCount: 1 } },
  });
  // The nearest div holds the title and the list, and its text joins them without a space. This
  // tells which of the two warnings has the tyre.
  expect((await screen.findByText('M3 FL (M3, M4)')).closest('div')?.textContent).toBe(words);
  await press();
  // The sets are removed last, so once this is recorded the request for the tyres is there, too.
  await waitFor(() => expect(sent.RemoveManyTyreSets).toBeTruthy());
  expect(sent.RemoveManyTyres).toEqual([{ tyreIDs }]);
});

/**
 * The ids equal the corners, which makes a tyre in the wrong corner visible in the record below.
 */
const tyres = ['FL', 'FR', 'RL', 'RR'].map((corner) => ({ _id: corner, name: `Set 07 ${corner}` }));

test('grouping four tyres finds those with like names, and goes on after a failure without a second set', async () => {
  const setOpen = vi.fn();
  // Read at each request, so that the same operation fails first and succeeds after the switch.
  let isBroken = true;
  const { sent } = openScreen(
    () => <TyreSetCreate open setOpen={setOpen} contestantID="car" eventID="Spa" />,
    '/tyres',
    '/tyres',
    {
      GetContestantTyresAtEvent: { event: { contestants: [{ _id: 'car', tyreIDs: ['FL', 'FR', 'RL', 'RR'] }] } },
      GetTyreInfosByIds: { tyres: { items: tyres } },
      AddTyreSet: { addTyreSet: { recordId: 'new' } },
      UpdateTyreSet: { updateTyreSet: { recordId: 'new' } },
      AddTyreSetsToContestant: () => (isBroken ? new Error('No connection') : { addTyreSetsToContestant: inUse }),
      AddTyreSetsToEventContestant: { addTyreSetsToEventContestant: inUse },
    },
  );
  const dialog = within(await screen.findByRole('dialog'));
  await userEvent.type(dialog.getByLabelText(/^Name/), 'Seven');
  // No corner is filled yet, so this save ends at the message and creates nothing.
  await userEvent.click(dialog.getByTestId('submit-btn'));
  await screen.findByText('At least one of the tyres was not selected.');

  const picker = dialog.getByLabelText('Tyre FR');
  await userEvent.click(picker);
  await userEvent.type(picker, '07 fr');
  await userEvent.keyboard('{Enter}');
  // Only FR was picked. RL gets its tyre because "Set 07 FR" turns into "Set 07 RL", which is
  // among the tyres at the event.
  await waitFor(() => expect(dialog.getByLabelText('Tyre RL')).toHaveProperty('value', 'Set 07 RL'));

  await userEvent.click(dialog.getByTestId('submit-btn'));
  await screen.findByText(/was created, but not assigned/);
  // The set exists at this point, but the dialog has to stay open for the second try.
  expect(setOpen).not.toHaveBeenCalled();
  isBroken = false;
  // The changed name makes the record differ from the stored one, so the second try has to send an
  // update.
  await userEvent.type(dialog.getByLabelText(/^Name/), '!');
  await userEvent.click(dialog.getByTestId('submit-btn'));
  await waitFor(() => expect(setOpen).toHaveBeenCalledWith(false));
  const record = { comment: null, tyreIDFL: 'FL', tyreIDFR: 'FR', tyreIDRL: 'RL', tyreIDRR: 'RR' };
  // Comparing the whole list proves that the set was added once, under its first name, although
  // the form was saved again.
  expect(sent.AddTyreSet).toEqual([{ record: { ...record, name: 'Seven' } }]);
  expect(sent.UpdateTyreSet).toEqual([{ id: 'new', record: { ...record, name: 'Seven!' } }]);
  // One entry only: the first try failed at the season and did not get as far as the event.
  expect(sent.AddTyreSetsToEventContestant).toEqual([{ contestantID: 'car', eventID: 'Spa', tyreSetIDs: ['new'] }]);
});
