import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { Button, IconButton } from './Button.tsx';
import { Copy } from './icons.ts';
import { Menu } from './Menu.tsx';

vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    unobserve() {}
    disconnect() {}
  },
);

test('a tooltip that comes and goes takes neither the focus nor the next pointer', async () => {
  const view = render(<Button toolTip="Too early">Save</Button>);
  const button = screen.getByRole('button');
  button.focus();
  await userEvent.hover(button);
  await screen.findByText('Too early');

  view.rerender(<Button>Save</Button>);
  expect(document.activeElement).toBe(screen.getByRole('button'));
  await userEvent.unhover(button);
  view.rerender(<Button toolTip="Too late">Save</Button>);
  expect(document.activeElement).toBe(screen.getByRole('button'));
  expect(screen.queryByText('Too late')).toBeNull();
});

test('an icon that opens a menu tells its name', async () => {
  render(<Menu trigger={<IconButton icon={Copy} label="More" />} entries={[{ title: 'Copy' }]} />);
  await userEvent.hover(screen.getByRole('button', { name: 'More' }));
  await screen.findByText('More');
  await userEvent.click(screen.getByRole('button', { name: 'More' }));
  await screen.findByText('Copy');
  await waitFor(() => expect(screen.queryByText('More')).toBeNull());
});
