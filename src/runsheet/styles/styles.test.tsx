/*
 * Tests run sheet styles from the stored record to the editor page. The first half puts a style
 * with every kind of block into a test store once, while the module loads, and uses the blocks
 * read back for the file round trip and the settings dialogs. The second half opens the whole page
 * with canned answers and looks at what it sends. Helpers such as `press` are defined below some
 * tests that use them, which works because test bodies run only after the module has been
 * evaluated.
 */
import { render, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { GraphQLList, type GraphQLNamedType } from 'graphql';
import { expect, test, vi } from 'vitest';
import { prepare, run } from '../../../server/execute.ts';
import { openStore } from '../../../server/testing/ask.ts';
import { sample } from '../../../server/testing/samples.ts';
import { GetRunSheetStyleDocument } from '../../api/generated/operations/GetRunSheetStyle.ts';
import { openScreen } from '../../records/openScreen.tsx';
import {
  blockKinds,
  type RunSheetStyle,
  type RunSheetStyleBlock,
  toRunSheetStyleBlocksInput,
} from '../blocks/run-sheet-style.ts';
import { RunSheetStyleEditorPage } from './RunSheetStyleEditorPage.tsx';
import { BlockSettingsDialog } from './settings/BlockSettingsDialog.tsx';
import { readStyleFile, styleFileContent } from './style-file.ts';

const { schema, ask, asker } = openStore();

/** Stores a style, and reads it as the page does. */
async function storeStyle(record: object): Promise<RunSheetStyle> {
  const { recordId: id } = await ask('addRunSheetStyle', { record }, '{ recordId }');
  const document = prepare(schema, GetRunSheetStyleDocument as string);
  const { data } = await run({ schema, document: document as never, contextValue: asker(), variableValues: { id } });
  // Leaves plain JSON data, as a client would have it from a response.
  return JSON.parse(JSON.stringify(data?.runSheetStyle));
}

/** Blocks of all kinds, with everything that can be set. */
const everything = sample(
  schema,
  new GraphQLList(schema.getType('RunSheetStyleBlockInput') as never),
  'blocks',
  schema.getType('RunSheetStyle') as GraphQLNamedType,
);
/**
 * Awaited at the top level because test.each below needs the blocks when the tests are being
 * declared, not when they run.
 */
const stored = await storeStyle({ name: 'All', blocks: everything, lapFlags: { PUSH: 'Flat out' } });
const blocks = stored.blocks as RunSheetStyleBlock[];

/**
 * The replacer sees every key at every depth, so IDs of nested rows go as well as those of blocks.
 * Two stored copies need not agree on them.
 */
const withoutIDs = (value: unknown) =>
  JSON.parse(JSON.stringify(value, (name, inner) => (name === '_id' ? undefined : inner)));

test('a style that is exported and imported has the same blocks and settings', async () => {
  // Guards the sample itself: a kind missing from it would otherwise go untested without notice.
  // Only the left side is sorted, so blockKinds has to be in alphabetical order.
  expect(blocks.map(({ __typename }) => __typename).sort()).toEqual(blockKinds);
  const file = readStyleFile(styleFileContent(stored));
  // Blocks as read carry __typename, which is not how the server takes them, hence the conversion
  // before they are stored again.
  const again = await storeStyle({ name: file?.name, blocks: toRunSheetStyleBlocksInput(file?.blocks ?? []) });
  expect(withoutIDs(again.blocks)).toEqual(withoutIDs(blocks));
  expect(again.name).toBe('All');
});

// One run per kind of block. The sample has isShownWhenFolded on, so a single click must turn it
// off and leave all else equal. The pattern for the checkbox allows for different wordings of its
// label.
test.each(blocks)('settings of $__typename: one changes, the others stay', async (block) => {
  const save = vi.fn();
  render(<BlockSettingsDialog block={block} lapFlags={{}} onSave={save} onClose={() => {}} />);
  await userEvent.click(screen.getByRole('checkbox', { name: /when (the )?run ?sheet is folded/i }));
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(save).toHaveBeenCalled());
  expect(JSON.parse(JSON.stringify(save.mock.lastCall?.[0]))).toEqual({ ...block, isShownWhenFolded: false });
});

const blockOf = (kind: string, more: object) =>
  ({ ...blocks.find(({ __typename }) => __typename === kind), ...more }) as RunSheetStyleBlock;

// The KPI starts with an upper limit of 3 and no lower one. Decimals of 2.5 lie within 0 to 10 but
// are not whole, so the first save is refused. A lower limit of 4 then brings up the message of
// the upper field, which was not touched itself; 0 clears it.
test('a KPI with limits the wrong way round is not taken', async () => {
  const lapKPIs = [{ field: 'vMax', label: 'Speed', upperLimit: { limit: 3 } }];
  const block = blockOf('LapTableBlock', { lapKPIs });
  const save = vi.fn();
  render(<BlockSettingsDialog block={block} lapFlags={{}} onSave={save} onClose={() => {}} />);
  await press('Configure KPI Layout');
  // Searches are confined to the inner dialog, as the block's dialog has a Save button too.
  const dialog = within(await screen.findByTestId('KPI Layout-modal'));
  const type = async (name: string, text: string) => {
    await userEvent.clear(dialog.getByLabelText(name));
    await userEvent.type(dialog.getByLabelText(name), text);
  };
  await type('Decimals', '2.5');
  await userEvent.click(dialog.getByRole('button', { name: 'Save' }));
  await dialog.findByText('Must be a whole number');
  await type('Decimals', '2');
  await type('Lower ≤', '4');
  await dialog.findByText('Must not be below the lower limit');
  await type('Lower ≤', '0');
  await userEvent.click(dialog.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(screen.queryByTestId('KPI Layout-modal')).toBeNull());
  // Saving the list only hands its rows to the block's form; onSave waits for the block's own
  // Save.
  expect(save).not.toHaveBeenCalled();
  await press('Save');
  await waitFor(() => expect(save).toHaveBeenCalled());
  expect(save.mock.lastCall?.[0].lapKPIs).toMatchObject([
    { decimals: 2, lowerLimit: { limit: 0 }, upperLimit: { limit: 3 } },
  ]);
});

// Limits are typed in the unit of the row's field and saved in base units: 80 °C becomes 80 +
// 273.15 = 353.15 K, and 3 km becomes 3000 m. For pressure the shorthand applies, so 185 is read
// as 1.85 bar and saved as 185,000 Pa.
test.each([
  ['P_TYRE_TARGET', '185', 185_000],
  ['T_TYRE_SURFACE', '80', 353.15],
  ['H_TYRE_TREAD', '2.5', 0.0025],
  ['PRE_RUN_MILEAGE', '3', 3000],
])('the limit of %s: %s', async (field, text, expected) => {
  // The units of the two boxes are set here because typedUnitForTyreTableField blanks the block's
  // own pressure and temperature units.
  const boxes = { standardTyrePressureBox: { unit: 'BAR' }, standardTyreTempBox: { unit: 'CELSIUS' } };
  const block = blockOf('TyreTableBlock', { ...boxes, mileageUnit: 'KILOMETRES', tyreTableRows: [{ field }] });
  const save = vi.fn();
  render(<BlockSettingsDialog block={block} lapFlags={{}} onSave={save} onClose={() => {}} />);
  await press('Configure Table Layout');
  await userEvent.type(screen.getByLabelText('Lower Limit'), text);
  await press('Confirm');
  await press('Save');
  await waitFor(() => expect(save).toHaveBeenCalled());
  expect(save.mock.lastCall?.[0].tyreTableRows[0].lowerLimit.limit).toBeCloseTo(expected, 6);
});

const comment = (title: string) => ({ __typename: 'CommentBlock', _id: title, field: 'runDescription', title });
const small = { _id: 'S', name: 'Small', lapFlags: null, blocks: [comment('Run')] };
/**
 * Answers in `more` are spread last, so a test can replace the small style, as the last two do.
 */
const open = (path: string, more: Parameters<typeof openScreen>[3] = {}) =>
  openScreen(RunSheetStyleEditorPage, '/styles/:id', path, { GetRunSheetStyle: { runSheetStyle: small }, ...more });
const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));
const pickFile = async (content: string) =>
  userEvent.upload(
    await screen.findByLabelText('Load RunSheetStyle from json', { selector: 'input' }),
    new File([content], 'style.json', { type: 'application/json' }),
  );

test('a copy takes blocks from a file and leaves its source alone', async () => {
  const { sent } = open('/styles/S?clone=true', { AddRunSheetStyle: { addRunSheetStyle: { recordId: 'N' } } });
  const name = (await screen.findByLabelText('RunSheet Style Name:')) as HTMLInputElement;
  // Three ways to fail: JSON without a style, text that is not JSON, and a block of an unknown
  // kind. readStyleFile gives undefined for each.
  for (const wrong of ['{}', 'no style', '{"runSheetStyle":{"blocks":[{"__typename":"Other"}]}}'])
    await pickFile(wrong);
  // Several messages may be on show after three wrong files, so a query for exactly one could
  // fail.
  expect(await screen.findAllByText('This file holds no run sheet style.')).not.toHaveLength(0);
  expect(name.value).toBe('Copy of "Small"');
  await pickFile(JSON.stringify({ runSheetStyle: { name: 'Other', blocks: [comment('Tyres')] } }));
  await waitFor(() => expect(name.value).toBe('Copy of "Imported Other"'));
  await press('Save');
  await screen.findByText('The page before');
  expect(sent).toMatchObject({
    AddRunSheetStyle: [{ record: { name: 'Copy of "Imported Other"', blocks: [{ type: 'COMMENT', title: 'Tyres' }] } }],
  });
});

test("a colleague's newer version is not saved over without a question", async () => {
  // The answer below is a function, so each request gets the value this has at that moment.
  let now: object = small;
  const { sent } = open('/styles/S', {
    GetRunSheetStyle: () => ({ runSheetStyle: now }),
    UpdateRunSheetStyle: { updateRunSheetStyle: { recordId: 'S' } },
  });
  await press('Job List');
  // Changed only after the editor has loaded its version, so that Save comes upon a different one.
  now = { ...small, blocks: [comment('Driver')] };
  await press('Save');
  await screen.findByText(/^Somebody else has changed this run sheet style/);
  expect(sent).toEqual({});
  await press('Save mine');
  await screen.findByText('The page before');
  // The colleague's 'Driver' block is gone: 'Save mine' sends the blocks as edited here, without
  // merging.
  expect(sent.UpdateRunSheetStyle).toMatchObject([
    { id: 'S', record: { blocks: [{ title: 'Run' }, { type: 'JOB_LIST' }] } },
  ]);
});

test('a style that cannot be read opens no editor', async () => {
  open('/styles/S', { GetRunSheetStyle: new Error('Not now') });
  await screen.findByText('Unable to connect to the database.');
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
});
