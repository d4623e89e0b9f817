/*
 * Drives the pickers through the DOM, with keyboard and mouse, and checks which calls of onChange
 * they make and what their field shows afterwards. The list box is rendered again with other props
 * to play a list that loads, is replaced or grows. The searchable choice sits in a small parent
 * with state, so that a pick comes back as its value. Waits of one timer turn stand where a picker
 * opens or marks an entry late.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { PlainCustomSelect } from './form/PlainCustomSelect.tsx';
import { SearchSelect } from './SearchSelect.tsx';
import { SelectBox } from './SelectBox.tsx';
import { StyledSelectSmall } from './StyledSelectSmall.tsx';

const events = [
  { _id: '1', name: 'Monza' },
  { _id: '2', name: 'Spa' },
];

test('a list box whose value is none of its options chooses one, once they are there', () => {
  const choose = vi.fn();
  const box = (props: object) => (
    <SelectBox options={events} value="gone" onChange={choose} nameVariable="name" {...props} />
  );
  // While the list loads, the options that it already has must not lead to a choice, and an empty
  // list has none to offer.
  const { rerender } = render(box({ isLoading: true }));
  rerender(box({ options: [] }));
  expect(choose).not.toHaveBeenCalled();
  expect(screen.getByText('No options')).toBeTruthy();
  rerender(box({}));
  // Without findDefaultOption the first entry was taken, '1'; here its answer '2' goes first. The
  // value '1' after that is an option, so it adds no third call.
  rerender(box({ value: 'gone too', findDefaultOption: () => '2' }));
  rerender(box({ value: '1' }));
  expect(choose.mock.calls).toEqual([['1'], ['2']]);
});

test('a list box that was opened once reports only what somebody chooses, whatever its list becomes', async () => {
  const choose = vi.fn();
  const box = (ids: string, value: string) => (
    <SelectBox
      options={[...ids].map((_id) => ({ _id, name: `Run ${_id}` }))}
      value={value}
      onChange={choose}
      nameVariable="name"
    />
  );
  const { rerender } = render(box('12', '2'));
  const button = screen.getByRole('combobox');
  await userEvent.click(button);
  await userEvent.keyboard('{Escape}');
  // To another session, and back to its other run.
  rerender(box('34', '3'));
  // The value goes from 2 over 3 to 1 by props alone, which must not be reported as a choice.
  rerender(box('12', '1'));
  expect(choose).not.toHaveBeenCalled();

  // The run of a colleague arrives while the list is open.
  await userEvent.keyboard('{Enter}');
  // The chosen entry is marked one turn later.
  await act(() => new Promise((resolve) => setTimeout(resolve)));
  await userEvent.keyboard('{ArrowDown}');
  // The mark has moved from Run 1 to Run 2. Run 3 joining the list must not reset it, so Enter
  // still picks 2.
  rerender(box('123', '1'));
  await userEvent.keyboard('{Enter}');
  expect(choose.mock.calls).toEqual([['2']]);
  // Runs 1 and 2 leave the list, and the focus must still stay on the button.
  rerender(box('3', '3'));
  expect(document.activeElement).toBe(button);
});

test('a searchable choice is found by typing, and only a pick changes it', async () => {
  const choose = vi.fn();
  // With these the list has 2002 entries, enough to show that only a part of them, fewer than 100,
  // is drawn at once.
  const others = Array.from({ length: 2000 }, (_, i) => ({ value: `more ${i}`, label: `Track ${i}` }));
  const options = [...events.map(({ _id, name }) => ({ value: _id, label: name })), ...others];
  function Choice() {
    const [value, setValue] = useState<(typeof options)[0] | null>(options[0]);
    return (
      <SearchSelect
        aria-label="Event"
        options={options}
        value={value}
        onChange={(next) => {
          choose(next);
          setValue(next);
        }}
      />
    );
  }
  render(<Choice />);
  const input = screen.getByRole<HTMLInputElement>('combobox', { name: 'Event' });
  await userEvent.click(input);
  expect(screen.getAllByRole('option').length).toBeLessThan(100);
  await userEvent.clear(input);
  // Enter picks nothing in an emptied field, nor after a text that matches no entry. Escape then
  // brings back the name of the value.
  await userEvent.keyboard('{Enter}xyz{Enter}{Escape}{Escape}');
  expect(input.value).toBe('Monza');
  expect(choose).not.toHaveBeenCalled();

  // What is typed takes the place of the name that stands there.
  for (const place of [1, 0]) {
    // Leaving the field and coming back starts each round afresh: "Sp" must find Spa, then "Mo"
    // must find Monza.
    await userEvent.tab({ shift: true });
    await userEvent.tab();
    await userEvent.keyboard(options[place].label.slice(0, 2));
    // The list opens one turn later.
    await act(() => new Promise((resolve) => setTimeout(resolve)));
    await userEvent.keyboard('{Enter}');
    expect(choose).toHaveBeenLastCalledWith(options[place]);
    expect(input.value).toBe(options[place].label);
  }
});

const noChange = () => {};
test.each([
  ['a list box', <SelectBox key="" options={events} value="1" onChange={noChange} nameVariable="name" />],
  [
    'a choice that is searched',
    <SearchSelect key="" options={[{ value: '1', label: 'Monza' }]} value={null} onChange={noChange} />,
  ],
  [
    'a choice from a tree',
    <PlainCustomSelect
      key=""
      select="single"
      options={events.map(({ _id, name }) => ({ value: _id, label: name }))}
      value="1"
      onChange={noChange}
    />,
  ],
])('a double click opens %s, and leaves it open', async (_, choice) => {
  render(choice);
  const field = screen.getByRole('combobox');
  // The second click must not undo what the first one opened.
  await userEvent.dblClick(field);
  // What it would close, it closes one turn later.
  await act(() => new Promise((resolve) => setTimeout(resolve)));
  expect(field.getAttribute('aria-expanded')).toBe('true');
});

test('a value that is no option of a select shows as nothing, not as the first option', () => {
  render(
    <StyledSelectSmall aria-label="Compound" value="gone" onChange={() => {}}>
      <option value="soft">Soft</option>
    </StyledSelectSmall>,
  );
  // A browser left to itself would select index 0 here, "Soft".
  expect(screen.getByRole<HTMLSelectElement>('combobox').selectedIndex).toBe(-1);
});
