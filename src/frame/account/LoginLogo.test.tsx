/*
 * Checks that one button, found by the same name before and after the menu's code has loaded, both
 * opens and closes the menu.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { LoginLogo } from './LoginLogo.tsx';

test('the first press on the logo opens its menu, the next one closes it', async () => {
  render(<LoginLogo classNames="" />);
  await userEvent.click(screen.getByRole('button', { name: 'TARNHOLM' }));
  // The menu's module loads on this first press, hence the long timeout.
  await screen.findByRole('menuitem', { name: 'Show Changelog' }, { timeout: 20_000 });
  await userEvent.click(screen.getByRole('button', { name: 'TARNHOLM' }));
  await expect.poll(() => screen.queryByRole('menu')).toBeNull();
});
