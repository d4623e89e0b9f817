/*
 * Checks where the focus goes when list entries vanish, by redrawing a small list with fewer names
 * and reading the focused element's text.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useFocusInList } from './useFocusInList.ts';

const List = ({ names }: { names: string[] }) => (
  <div {...useFocusInList<HTMLDivElement>('li')}>
    <button type="button">Add</button>
    <ul>
      {names.map((name) => (
        <li key={name}>
          <button type="button">{name}</button>
          <button type="button">Delete {name}</button>
        </li>
      ))}
    </ul>
  </div>
);

test('what takes the place of a deleted entry gets its focus, and nobody else does', () => {
  const view = render(<List names={['a', 'b', 'c']} />);
  const left = (...names: string[]) => {
    view.rerender(<List names={names} />);
    return document.activeElement?.textContent;
  };
  act(() => screen.getByRole('button', { name: 'Delete b' }).focus());
  // Removing "c" leaves the focus alone. Then "b" goes from place 1; only place 0 is left, so the
  // first button of "a" gets it.
  expect([left('a', 'b'), left('a')]).toEqual(['Delete b', 'a']);
  expect(left()).toBe('Add');
  act(() => screen.getByRole('button', { name: 'Add' }).blur());
  left('a');
  // After the blur no place is remembered, so the focus stays on the body.
  expect(left()).toBe(document.body.textContent);
});
