/*
 * Mounts form fields on a real react-hook-form form and compares two sides: the text a field shows
 * and the value the form holds. Most tests go through `open`, which renders a single form around
 * the given field and returns its input with ways to read and reset the value. They type, leave or
 * submit, then check that readable text is stored in the form's own terms (SI numbers, UTC
 * instants, option values) and that unreadable text is not. The last test builds its own form to
 * count redraws.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Profiler, type ReactNode } from 'react';
import { type Control, useForm } from 'react-hook-form';
import { expect, test, vi } from 'vitest';
import { CustomForm } from './CustomForm.tsx';
import { DateTimeField } from './DateTimeField.tsx';
import { NumberField } from './NumberField.tsx';
import { SelectFieldMultiple, SelectFieldSingle } from './SelectField.tsx';
import { TextareaField } from './TextareaField.tsx';
import { TextField } from './TextField.tsx';
import { TyrePressureField, UnitNumberField } from './UnitNumberField.tsx';

type Values = { value?: unknown };

/** One field in a form; `held` tells what the form holds, `set` changes it from outside. */
function open(value: unknown, field: (control: Control<Values>) => ReactNode, submit = vi.fn()) {
  // Filled whenever `Form` renders, so that `held` and `set` can reach the form from outside the
  // component. It is empty until `render` has run.
  let form: ReturnType<typeof useForm<Values>> | undefined;
  function Form() {
    // Mode `all` validates on change and on blur, so a mistake is marked without a submit.
    form = useForm<Values>({ defaultValues: { value }, mode: 'all' });
    return (
      <CustomForm onSubmit={form.handleSubmit(submit)}>
        {field(form.control)}
        <button type="submit">Save</button>
      </CustomForm>
    );
  }
  render(<Form />);
  return {
    held: () => form?.getValues('value'),
    // A reset redraws the field, and the async `act` lets that finish before the test reads the
    // input.
    set: (next: unknown) => act(async () => form?.reset({ value: next })),
    input: screen.getByLabelText('Field') as HTMLInputElement,
  };
}

// Each row has a name, the field's props, the typed text and the number to be stored; `undefined`
// means refused. In a time, the part before the colon counts as minutes: 1:45.3 is 60 + 45.3 =
// 105.3 seconds. The same text is refused in a field without a time type or unit.
test.each([
  ['a decimal comma', {}, '0,74', 0.74],
  ['minutes in a field of seconds', { typedUnit: { type: 'TIME', unit: 'SECONDS' } }, '1:45.3', 105.3],
  ['a lap time', { type: 'time' }, '1:45,3', 105.3],
  ['a range', {}, '10-20', undefined],
  ['another way to write thousands', {}, '1e3', undefined],
  ['a time in place of a number', {}, '1:45.3', undefined],
  ['half a number', { step: 1 }, '2.5', undefined],
  ['less than the least', { min: 0.1 }, '0', undefined],
  ['a negative depth', { typedUnit: { type: 'LENGTH', unit: 'MILLIMETRES' }, min: 0 }, '-2', undefined],
] as const)('%s is read as it is meant, or refused and kept', async (_, kind, typed, stored) => {
  const submit = vi.fn();
  const { held, input } = open(
    7,
    (control) => <NumberField control={control} name="value" label="Field" {...(kind as object)} />,
    submit,
  );
  // A native number input would not keep texts such as "1:45.3" or "0,74" for the field to read.
  expect(input.type).toBe('text');
  await userEvent.clear(input);
  await userEvent.type(input, typed);
  await userEvent.click(screen.getByText('Save'));
  // `handleSubmit` calls `submit` only when validation passes, so a refused text gives no call at
  // all.
  expect(submit).toHaveBeenCalledTimes(stored === undefined ? 0 : 1);
  expect(input.getAttribute('aria-invalid')).toBe(stored === undefined ? 'true' : null);
  // A refused text stays as typed, so that the user can correct it.
  if (stored === undefined) expect(input.value).toBe(typed);
  else expect(held()).toBe(stored);
});

test('a number field stores what its text says', async () => {
  const { held, set, input } = open(12, (control) => <NumberField control={control} name="value" label="Field" />);
  // The caret starts behind "12", so the text grows to "12.5".
  await userEvent.type(input, '.5', { initialSelectionStart: 2 });
  expect(held()).toBe(12.5);
  await userEvent.clear(input);
  // An emptied field holds null, neither 0 nor an empty string.
  expect([held(), input.value]).toEqual([null, '']);
  await userEvent.type(input, '7');
  expect([held(), input.value]).toEqual([7, '7']);
  await set(3);
  expect(input.value).toBe('3');
});

test('a date-time field shows and takes the clock of its zone', () => {
  const { held, input } = open('2024-01-01T10:00:00.000Z', (control) => (
    <DateTimeField control={control} name="value" label="Field" displayTimezone="Africa/Johannesburg" />
  ));
  // Johannesburg is two hours ahead of UTC, so 10:00Z shows as 12:00, and 13:30 is later stored as
  // 11:30Z.
  expect(input.value).toBe('2024-01-01T12:00');
  // A year grows digit by digit, and ends with the fourth.
  fireEvent.change(input, { target: { value: '0202-01-01T13:30' } });
  expect(held()).toBe('2024-01-01T10:00:00.000Z');
  fireEvent.change(input, { target: { value: '2024-01-01T13:30' } });
  expect(held()).toBe('2024-01-01T11:30:00.000Z');
  // A greatest year of 9999 keeps the year at four digits.
  expect(input.max).toMatch(/^9999-/);

  // A half-erased date reads as empty and invalid: the stored instant stays, and shows again on leaving.
  const unfinished = { badInput: true } as ValidityState;
  // `badInput` is what tells a half-erased date from a cleared one, as the input's value is empty
  // in both cases.
  const validity = vi.spyOn(input, 'validity', 'get').mockReturnValue(unfinished);
  fireEvent.change(input, { target: { value: '' } });
  expect(held()).toBe('2024-01-01T11:30:00.000Z');
  fireEvent.blur(input);
  expect(input.value).toBe('2024-01-01T13:30');

  validity.mockRestore();
  // With the real validity back, the same empty text is a true clearing and stores null.
  fireEvent.change(input, { target: { value: '' } });
  expect(held()).toBeNull();
});

test('in the night when clocks go back, a date-time field stays in its hour', () => {
  const { held, input } = open('2024-11-03T06:48:00.000Z', (control) => (
    <DateTimeField control={control} name="value" label="Field" displayTimezone="America/New_York" />
  ));
  // 01:49 comes twice in this night: at 05:49Z in summer time and at 06:49Z in standard time. The
  // held 06:48Z lies in the second pass, so the new time must stay there and not jump back an
  // hour.
  fireEvent.change(input, { target: { value: '2024-11-03T01:49' } });
  expect(held()).toBe('2024-11-03T06:49:00.000Z');
});

test('on a laptop that wakes in another zone, a date-time field shows and takes the new clock', () => {
  vi.stubEnv('TZ', 'Europe/Berlin');
  const { held, input } = open('2024-06-15T14:05:00.000Z', (control) => (
    <DateTimeField control={control} name="value" label="Field" />
  ));
  expect(input.value).toBe('2024-06-15T16:05');
  vi.stubEnv('TZ', 'America/New_York');
  // The zone changes without any event of its own; after the window regains focus, the field must
  // show the same instant as 10:05 instead of 16:05.
  fireEvent.focus(window);
  expect(input.value).toBe('2024-06-15T10:05');
  fireEvent.change(input, { target: { value: '2024-06-15T10:15' } });
  expect(held()).toBe('2024-06-15T14:15:00.000Z');
  // The zone is set for the whole process, so later tests would otherwise run on New York time.
  vi.unstubAllEnvs();
});

// One bar is 100,000 pascals: "185" is read as 1.85 bar and stored as 185,000, while "1850" stays
// 1850 bar and gives 185,000,000.
test.each([
  ['shorthand of a tyre pressure', '185', 185_000, '1.85'],
  ['with its point', '1.85', 185_000, '1.85'],
  ['four digits are no shorthand', '1850', 185_000_000, '1850.00'],
  ['no number', 'abc', null, 'abc'],
])('a tyre pressure, %s', async (_, typed, stored, shown) => {
  const { held, input } = open(200_000, (control) => (
    <TyrePressureField control={control} name="value" label="Field" pressureUnit="BAR" />
  ));
  await userEvent.clear(input);
  await userEvent.type(input, `${typed}{Enter}`);
  // A readable text is rewritten with two decimals, while "abc" stays in sight although the form
  // then holds null.
  expect([held(), input.value]).toEqual([stored, shown]);
});

test('a value in a unit is stored in SI, and only when it was changed', async () => {
  const { held, set, input } = open(0.00153333, (control) => (
    <UnitNumberField
      control={control}
      name="value"
      label="Field"
      typedUnit={{ type: 'LENGTH', unit: 'MILLIMETRES' }}
      maxDecimals={2}
    />
  ));
  expect(input.value).toBe('1.53');
  await userEvent.click(input);
  await userEvent.tab();
  // The field shows 1.53 for 1.53333 mm. Had leaving it stored the shown text, the value would
  // have shrunk to 0.00153.
  expect(held()).toBe(0.00153333);
  await userEvent.type(input, '5');
  // A value from outside replaces a text in the middle of being typed: 0.002 m shows as 2.
  await set(0.002);
  expect(input.value).toBe('2');
});

test('a wrong value is marked, with its reason', async () => {
  open('', (control) => (
    <>
      <TextField control={control} name="value" label="Field" />
      <TextareaField control={control} name="value" label="JSON" isJSON rules={{ validate: () => true }} />
    </>
  ));
  const area = screen.getByLabelText('JSON');
  // `userEvent.type` would take the brace for the start of a key name, so the whole text is set at
  // once. The async `act` waits for the validation, which ends in a promise.
  const write = (text: string) => act(async () => void fireEvent.change(area, { target: { value: text } }));
  await write('{ "a": ');
  // The caller's own `validate` accepts everything, so this mark comes from the JSON check, which
  // has to survive beside it.
  expect(area.getAttribute('aria-description')).toBe('Invalid JSON');
  expect(area.getAttribute('aria-invalid')).toBe('true');
  await write('{ "a": 1 }');
  expect(area.getAttribute('aria-invalid')).toBeNull();
});

const options = [
  { label: 'Dry', value: 'dry' },
  { label: 'Wet', value: 'wet' },
];

test('select fields store what is picked', async () => {
  const one = open(undefined, (control) => (
    <SelectFieldSingle control={control} name="value" label="Field" options={options} />
  ));
  await userEvent.click(one.input);
  await userEvent.click(await screen.findByRole('option', { name: 'Wet' }));
  expect(one.held()).toBe('wet');
});

test('a multiple select field starts a list with the first pick', async () => {
  const many = open(undefined, (control) => (
    <SelectFieldMultiple control={control} name="value" label="Field" options={options} />
  ));
  await userEvent.click(many.input);
  await userEvent.click(await screen.findByRole('option', { name: 'Dry' }));
  // The list is not opened again: it stays open after the first pick.
  await userEvent.click(await screen.findByRole('option', { name: 'Wet' }));
  expect(many.held()).toEqual(['dry', 'wet']);
});

test('a keystroke in a form of 100 fields redraws that field alone', async () => {
  // A set, because four keystrokes may redraw the same field several times; only which fields were
  // drawn matters.
  const redrawn = new Set<string>();
  function Form() {
    const { control } = useForm({ defaultValues: { notes: Array(100).fill('') as string[] }, mode: 'all' });
    return (
      <CustomForm>
        {Array.from({ length: 100 }, (_, i) => (
          <Profiler key={`field ${i + 1}`} id={`Note ${i + 1}`} onRender={(id) => redrawn.add(id)}>
            <TextField control={control} name={`notes.${i}`} label={`Note ${i + 1}`} rules={{ required: true }} />
          </Profiler>
        ))}
      </CustomForm>
    );
  }
  render(<Form />);
  const input = screen.getByLabelText('Note 50');
  await userEvent.click(input);
  // Drops the draws from mounting and from the click, leaving only those that typing causes.
  redrawn.clear();
  await userEvent.type(input, 'push');
  expect([...redrawn]).toEqual(['Note 50']);
});
