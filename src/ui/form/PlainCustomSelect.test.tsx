/*
 * Drives `PlainCustomSelect` as a person would, by clicks and typing, and checks the reported
 * values and the visible text. The tests cover selecting by branch, badges, values that are no
 * longer offered, automatic choices, searching, and the difference between `onChange` and
 * `onChoose`. `openMany` keeps the value in state for tests that need a choice to take effect; the
 * others render with fixed props, so there a reported change does not come back as a new value.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { PlainCustomSelect, type PlainCustomSelectProps } from './PlainCustomSelect.tsx';
import type { SelectOption } from './selectOptions.ts';

/**
 * `flat(2)` gives "Option 1" and "Option 2" with the values o1 and o2.
 */
const flat = (count: number): SelectOption[] =>
  Array.from({ length: count }, (_, i) => ({ label: `Option ${i + 1}`, value: `o${i + 1}` }));
/**
 * Front has three leaves and Rear only one, so a single value, wing, already fills Rear.
 */
const tree: SelectOption[] = [
  { label: 'Front', value: 'front', children: [...flat(3)] },
  { label: 'Rear', value: 'rear', children: [{ label: 'Wing', value: 'wing' }] },
];

type Multiple = Extract<PlainCustomSelectProps<string>, { select: 'multiple' }>;

/**
 * Renders a multiple select that holds its own value, starting from `props.value`, and returns the
 * spy that hears each change. Opening the list is left to the test.
 */
function openMany(props: Partial<Multiple>) {
  const changed = vi.fn();
  function Select() {
    const [value, setValue] = useState(props.value ?? []);
    const change = (next: string[]) => {
      changed(next);
      setValue(next);
    };
    return (
      <PlainCustomSelect label="Parts" options={tree} {...props} select="multiple" value={value} onChange={change} />
    );
  }
  render(<Select />);
  return changed;
}
const select = () => screen.getByRole('combobox');
const marks = () => screen.getAllByRole('treeitem').map((row) => row.getAttribute('aria-checked'));

test('a branch selects and clears all its leaves', async () => {
  const changed = openMany({ value: ['o2', 'o3', 'wing'], selectingParentSelectsChildren: true });
  await userEvent.click(select());
  // Two of Front's three leaves are chosen, hence mixed; Rear's only leaf is, hence true. Just the
  // two branches have rows, as neither is expanded.
  expect(marks()).toEqual(['mixed', 'true']);
  const [front] = screen.getAllByTestId('selection-mark');
  await userEvent.click(front);
  // The first click adds only the missing leaf, at the end, and keeps the order of the rest. Front
  // is then full, so the next click removes its three leaves.
  expect(changed).toHaveBeenLastCalledWith(['o2', 'o3', 'wing', 'o1']);
  await userEvent.click(front);
  expect(changed).toHaveBeenLastCalledWith(['wing']);
});

test('one badge stands for a full branch and takes all its leaves away', async () => {
  const changed = openMany({ value: ['o1', 'wing', 'o2', 'o3'], collapseFullySelectedParents: true });
  expect(screen.getAllByRole('button', { name: /^Remove/ }).map((badge) => badge.textContent)).toEqual([
    'Front',
    'Rear',
  ]);
  // The badge lies over the area that opens the list, so its click must remove the leaves and
  // leave the list closed.
  await userEvent.click(screen.getByRole('button', { name: 'Remove Front' }));
  expect(changed).toHaveBeenLastCalledWith(['wing']);
  expect(screen.queryByRole('tree')).toBeNull();
});

test('stored choices outlive the loading of the options, and go when they are no longer offered', () => {
  const changed = vi.fn();
  const props = { select: 'multiple', value: ['o1', 'gone'], onChange: changed } as const;
  // Three stages: no options yet, options there but still loading, then ready. Only at the last
  // may "gone" be dropped, or a stored choice would be lost before its option arrives.
  const { rerender } = render(<PlainCustomSelect {...props} options={[]} />);
  rerender(<PlainCustomSelect {...props} options={flat(2)} loading />);
  expect(changed).not.toHaveBeenCalled();
  rerender(<PlainCustomSelect {...props} options={flat(2)} />);
  expect(changed).toHaveBeenCalledWith(['o1']);
});

test.each<[string, Partial<PlainCustomSelectProps<string>>, string]>([
  ['a path', { value: 'wing', selectionDisplayLabel: 'selecteds-and-ancestors' }, 'Rear.Wing'],
  ['nothing chosen', { value: null }, 'NONE'],
  ['nothing chosen, by its own name', { value: null, nullable: { label: 'No part' } }, 'No part'],
  ['an unknown value', { value: 'x' }, ''],
  ['an unknown value as text', { value: 'x', valuesNotInOptions: 'show-value-as-label' }, 'x'],
  ['no options', { options: [] }, 'No Data'],
])('a single select shows %s', (_, props, text) => {
  // The row's props come after `options`, so the last row can replace the tree with an empty list.
  render(<PlainCustomSelect<string> options={tree} {...(props as object)} select="single" />);
  expect(select().textContent).toBe(text);
});

test('choices that make themselves', () => {
  const single = vi.fn();
  const first = vi.fn();
  const unset = vi.fn();
  render(
    <>
      <PlainCustomSelect select="single" options={flat(1)} value={null} onChange={single} autoSelectIfSingleOption />
      <PlainCustomSelect select="multiple" options={flat(2)} value={[]} onChange={first} autoSelectFirstOption />
      <PlainCustomSelect select="single" options={flat(2)} value="gone" onChange={unset} nullable />
    </>,
  );
  // All three report on mount, without a click: the only option, the first of two, and null for a
  // value that is not offered.
  expect(single).toHaveBeenCalledWith('o1');
  expect(first).toHaveBeenCalledWith(['o1']);
  expect(unset).toHaveBeenCalledWith(null);
});

test('the list searches from ten options on, and starts over at the next opening', async () => {
  const picked = vi.fn();
  // Nine options are one short of the search field, ten bring it.
  const { rerender } = render(<PlainCustomSelect select="single" options={flat(9)} onChange={picked} />);
  await userEvent.click(select());
  expect(screen.queryByRole('textbox')).toBeNull();
  await userEvent.click(select());

  rerender(<PlainCustomSelect select="single" options={flat(10)} onChange={picked} />);
  await userEvent.click(select());
  // The leading space and the capitals must not keep "Option 10" from being found.
  await userEvent.type(screen.getByRole('textbox'), ' OPTION10{Enter}');
  expect(picked).toHaveBeenCalledWith('o10');
  await waitFor(() => expect(screen.queryByRole('listbox')).toBeNull());
  await userEvent.click(select());
  // All ten rows are back, so the earlier search text has not survived the closing.
  expect(screen.getAllByRole('option')).toHaveLength(10);
});

test('a name that is typed and entered chooses what is below the heading', async () => {
  const picked = vi.fn();
  render(<PlainCustomSelect select="single" options={tree} onChange={picked} enableSearch />);
  await userEvent.click(select());
  // The match lies under Rear, and Enter must pick the leaf, not the branch above it.
  await userEvent.type(screen.getByRole('textbox'), 'wing{Enter}');
  expect(picked).toHaveBeenCalledWith('wing');
});

test.each([
  ['rake', false],
  ['rake', true],
  ['le mans', false],
])('"%s" typed on the closed select finds it (with a search field: %s)', async (name, enableSearch) => {
  const picked = vi.fn();
  // "Brake" contains "rake" and comes first, and "Lemon" shares its first two letters with "Le
  // Mans". The space in "le mans" must count as text and not choose a row, so exactly one call is
  // expected.
  const options = ['Brake', 'Lemon', 'Le Mans', 'Rake'].map((label) => ({ label, value: label.toLowerCase() }));
  render(<PlainCustomSelect select="single" options={options} onChange={picked} enableSearch={enableSearch} />);
  select().focus();
  await userEvent.keyboard(`${name}{Enter}`);
  expect(picked).toHaveBeenCalledExactlyOnceWith(name);
});

test("what a select drops or picks by itself is none of a person's choices", async () => {
  const chosen = vi.fn();
  const changed = vi.fn();
  render(
    <>
      <PlainCustomSelect
        aria-label="Drivers"
        select="multiple"
        options={flat(3)}
        value={['o1', 'gone']}
        onChange={changed}
        onChoose={chosen}
      />
      <PlainCustomSelect select="single" options={flat(2)} value="gone" onChoose={chosen} nullable />
      <PlainCustomSelect select="single" options={flat(2)} value={null} onChoose={chosen} autoSelectFirstOption />
    </>,
  );
  const drivers = screen.getByRole('combobox', { name: 'Drivers' });
  // Opening and closing without a pick must not count as a choice either.
  await userEvent.click(drivers);
  await userEvent.click(drivers);
  expect(changed).toHaveBeenCalledWith(['o1']);
  expect(chosen).not.toHaveBeenCalled();
  await userEvent.click(drivers);
  await userEvent.click(screen.getByRole('option', { name: 'Option 3' }));
  // One call with one argument. "gone" is missing from it although the `value` prop still holds
  // it.
  expect(chosen.mock.calls).toEqual([[['o1', 'o3']]]);
});
