/*
 * Checks through `StyledSelectSmall` when a change of a select counts as a choice. The first two
 * tests tell options passed with the arrow keys from a direct pick; the last types letters under
 * fake timers and compares the selected option.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { StyledSelectSmall } from './StyledSelectSmall.tsx';

test('options that are only passed with the arrow keys are no choice', () => {
  const chosen = vi.fn();
  render(
    <StyledSelectSmall aria-label="Lap type" value="OUT" onChoose={chosen}>
      {['OUT', 'PUSH', 'COOL', 'IN'].map((type) => (
        <option key={type}>{type}</option>
      ))}
    </StyledSelectSmall>,
  );
  const select = screen.getByRole<HTMLSelectElement>('combobox');
  /** As browsers do it while the list is closed. */
  const pass = (value: string) => {
    // The key has to come first: a change that follows it within 100 ms counts as passed only.
    fireEvent.keyDown(select, { key: 'ArrowDown' });
    fireEvent.change(select, { target: { value } });
  };
  pass('PUSH');
  pass('COOL');
  // The select already shows "COOL", though `onChoose` has not been called.
  expect([select.value, chosen.mock.calls]).toEqual(['COOL', []]);
  fireEvent.keyDown(select, { key: 'Enter' });
  pass('IN');
  fireEvent.blur(select);
  // The first blur reports "IN"; the second finds nothing waiting and must not report it again.
  fireEvent.blur(select);
  expect(chosen.mock.calls).toEqual([['COOL'], ['IN']]);
});

test('a pick from the open list is one at once', () => {
  const chosen = vi.fn();
  render(
    <StyledSelectSmall value="a" onChoose={chosen}>
      <option>a</option>
      <option>b</option>
    </StyledSelectSmall>,
  );
  // No key came before, so the change is reported without Enter or blur.
  fireEvent.change(screen.getByRole('combobox'), { target: { value: 'b' } });
  expect(chosen.mock.calls).toEqual([['b']]);
});

test('letters choose as in any browser, but a text that is typed whole wins', () => {
  vi.useFakeTimers();
  const TypeSelect = () => {
    const [type, setType] = useState('O');
    return (
      <StyledSelectSmall value={type} onChange={({ target }) => setType(target.value)}>
        {['O', 'PR', 'PL', 'P', 'Push twice'].map((text) => (
          <option key={text}>{text}</option>
        ))}
      </StyledSelectSmall>
    );
  };
  render(<TypeSelect />);
  const select = screen.getByRole<HTMLSelectElement>('combobox');
  // Each row starts from the value that the row before has left: "x" fits no option, so "Push
  // twice" stays. "p" gives "P", though "PR" stands earlier in the list.
  for (const [keys, value] of [
    ['p', 'P'],
    ['pl', 'PL'],
    ['p', 'P'],
    ['pp', 'Push twice'],
    ['push t', 'Push twice'],
    ['x', 'Push twice'],
    ['o', 'O'],
  ]) {
    for (const key of keys) fireEvent.keyDown(select, { key });
    expect([keys, select.value]).toEqual([keys, value]);
    // Keeps the letters of one row from being joined to those of the next.
    vi.advanceTimersByTime(2_000);
  }
  vi.useRealTimers();
});
