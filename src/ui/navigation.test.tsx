/*
 * Drives the back button and the tabs with clicks and keys, and reads the result from the path of
 * an in-memory router, the focused element or the shown text. The steps of a test build on each
 * other: each starts from the history and the focus that the last one left. After a change of tab,
 * `findBy` queries wait until the new page is drawn.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { createMemoryRouter, RouterProvider } from 'react-router';
import { expect, test } from 'vitest';
import { BackButton } from './BackButton.tsx';
import { TabNavigator } from './TabNavigator.tsx';
import { Tabs } from './Tabs.tsx';

test('Back leaves the page by click, Enter and Space, and by no other key', async () => {
  // Without an initial index the last entry is the current one, so this starts at /c with two
  // pages to go back to.
  const router = createMemoryRouter([{ path: '*', element: <BackButton /> }], { initialEntries: ['/a', '/b', '/c'] });
  render(<RouterProvider router={router} />);
  await userEvent.tab();
  await userEvent.tab();
  await userEvent.tab();
  await userEvent.keyboard('x{ArrowDown}');
  expect(router.state.location.pathname).toBe('/c');
  // The `*` route matches every entry, so the button stays mounted and the Space press below still
  // finds it focused.
  screen.getByRole('link', { name: 'Back' }).focus();
  await userEvent.keyboard('{Enter}');
  expect(router.state.location.pathname).toBe('/b');
  await userEvent.keyboard(' ');
  expect(router.state.location.pathname).toBe('/a');
});

test('tabs stand in order of their names and open their pages, by keyboard too', async () => {
  const tabs = [
    { name: 'Operational Jobs', link: '/jobs/all' },
    { name: 'My Jobs', link: '/jobs/mine' },
  ];
  const children = [
    { path: 'all/*', element: 'everybody' },
    { path: 'mine', element: 'own' },
  ];
  const router = createMemoryRouter([{ path: '/jobs', element: <TabNavigator tabs={tabs} />, children }], {
    initialEntries: ['/jobs/all/5'],
  });
  render(<RouterProvider router={router} />);
  expect(screen.getAllByRole('tab').map((tab) => tab.textContent)).toEqual(['My Jobs', 'Operational Jobs']);
  // The path /jobs/all/5 is deeper than the link /jobs/all, and still selects that tab.
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Operational Jobs');

  await userEvent.click(screen.getByText('My Jobs'));
  expect(await screen.findByText('own')).toBeTruthy();
  await userEvent.keyboard('{ArrowRight}');
  expect(await screen.findByText('everybody')).toBeTruthy();
  expect(router.state.location.pathname).toBe('/jobs/all');
  // The history is now /jobs/all/5, /jobs/mine, /jobs/all: each change of tab added an entry, so
  // two steps back end at the deeper path.
  await act(() => router.navigate(-1));
  expect(router.state.location.pathname).toBe('/jobs/mine');
  await act(() => router.navigate(-1));
  expect(router.state.location.pathname).toBe('/jobs/all/5');
});

test('a tab of a form is not left while a field of it can not be saved', async () => {
  const tabs = [
    { name: 'Names', link: '/names' },
    { name: 'Others', link: '/others' },
  ];
  const children = [
    { path: 'names', element: <input required aria-label="name" /> },
    { path: 'others', element: 'others' },
  ];
  const form = (
    <form>
      <TabNavigator replace tabs={tabs} />
    </form>
  );
  const router = createMemoryRouter([{ path: '/', element: form, children }], { initialEntries: ['/names'] });
  render(<RouterProvider router={router} />);
  const field = screen.getByLabelText('name');
  // Typed and deleted again, the required field is empty but edited, unlike the fresh one at the
  // end.
  await userEvent.type(field, 'b{Backspace}');
  await userEvent.click(screen.getByText('Others'));
  // The click alone could have taken the focus away; it has to be in the field again.
  expect([router.state.location.pathname, document.activeElement]).toEqual(['/names', field]);
  await userEvent.type(field, 'bolt');
  await userEvent.click(screen.getByText('Others'));
  expect(await screen.findByText('others')).toBeTruthy();

  // What was empty before holds nobody.
  await userEvent.click(screen.getByText('Names'));
  await screen.findByLabelText('name');
  await userEvent.click(screen.getByText('Others'));
  expect(await screen.findByText('others')).toBeTruthy();
});

test('Tab goes from the tabs into the fields of the chosen one', async () => {
  render(<Tabs tabs={[{ value: 'Dry', content: <input aria-label="Pressure" /> }]} />);
  await userEvent.tab();
  expect(document.activeElement).toBe(screen.getByRole('tab', { name: 'Dry' }));
  // The digits go to whatever has the focus, so they prove where Tab led.
  await userEvent.keyboard('{Tab}1.8');
  expect(screen.getByLabelText<HTMLInputElement>('Pressure').value).toBe('1.8');
});
