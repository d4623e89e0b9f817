/*
 * Covers the tree select from its search and selection helpers up to the rendered `TreeView`. The
 * helpers are called directly or through `renderHook` on one small tree, while the other tests
 * click and type in the component and look at its rows, its pills and what it reports. `open`
 * renders the tree with a spy as `onChange`, and its `values` reads the latest report. Most
 * interaction tests pass no `value`, so the component itself keeps the selection from one step to
 * the next.
 */
import { fireEvent, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { DialogShell } from '../dialog/DialogShell.tsx';
import { TreeView, type TreeViewProps } from './TreeView.tsx';
import { flatten, useAllSearchResultNodesOpened, useFilteredTreeNodeSearchResults } from './treeSearch.ts';
import { findAllSelectedNodes, type SelectedEntry, type TreeViewItemData } from './treeViewSelection.ts';

const leaf = (label: string) => ({ label, value: label.toLowerCase() });
/**
 * Holds the shapes that matter: a branch of leaves, a branch with an empty branch in it, and a
 * leaf at the top level. Values are the labels in small letters with blanks kept, such as `le
 * mans`.
 */
const tree: TreeViewItemData[] = [
  { label: 'Race Series', value: 'series', children: [leaf('Monza'), leaf('Spa'), leaf('Le Mans')] },
  { label: 'Tests', value: 'tests', children: [leaf('Imola'), { label: 'Empty', value: 'empty', children: [] }] },
  leaf('Shakedown'),
];
/**
 * Label and value are alike, which is what lets `findAllSelectedNodes` take a value unknown to the
 * tree as free text.
 */
const entries = (...values: string[]): SelectedEntry[] => values.map((value) => ({ label: value, value }));

// Both label and search text lose blanks and capitals, so ` LE  MANS ` is compared as `lemans`.
// `raceseries` matches no leaf but the branch itself, which therefore keeps all its children.
test.each([
  ['lemans', ['Race Series', 'Le Mans']],
  [' LE  MANS ', ['Race Series', 'Le Mans']],
  ['raceseries', ['Race Series', 'Monza', 'Spa', 'Le Mans']],
  ['nothing', []],
])('searching %j finds %j', (text, labels) => {
  const { result } = renderHook(() => {
    const found = useFilteredTreeNodeSearchResults(tree, text);
    return { ...found, open: useAllSearchResultNodesOpened(found.userIsSearching, [], found.searchResultList) };
  });
  expect(flatten(result.current.searchResultList).map((item) => item.label)).toEqual(labels);
  expect(result.current.open).toEqual(labels.length ? ['series'] : []);
});

test('words may stand anywhere on the way down to an item', async () => {
  const corner = (label: string) => ({
    label,
    value: label,
    children: ['aCamber', 'aCaster'].map((word) => ({ label: word, value: `${label}.${word}` })),
  });
  const taken = new Set(['frontLeft.aCamber']);
  const { values } = open({
    data: [corner('frontLeft'), corner('rearLeft'), corner('rearRight')],
    value: null,
    taken,
    isSingle: true,
    searchesPaths: true,
  });
  const search = screen.getByRole('textbox');
  // Both words have to occur in one path: `.rearright.acamber` has them, while the paths under
  // `frontLeft` and `rearLeft` lack `right`.
  await userEvent.type(search, 'right camber{Enter}');
  expect(values()).toEqual(['rearRight.aCamber']);
  // What others have already is not meant again.
  await userEvent.type(search, 'left{Enter}');
  // `left` matches four leaves. The first, `frontLeft.aCamber`, is taken, and the expected choice
  // is the camber of the other corner, not `frontLeft.aCaster`, which comes next in the tree.
  expect(values()).toEqual(['rearLeft.aCamber']);
});

// Without blanks the key is empty, and every label includes an empty text; the hook has to stop
// before matching, or it would report a search.
test('blanks alone are no search', () => {
  const { result } = renderHook(() => useFilteredTreeNodeSearchResults(tree, '  '));
  expect(result.current).toEqual({ userIsSearching: false, searchResultList: tree });
});

// A branch stands for its leaves only when all of them are selected: `spa` alone stays `Spa`, but
// with `monza` and `le mans` it becomes `Race Series`. Free text comes before the items of the
// tree, which follow in tree order.
test.each([
  [['spa'], ['Spa']],
  [
    ['spa', 'monza', 'le mans', 'shakedown'],
    ['Race Series', 'Shakedown'],
  ],
  [
    ['own words', 'spa'],
    ['own words', 'Spa'],
  ],
])('the pills of %j are %j', (values, labels) => {
  expect(findAllSelectedNodes(tree, entries(...values), true).map((entry) => entry.label)).toEqual(labels);
});

function open(props: Partial<TreeViewProps> = {}) {
  const changed = vi.fn();
  // The props come last, so a test can replace the tree, the label or the spy; `values` knows
  // nothing of a replaced spy.
  render(<TreeView data={tree} onChange={changed} label="Events" {...props} />);
  return { changed, values: () => changed.mock.lastCall?.[0].map((entry: SelectedEntry) => entry.value) };
}
const row = (name: string) => screen.getByRole('treeitem', { name });

test('a branch selects what is missing, then clears everything', async () => {
  const { values } = open();
  await userEvent.click(screen.getByRole('textbox'));
  await userEvent.click(row('Race Series'));
  await userEvent.click(row('Spa'));
  expect(row('Race Series').getAttribute('aria-checked')).toBe('mixed');
  // Clicking the row of a branch opened it above; its mark is what selects. The first mark belongs
  // to the first row, `Race Series`.
  const [mark] = screen.getAllByTestId('selection-mark');
  await userEvent.click(mark);
  // Missing leaves are appended to the selection, so `spa` stays first although `Monza` precedes
  // it in the tree.
  expect(values()).toEqual(['spa', 'monza', 'le mans']);
  expect(screen.getAllByRole('button', { name: /^Remove/ }).map((b) => b.getAttribute('aria-label'))).toEqual([
    'Remove Race Series',
  ]);
  await userEvent.click(mark);
  expect(values()).toEqual([]);
});

test('a branch without items keeps the branch above it from nothing', async () => {
  open({ value: entries('imola') });
  await userEvent.click(screen.getByRole('textbox'));
  // `Empty` has no leaf to select and is left out of the count, so `Imola` alone makes `Tests`
  // full.
  expect(row('Tests').getAttribute('aria-checked')).toBe('true');
});

test('a text that the tree does not know can be added', async () => {
  const { values } = open({ displayAlsoIndividualKey: true });
  const search = screen.getByRole('textbox') as HTMLInputElement;
  await userEvent.type(search, 'Filming day');
  await userEvent.click(screen.getByRole('button', { name: 'Filming day' }));
  expect(values()).toEqual(['Filming day']);
  expect(search.value).toBe('');
  expect(screen.getByRole('button', { name: 'Remove Filming day' })).toBeTruthy();
});

test('a search without a match says so, unless its text can be added', async () => {
  const { rerender } = render(<TreeView data={tree} />);
  await userEvent.type(screen.getByRole('textbox'), 'Filming day');
  expect(screen.getByText('No options')).toBeTruthy();
  // The typed text outlives the rerender, so the same search is now judged with free text allowed.
  rerender(<TreeView data={tree} displayAlsoIndividualKey />);
  expect(screen.queryByText('No options')).toBeNull();
});

test('a pill that is removed leaves the focus to the next one', async () => {
  open();
  await userEvent.tab();
  // Each name takes the place of the one before.
  await userEvent.keyboard('monza{Enter}imola{Enter}shakedown{Enter}');
  const left = async (key: string) => {
    await userEvent.keyboard(key);
    return document.activeElement?.getAttribute('aria-label');
  };
  screen.getByRole('button', { name: 'Remove Imola' }).focus();
  // The pills stand in tree order: Monza, Imola, Shakedown. Focus moves to the following pill,
  // from the last one back to the one before, and to the list's button when no pill is left. The
  // array runs its steps in order, and both Enter and the space bar remove.
  expect([await left('{Enter}'), await left(' '), await left('{Enter}')]).toEqual([
    'Remove Shakedown',
    'Remove Monza',
    'Close the list',
  ]);
});

test('the second click of a double click leaves the pill that has come under the pointer', async () => {
  const { values } = open();
  await userEvent.tab();
  await userEvent.keyboard('monza{Enter}imola{Enter}shakedown{Enter}');
  // `detail` is the browser's count of clicks in quick succession. The 1 removes Imola; the 2 then
  // lands on Shakedown, which has moved into its place, and must do nothing.
  for (const [name, detail] of [
    ['Imola', 1],
    ['Shakedown', 2],
  ] as const)
    fireEvent.click(screen.getByRole('button', { name: `Remove ${name}` }), { detail });
  expect(values()).toEqual(['monza', 'shakedown']);
});

test('the keyboard opens a branch and selects in it', async () => {
  const { values } = open();
  await userEvent.tab();
  // The first arrow goes to `Race Series`, the right arrow opens it, and the next arrow reaches
  // `Monza`.
  await userEvent.keyboard('{ArrowDown}{ArrowRight}{ArrowDown}{Enter}');
  expect(values()).toEqual(['monza']);
  // No button stands between it and the next field.
  await userEvent.tab();
  expect(document.activeElement).toBe(document.body);
});

test('a tree without items cannot be opened', async () => {
  open({ data: [] });
  expect(screen.getByText('No data available')).toBeTruthy();
  expect(screen.queryByRole('textbox')).toBeNull();
});

test('Escape closes the list first, and only then the dialog around it', async () => {
  const close = vi.fn();
  render(
    <DialogShell open title="Edit" onCloseRequest={close}>
      <TreeView data={tree} />
    </DialogShell>,
  );
  await userEvent.click(screen.getByRole('textbox'));
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByRole('tree')).toBeNull();
  // The first Escape may close only the list; if the dialog reacted to it too, an edit would be
  // lost with the list.
  expect(close).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(close).toHaveBeenCalledTimes(1);
});

test('Enter takes what begins with the typed letters, and sends no form where nothing is found', async () => {
  const [changed, sent] = [vi.fn(), vi.fn((event) => event.preventDefault())];
  render(
    <form onSubmit={sent}>
      <TreeView data={[leaf('Brake balance'), leaf('Rake')]} onChange={changed} />
      <button type="submit">Save</button>
    </form>,
  );
  const search = screen.getByRole('textbox');
  // `Brake balance` comes first and also contains `rake`, so taking the first match would be wrong
  // here.
  await userEvent.type(search, 'rake{Enter}');
  expect(changed.mock.lastCall?.[0]).toEqual([leaf('Rake')]);
  // No label contains an `s`. Enter in a text field normally submits the form around it, so the
  // key has to be held back even when there is nothing to choose.
  await userEvent.type(search, 's{Enter}');
  expect(changed).toHaveBeenCalledOnce();
  expect(sent).not.toHaveBeenCalled();
});

test('who types before the items are there takes one as soon as they are, or has gone on', async () => {
  const changed = vi.fn();
  const treeOf = (props: Pick<TreeViewProps, 'data' | 'isLoading'>) => (
    <>
      <TreeView onChange={changed} {...props} />
      <button type="button">Save</button>
    </>
  );
  const { rerender } = render(treeOf({ data: [], isLoading: true }));
  await userEvent.tab();
  await userEvent.keyboard('spa');
  // Same component, new props: the text typed during loading has to survive, so that Enter finds
  // `Spa`.
  rerender(treeOf({ data: tree }));
  await userEvent.keyboard('{Enter}');
  expect(changed.mock.lastCall?.[0]).toEqual([leaf('Spa')]);

  // This time the focus moves to the button before the items arrive, so their arrival must not
  // open the list.
  rerender(treeOf({ data: [], isLoading: true }));
  await userEvent.tab();
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Save' }));
  rerender(treeOf({ data: tree }));
  expect(screen.queryByRole('tree')).toBeNull();
});

test('a search leaves no rows behind, also where several rows mean the same', async () => {
  // `Spring` and `Camber` have the same values under both corners, so a value alone doesn't
  // identify a row. Rows confused with each other could remain or go missing when the search ends.
  const corner = (label: string) => ({ label, value: label, children: [leaf('Spring'), leaf('Camber')] });
  open({ data: ['Front', 'Rear'].map(corner), initiallyOpenNodes: ['Front', 'Rear'], isAlwaysOpen: true });
  await userEvent.type(screen.getByRole('textbox'), 'spring');
  const rows = () => screen.getAllByRole('treeitem').map(({ textContent }) => textContent);
  expect(rows()).toEqual(['Front', 'Spring', 'Rear', 'Spring']);
  await userEvent.clear(screen.getByRole('textbox'));
  expect(rows()).toEqual(['Front', 'Spring', 'Camber', 'Rear', 'Spring', 'Camber']);
});
