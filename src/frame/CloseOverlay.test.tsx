import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useForm } from 'react-hook-form';
import { expect, test, vi } from 'vitest';
import { useFollowedRecord } from '../ui/form/useFollowedRecord.ts';
import { waitingPages } from '../ui/form/waitingForms.ts';
import { useUnsavedChanges } from '../ui/unsaved.ts';
import { hidePage, showPage } from './away.ts';
import { CloseOverlay } from './CloseOverlay.tsx';

/**
 * Vitest moves the vi.mock calls above the imports, so what their factories use has to be hoisted
 * as well.
 */
const shell = vi.hoisted(() => {
  const bridge = {
    requestClose() {},
    approveClose: vi.fn(),
    cancelClose: vi.fn(),
    // Until the overlay mounts and registers its listener here, requestClose does nothing.
    onCloseRequest(listener: () => void) {
      bridge.requestClose = listener;
      return () => {};
    },
    saveCache: vi.fn(),
  };
  return bridge;
});
vi.mock('./base/settings.ts', async (original) => ({ ...(await original<object>()), shellBridge: shell }));
vi.mock('./base/log.ts', () => ({ logger: { error() {} } }));
vi.mock('../api/persistence.ts', () => ({ saveCache: shell.saveCache }));

test('a half-typed form is not closed over without a question', async () => {
  vi.clearAllMocks();
  const Form = () => {
    useUnsavedChanges(true);
    return <CloseOverlay />;
  };
  render(<Form />);
  await act(async () => shell.requestClose());
  await userEvent.click(await screen.findByText('Cancel'));
  expect(shell.cancelClose).toHaveBeenCalledTimes(1);
  expect(shell.saveCache).not.toHaveBeenCalled();

  await act(async () => shell.requestClose());
  await userEvent.click(await screen.findByText('Yes, close the window'));
  expect(shell.approveClose).toHaveBeenCalledTimes(1);
});

test('the window closes only when everything is stored, or the person says so', async () => {
  vi.clearAllMocks();
  render(<CloseOverlay />);
  // One rejection for each of the two close requests; the click on Try Again finds none left, so
  // that save succeeds.
  shell.saveCache.mockRejectedValueOnce(new Error('disk full')).mockRejectedValueOnce(new Error('disk full'));
  await act(async () => shell.requestClose());
  await userEvent.click(screen.getByText('Back'));
  expect(screen.queryByText(/could not be saved/)).toBeNull();
  expect(shell.cancelClose).toHaveBeenCalledTimes(1);

  await act(async () => shell.requestClose());
  screen.getByText(/could not be saved/);
  expect(shell.approveClose).not.toHaveBeenCalled();
  await userEvent.click(screen.getByText('Try Again'));
  expect(shell.approveClose).toHaveBeenCalledTimes(1);
});

test('what a person had typed who is signed out is kept before the window closes', async () => {
  vi.clearAllMocks();
  location.hash = '/profile';
  const record = { name: '' };
  const Form = () => {
    const form = useForm({ defaultValues: record });
    useFollowedRecord(form, record);
    return (
      <>
        <input {...form.register('name')} />
        <CloseOverlay />
      </>
    );
  };
  render(<Form />);
  await userEvent.type(screen.getByRole('textbox'), 'Half');
  // With the page hidden, the overlay skips its question and keeps the open form under its path,
  // hence '/profile' below.
  act(hidePage);
  await act(async () => shell.requestClose());
  expect(shell.approveClose).toHaveBeenCalledTimes(1);
  expect(waitingPages()).toEqual(['/profile']);
  // Hiding outlives the rendered component, so it is taken back here.
  act(showPage);
});
