/*
 * Drives the self-saving field in a simulated page and checks what reaches the save function and
 * what the control shows afterwards. A test renders the field through `open`, types and leaves as
 * a user would, and then plays the server: it settles a held save through `answers`, or pushes a
 * new stored value through `set`. These two are independent, so a push can come before, after or
 * without the answer to a save. Assertions compare `sent`, in order, with the field's text, its
 * `aria-invalid` and the border of its frame.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { BaseFieldErrorBoundary } from './BaseFieldErrorBoundary.tsx';
import { RawBaseField, type RawBaseFieldProps } from './RawBaseField.tsx';
import type { SaveCallbacks } from './useFieldEdit.ts';

/**
 * Lengths are stored in metres and typed in this unit, so 0.002 on the server shows as 2.
 */
const millimetres = { type: 'LENGTH', unit: 'MILLIMETRES' } as const;

/** A field whose server answers when the test says so. */
function open(props: Partial<RawBaseFieldProps> = {}) {
  const sent: unknown[] = [];
  const answers: { accept: () => Promise<void>; refuse: () => Promise<void> }[] = [];
  // The promise stays open until the test settles it, so a field can be observed in the middle of
  // a save. The target is a parameter so that saves for another record can be collected apart
  // while their answers share one list.
  const saveInto = (target: unknown[]) => (value: unknown, callbacks: SaveCallbacks) => {
    target.push(value);
    return new Promise<void>((resolve, reject) => {
      answers.push({
        accept: () => act(async () => void [callbacks.onSuccess(), resolve()]),
        // The callback runs before the rejection. It ends the save, so the field's own handler for
        // rejected promises finds `isSaving` false and doesn't report the refusal twice.
        refuse: () => act(async () => void [callbacks.onError(new Error('Locked')), reject(new Error('Locked'))]),
      });
    });
  };
  let now = {
    valueSourceId: 'one',
    currentServerValue: 'S',
    'aria-label': 'value',
    updateValueOnServer: saveInto(sent),
    ...props,
  };
  const view = render(<RawBaseField {...now} />);
  return {
    sent,
    answers,
    saveInto,
    view,
    set(change: Partial<RawBaseFieldProps>) {
      // Changes add up: a prop given to `open` or an earlier `set` holds until it is overridden.
      // Rerendering keeps the same mounted field and thus its edit state.
      now = { ...now, ...change };
      view.rerender(<RawBaseField {...now} />);
    },
  };
}
const field = () => screen.getByLabelText<HTMLInputElement>('value');
const frame = () => field().closest('span') as HTMLElement;
/**
 * The async `act` also lets promises that are already settled run their handlers before the next
 * assertion.
 */
const leave = () => act(async () => field().blur());
const write = async (text: string) => {
  await userEvent.clear(field());
  await userEvent.type(field(), text);
};

test('a value is saved when it is left, and only when it was changed', async () => {
  const { sent, answers } = open({ type: 'number', typedUnit: millimetres, currentServerValue: 0.002 });
  await userEvent.click(field());
  await leave();
  expect(sent).toEqual([]);

  await write('1,5');
  await leave();
  expect(sent).toEqual([0.0015]);
  expect(field().value).toBe('1.5');
  expect(frame().className).toContain('border-warning');
  // The prop still says 0.002 here. The saved text lives on in the field's `serverText`, so the
  // next visit without typing has nothing to send.
  await answers[0].accept();
  expect(frame().className).not.toContain('border-warning');
  await userEvent.click(field());
  await leave();
  expect(sent).toHaveLength(1);
});

// On that night New York's clocks go back, so 1:49 occurs at 05:49 and 06:49 UTC. The typed text
// can't tell which; the stored 06:48 settles it. The proposed time equals the stored value and
// would normally be skipped, but `isProposed` makes retyping it count. With the shorthand 185
// means 1.85 bar, without it 185 bar.
test.each([
  ['an emptied number', { type: 'number', currentServerValue: 3 }, '', null],
  ['an emptied number with a fallback', { type: 'number', currentServerValue: 3, fallbackValue: 0.5 }, '', 0.5],
  ['a lap time', { type: 'time', currentServerValue: 80 }, '1:23,456', 83.456],
  ['one that was only proposed', { type: 'time', currentServerValue: 102.6, isProposed: true }, '1:42.6', 102.6],
  [
    'the second 1:49 of a night',
    { type: 'datetime-local', timeZone: 'America/New_York', currentServerValue: '2024-11-03T06:48:00.000Z' },
    '2024-11-03T01:49',
    '2024-11-03T06:49:00.000Z',
  ],
  [
    'a tyre pressure in short',
    { typedUnit: { type: 'PRESSURE', unit: 'BAR' }, tyrePressureShorthand: true },
    '185',
    185_000,
  ],
  ['another pressure', { typedUnit: { type: 'PRESSURE', unit: 'BAR' } }, '185', 18_500_000],
] as const)('%s is sent as the server stores it', async (_, props, typed, stored) => {
  const { sent } = open(props as Partial<RawBaseFieldProps>);
  await userEvent.clear(field());
  if (typed) await userEvent.type(field(), typed);
  await leave();
  expect(sent).toEqual([stored]);
});

// Unreadable text parses to NaN, while -2 is readable but falls below `min`. Both stop in `send`
// before a save starts, which leaves the typed text in place.
test.each([
  ['1.2.3', { typedUnit: { type: 'PRESSURE', unit: 'BAR' } }],
  ['wet', { typedUnit: { type: 'PRESSURE', unit: 'BAR' } }],
  ['wet', { typedUnit: millimetres }],
  ['wet', { type: 'number', fallbackValue: 1 }],
  ['-2', { typedUnit: millimetres, min: 0 }],
  ['1:2:3:4', { type: 'time' }],
  ['10-20', { type: 'time' }],
  ['10-20', { type: 'number' }],
] as const)('%s in place of a number is refused here and kept', async (typed, props) => {
  const { sent } = open({ ...props, currentServerValue: 150_000 });
  await write(typed);
  await leave();
  expect(sent).toEqual([]);
  expect(field().value).toBe(typed);
  expect(field().getAttribute('aria-invalid')).toBe('true');
});

test.each([
  ['a number', { type: 'number', currentServerValue: 63.4 }, '60'],
  ['a time', { type: 'time', currentServerValue: 63.4, quiet: true }, '60'],
  ['a value with a unit', { typedUnit: millimetres, currentServerValue: 0.054 }, '60'],
  ['a text', { currentServerValue: 'Q' }, 'Q60'],
  ['a text of an adjuster', { typedUnit: { type: 'STRING', unit: null }, currentServerValue: 'P' }, 'P60'],
] as const)('after a click into %s, what is typed leaves there what is meant', async (_, props, text) => {
  // The row's value is held back with null, so it arrives only after the click. Figures must still
  // be replaced by the typing, whereas texts are continued: 63.4 becomes 60, but Q becomes Q60.
  const { set } = open({ ...props, currentServerValue: null } as Partial<RawBaseFieldProps>);
  await userEvent.click(field());
  // A colleague was faster.
  set({ currentServerValue: props.currentServerValue });
  await userEvent.keyboard('60');
  expect(field().value).toBe(text);
});

test('a click on the unit beside a figure is one on the figure', async () => {
  const { sent } = open({ typedUnit: millimetres, currentServerValue: 0.054 });
  // If this click merely placed a caret, the digits would join the 54 that is shown, instead of
  // replacing it.
  await userEvent.click(frame());
  await userEvent.keyboard('60');
  await leave();
  expect(sent).toEqual([0.06]);
});

test('what the browser undoes in a field that was left is saved', async () => {
  const { sent } = open({ type: 'number', currentServerValue: 50 });
  await write('41');
  await leave();
  // No second blur follows this change. The 50 equals the prop, but the field compares it with the
  // 41 it sent last, so it counts as a new value.
  fireEvent.change(field(), { target: { value: '50' } });
  expect(sent).toEqual([41, 50]);
});

test('text typed while the field is saving stays and is sent next', async () => {
  const { sent, answers, set } = open();
  await write('ab');
  await leave();
  await userEvent.type(field(), 'c');
  set({ currentServerValue: 'ab' });
  // The answer belongs to "ab" while the control shows "abc", so the field goes back to editing
  // and stays dirty. Otherwise the next leave would send nothing.
  await answers[0].accept();
  expect(field().value).toBe('abc');
  await leave();
  expect(sent).toEqual(['ab', 'abc']);
  await answers[1].accept();
  expect(field().value).toBe('abc');
});

test('an answer to an older save says nothing about the newer', async () => {
  const { answers } = open();
  await write('a');
  await leave();
  await write('b');
  await leave();
  // The second save has raised the field's save number to 2, so the refusal of save 1 is dropped
  // and the border still shows a save under way.
  await answers[0].refuse();
  expect(frame().className).toContain('border-warning');
  await answers[1].accept();
  expect(field().getAttribute('aria-invalid')).toBeNull();
});

test('a refused text stays, through the push that takes it back too, and is sent again', async () => {
  const { sent, answers, set } = open();
  await write('mine');
  await leave();
  set({ currentServerValue: 'mine' });
  await answers[0].refuse();
  // After the refusal the edit is still dirty, which keeps this push from replacing the text.
  // Being in error, it is sent again on leaving even without new typing.
  set({ currentServerValue: 'S' });
  expect(field().value).toBe('mine');
  expect(field().getAttribute('aria-invalid')).toBe('true');
  await userEvent.click(field());
  await leave();
  expect(sent).toEqual(['mine', 'mine']);
});

test('a field that moves to another record sends what was typed to the old one', async () => {
  const { sent, answers, set, saveInto } = open();
  const other: unknown[] = [];
  await write('for one');
  set({ valueSourceId: 'two', currentServerValue: 'T', updateValueOnServer: saveInto(other) });
  expect(sent).toEqual(['for one']);
  expect(field().value).toBe('T');
  // The text for the old record went out with callbacks that do nothing, so its refusal can't mark
  // the record now shown.
  await answers[0].refuse();
  expect(field().getAttribute('aria-invalid')).toBeNull();
  await leave();
  expect(other).toEqual([]);
});

test.each([
  ['the page goes on without it', ({ view }: ReturnType<typeof open>) => view.unmount()],
  [
    'the window closes',
    () => {
      fireEvent(window, new Event('beforeunload'));
      fireEvent(window, new Event('pagehide'));
    },
  ],
  ['Enter is pressed', () => fireEvent.keyDown(field(), { key: 'Enter' })],
])('what was typed is saved once when %s', async (_, end) => {
  const page = open();
  await write('last');
  end(page);
  // Unmounting after the ending checks for a second save. Once the first has begun, the state is
  // no longer `editing`, and the release on unmount sends nothing.
  page.view.unmount();
  expect(page.sent).toEqual(['last']);
});

test('Enter hands the value to the form before the form is submitted', async () => {
  const submitted: unknown[] = [];
  let value: unknown = 'old';
  render(
    <form
      onSubmit={(event) => {
        event.preventDefault();
        submitted.push(value);
      }}
    >
      <RawBaseField
        aria-label="value"
        valueSourceId="form"
        currentServerValue="old"
        updateValueOnServer={(next, { onSuccess }) => {
          value = next;
          onSuccess();
        }}
      />
    </form>,
  );
  // The save function is called synchronously during the key press, before the browser's submit,
  // so `onSubmit` already reads "new".
  await write('new{Enter}');
  expect(submitted).toEqual(['new']);
});

test('a change that arrives while someone types waits, or is merged where the field allows it', async () => {
  const plain = open();
  await write('mine');
  plain.set({ currentServerValue: 'theirs' });
  expect(field().value).toBe('mine');
  plain.view.unmount();

  const { set, sent, answers } = open({ type: 'textarea', rows: 3, allowMultiUserEdit: true });
  await write('mine');
  set({ currentServerValue: 'mine ' });
  expect(field().value).toBe('mine');
  // The first push gives "theirs", marker, "mine", and makes "theirs" the new base. On the second
  // push that part is recognised as replaced and dropped, so only "mine" is put after the longer
  // text.
  set({ currentServerValue: 'theirs' });
  set({ currentServerValue: 'theirs, longer' });
  expect(field().value).toBe('theirs, longer\n##########\nmine');
  await leave();
  expect(sent).toEqual(['theirs, longer\n##########\nmine']);

  // One's own text that comes back late is not a colleague's.
  await userEvent.type(field(), '!');
  set({ currentServerValue: 'theirs, longer\n##########\nmine' });
  await answers[0].accept();
  expect(field().value).toBe('theirs, longer\n##########\nmine!');
});

test('what was typed is sent when the record is locked meanwhile, and a save that fails without a word is no save', async () => {
  // Neither callback is ever called; the rejected promise alone has to count as the refusal.
  const sent = vi.fn(() => Promise.reject(new Error('offline')));
  const { set } = open({ updateValueOnServer: sent });
  await write('late');
  await act(async () => set({ locked: true }));
  expect(sent).toHaveBeenCalledTimes(1);
  expect(field().getAttribute('aria-invalid')).toBe('true');
  expect(field().value).toBe('late');
});

test('a check box saves at every click', async () => {
  const { sent, set } = open({ type: 'checkbox', currentServerValue: null });
  await userEvent.click(screen.getByRole('checkbox', { name: 'value' }));
  // The first save is still unanswered. A click sends directly, without the check that makes a
  // text field wait for its answer.
  set({ currentServerValue: true });
  await userEvent.click(screen.getByRole('checkbox'));
  expect(sent).toEqual([true, false]);
});

test('a refused tick does not stay', async () => {
  const { answers } = open({ type: 'checkbox', currentServerValue: false });
  const box = screen.getByRole<HTMLInputElement>('checkbox');
  await userEvent.click(box);
  expect(box.checked).toBe(true);
  // A refusal clears `serverText`, so the box falls back to the last value passed in, false.
  await answers[0].refuse();
  expect(box.checked).toBe(false);
});

test('another unit shows the value anew', () => {
  const { set } = open({ type: 'number', typedUnit: millimetres, currentServerValue: 0.0254 });
  expect(field().value).toBe('25.4');
  // The value stays 0.0254 and only the unit differs, which is enough to reset the field: 25.4
  // millimetres are 1 inch.
  set({ typedUnit: { type: 'LENGTH', unit: 'INCHES' } });
  expect(field().value).toBe('1');
});

test('a value that cannot be shown takes only its own field', () => {
  // React logs errors that a boundary catches, which would clutter the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  render(<BaseFieldErrorBoundary type={'colour' as never} currentServerValue={1} updateValueOnServer={() => {}} />);
  expect(screen.getByPlaceholderText('Unexpected error')).toHaveProperty('disabled', true);
});
