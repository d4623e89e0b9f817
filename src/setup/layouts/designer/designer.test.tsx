/*
 * Drives the layout editor page through copying, importing, saving and conflicts, then checks the
 * helpers for parts and files directly. `stored` is the layout that the page tests start from, and
 * `openScreen` gets the answers for each operation by name. The tests read `sent`, which holds a
 * list of variables under the name of each mutation, to see what would have reached the server.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { openScreen } from '../../../records/openScreen.tsx';
import { readLayoutFile } from './layout-file.ts';
import { replacePart, withIDs } from './layout-parts.ts';
import { SetupSheetLayoutEditorPage } from './SetupSheetLayoutEditorPage.tsx';

const item = { _id: 'i', type: 'INPUT', fieldKey: 'frontLeft.aCamber' };
const stored = {
  _id: 'L',
  name: 'Standard',
  chassisSpecID: 'S',
  type: 'MINI',
  targetEventType: 'ANY',
  targetUsers: [{ _id: 'ann', name: 'Ann' }],
  targetUserIDs: ['ann'],
  targetRoles: [],
  updatedAt: '2026-05-01T10:00:00Z',
  blocks: [
    {
      _id: 'b',
      x: 0,
      y: 0,
      width: 3,
      height: 1,
      tabs: [{ title: 'Front', groups: [{ _id: 'g', rows: [{ items: [item] }] }] }],
    },
  ],
};

const open = (path: string) =>
  openScreen(SetupSheetLayoutEditorPage, '/layouts/:id', path, {
    GetSetupSheetStyle: { setupSheetStyle: stored },
    AddSetupSheetStyle: { addSetupSheetStyle: { recordId: 'N' } },
  });
const pickFile = async (content: object) => {
  const file = new File([JSON.stringify(content)], 'SetupSheetStyle', { type: 'application/json' });
  await userEvent.upload(await screen.findByLabelText('Import from file', { selector: 'input' }), file);
};

test('a copy takes a file and another type, keeps its own name, and leaves its source alone', async () => {
  // The page has to work where the global `ResizeObserver` is undefined.
  vi.stubGlobal('ResizeObserver', undefined);
  const { sent } = open('/layouts/L?clone=true');
  // The file brings a name and a block id that must both be absent from the record below.
  await pickFile({ name: 'Other', blocks: [{ _id: 'x', tabs: [{ title: 'Rear' }] }] });
  expect((await screen.findAllByText('Rear')).length).toBeGreaterThan(0);
  await userEvent.selectOptions(screen.getByLabelText('SetupSheet Style Type:'), 'FULL');
  expect(screen.getByRole('button', { name: 'Upgrade chassis spec' })).toHaveProperty('disabled', true);
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText('The page before');
  // No `UpdateSetupSheetStyle` among the keys means that layout L itself was not written.
  expect(Object.keys(sent)).toEqual(['AddSetupSheetStyle']);
  // The name, users and event type come from the stored layout, the type from the selection, and
  // the blocks from the file. `blocksToSend` can supply x 0, y 0 and height 1 but has no default
  // for the width, so the 6 must be set before the draft is turned into a record.
  expect(sent.AddSetupSheetStyle).toEqual([
    {
      record: {
        name: 'Copy of "Standard"',
        chassisSpecID: 'S',
        type: 'FULL',
        targetEventType: 'ANY',
        targetUserIDs: ['ann'],
        targetRoles: [],
        blocks: [{ x: 0, y: 0, width: 6, height: 1, tabs: [{ title: 'Rear', groups: [] }] }],
      },
    },
  ]);
});

test('a refused save keeps what was edited', async () => {
  const { sent } = openScreen(SetupSheetLayoutEditorPage, '/layouts/:id', '/layouts/L', {
    GetSetupSheetStyle: { setupSheetStyle: stored },
    UpdateSetupSheetStyle: new Error('You may not change layouts'),
  });
  const name = (await screen.findByLabelText('SetupSheet Style Name:')) as HTMLInputElement;
  await userEvent.type(name, ' 2');
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText('You may not change layouts');
  expect(name.value).toBe('Standard 2');
  // The button may still be disabled just after the message appears, so this waits for it.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Save' })).toHaveProperty('disabled', false));
  // A list with one entry also proves that the refused save was sent once and not repeated.
  expect(sent.UpdateSetupSheetStyle).toMatchObject([{ id: 'L', record: { name: 'Standard 2' } }]);
});

test("a colleague's newer version is not saved over without a question", async () => {
  // Plays the server's copy. The query is answered by a function, so that a later fetch sees what
  // `now` holds then and not what it held when the page opened.
  let now = stored;
  const { sent } = openScreen(SetupSheetLayoutEditorPage, '/layouts/:id', '/layouts/L', {
    GetSetupSheetStyle: () => ({ setupSheetStyle: now }),
    UpdateSetupSheetStyle: ({ record }: { record: Partial<typeof stored> }) => {
      now = { ...now, ...record };
      return { updateSetupSheetStyle: { recordId: 'L' } };
    },
  });
  await userEvent.type(await screen.findByLabelText('SetupSheet Style Name:'), ' 2');
  // The colleague's change: the blocks are emptied after the page has loaded its own version.
  now = { ...stored, blocks: [] };
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText(/^Somebody else has changed this layout/);
  // Until the question is answered, no update may go out.
  expect(sent.UpdateSetupSheetStyle).toBeUndefined();
  await userEvent.click(screen.getByRole('button', { name: 'Save mine' }));
  await screen.findByText('All changes saved!');
  // The user's blocks replace the emptied ones, so the tab "Front" is back.
  expect(now).toMatchObject({ name: 'Standard 2', blocks: [{ tabs: [{ title: 'Front' }] }] });
  // What this page has stored is no news to it.
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  // The second save passes without a question, which makes two updates in total.
  await waitFor(() => expect(sent.UpdateSetupSheetStyle).toHaveLength(2));
});

test('parts that come with the same id can be told apart, and only what holds a changed part is new', () => {
  // The same block goes in twice, so each id inside it occurs twice as well. The first occurrence
  // keeps its id and the second gets another.
  const [first, second] = withIDs([...stored.blocks, ...stored.blocks]);
  expect(first._id).toBe('b');
  expect(second._id).not.toBe('b');
  const layout = { tabs: [...(first.tabs ?? []), ...(second.tabs ?? [])] };
  // Only the item in the first tab still has the id "i", so that tab is rebuilt with an empty
  // list. The second tab must be the identical object, which is why `toBe` is used and not
  // `toEqual`.
  const next = replacePart(layout, 'i', () => []);
  expect(next.tabs[0]?.groups?.[0]?.rows?.[0]?.items).toEqual([]);
  expect(next.tabs[1]).toBe(layout.tabs[1]);
});

// Text that is no JSON and a wrong type deep inside both give no layout at all, while a file that
// leaves out its blocks is valid and gives an empty list.
test.each([
  ['no JSON', undefined],
  ['{"blocks":[{"tabs":"none"}]}', undefined],
  ['{"name":"A"}', []],
])('the file %s', (content, blocks) => {
  expect(readLayoutFile(content)?.blocks).toEqual(blocks);
});
