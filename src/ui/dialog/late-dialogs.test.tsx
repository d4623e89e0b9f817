/*
 * Checks when a dialog may appear while somebody is typing. The first test holds back a question
 * with `whileTyping="wait"` and moves faked clocks by hand; the second lets the dialog's code
 * arrive late through a promise that it resolves itself; the third opens by a key shortly after
 * typing. Since `watchTyping` is set up once for the whole file, the rounds inside a test unmount
 * their page before the next one begins.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { type ComponentProps, useState } from 'react';
import { beforeAll, expect, test, vi } from 'vitest';
import { lazily } from '../lazily.tsx';
import { watchTyping } from '../typing.ts';
import { ModalConfirm } from './ModalConfirm.tsx';

beforeAll(watchTyping);

const dialog = () => screen.queryByRole('dialog');
/**
 * Real time, spent inside `act` so that state changes which come meanwhile are rendered.
 */
const pause = (ms: number) => act(() => new Promise((resolve) => setTimeout(resolve, ms)));

test('a question that comes by itself waits until nobody types, and whoever goes on in the next field, too', async () => {
  let ask = () => {};
  function Sheet() {
    const [isOpen, setOpen] = useState(false);
    ask = () => setOpen(true);
    return (
      <>
        <input aria-label="Clicks" />
        <input aria-label="Toe" />
        <ModalConfirm open={isOpen} setOpen={setOpen} title="Correct?" onConfirm={() => {}} whileTyping="wait" />
      </>
    );
  }
  render(<Sheet />);
  // Only these clocks: a busy machine may take longer than a person for the next letter.
  vi.useFakeTimers({ toFake: ['performance', 'setInterval', 'clearInterval'] });
  // `void` keeps the callback from returning a value, so that `act` stays synchronous.
  const pass = (ms: number) => act(() => void vi.advanceTimersByTime(ms));
  await userEvent.type(screen.getByLabelText('Clicks'), '1');
  act(() => ask());
  pass(1_200);
  // These keys go to whatever has the focus. The value 12.75 further down shows that no dialog
  // took it after the first digit.
  await userEvent.keyboard('2.75');
  pass(1_200);
  await userEvent.click(screen.getByLabelText('Toe'));
  pass(300);
  await userEvent.keyboard('3');
  pass(1_200);
  expect(dialog()).toBeNull();
  expect(screen.getByLabelText('Clicks')).toHaveProperty('value', '12.75');
  await userEvent.keyboard('{Enter}');
  // After Enter the wait is short: at 900 ms there is still no dialog, and at 1,100 ms it is
  // there, whereas 1,200 ms after a mere digit were not enough.
  pass(900);
  expect(dialog()).toBeNull();
  pass(200);
  expect(dialog()?.textContent).toContain('Correct?');
  expect(screen.getByLabelText('Toe')).toHaveProperty('value', '3');
  vi.useRealTimers();
});

test('a dialog that was asked for opens late only for those who have not gone on to type elsewhere', async () => {
  for (const [isTyping, end] of [
    [true, ''],
    [true, '{Tab}'],
    [false, ''],
  ] as const) {
    let finish = () => {};
    const code = new Promise<{ Confirm: typeof ModalConfirm }>((resolve) => {
      finish = () => resolve({ Confirm: ModalConfirm });
    });
    // Made anew in each round, as a component that had already loaded its code would not be late.
    const Late = lazily<'Confirm', ComponentProps<typeof ModalConfirm>>(() => code, 'Confirm', null);
    function Page() {
      const [isOpen, setOpen] = useState(false);
      return (
        <>
          <button type="button" onClick={() => setOpen(true)}>
            Assign
          </button>
          <input aria-label="Clicks" onKeyDown={({ key }) => key === 'F2' && setOpen(true)} />
          {isOpen && <Late open setOpen={setOpen} title="Assign" onConfirm={() => {}} />}
        </>
      );
    }
    const { unmount } = render(<Page />);
    const button = screen.getByText('Assign');
    await userEvent.click(button);
    await userEvent.click(screen.getByLabelText('Clicks'));
    // With `{Tab}` the focus has left the field again before the code arrives, and the dialog must
    // stay away all the same.
    if (isTyping) await userEvent.keyboard(`12${end}`);
    await act(async () => finish());
    // Without this pause the poll could succeed at once, before a dialog that wrongly opens has
    // had time to show.
    await pause(50);
    // `isTyping` stands on both sides only so that a failure tells which round it was.
    await expect.poll(() => [isTyping, !!dialog()]).toEqual([isTyping, !isTyping]);
    if (isTyping) {
      // It is closed, so that the next press opens it, as does a key in the middle of a text.
      await userEvent.type(screen.getByLabelText('Clicks'), '3{F2}');
      await screen.findByRole('dialog', { name: 'Assign' });
    }
    unmount();
  }
});

test('a key opens a row or takes what a list offers, also after one has typed, and somewhat later', async () => {
  function List() {
    const [isOpen, setOpen] = useState(false);
    // As grids tell of keys, or after a question to the server.
    const openBy = ({ key }: { key: string }) => key === 'Enter' && setTimeout(() => setOpen(true), 10);
    return (
      <>
        <input aria-label="Search" aria-activedescendant="run" onKeyDown={openBy} />
        {/* biome-ignore lint/a11y: as a cell of a grid */}
        <div tabIndex={0} onKeyDown={openBy}>
          Run 1
        </div>
        <ModalConfirm open={isOpen} setOpen={setOpen} title="Run 1" onConfirm={() => {}} />
      </>
    );
  }
  // In the first round Enter is pressed in the search field itself, in the second on the row that
  // Tab leads to.
  for (const keys of ['run{Enter}', 'run{Tab}{Enter}']) {
    const { unmount } = render(<List />);
    await userEvent.type(screen.getByLabelText('Search'), keys);
    await screen.findByRole('dialog', { name: 'Run 1' });
    unmount();
  }
});
