/*
 * Renders the forms, types and clicks as a person would, and compares what the owner gets on
 * saving with what the screen shows. Full pages are put in a memory router because FullPageForm
 * reads the location, while single fields go into a bare StatefulForm through openForm. Changes to
 * a record are played by rendering again with other initial values.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Profiler } from 'react';
import { createMemoryRouter, RouterProvider, useParams } from 'react-router';
import { expect, test, vi } from 'vitest';
import { losesUnsavedChanges } from '../unsaved.ts';
import { DateTimeFormField } from './DateTimeFormField.tsx';
import { FullPageForm } from './FullPageForm.tsx';
import { InputFormField } from './InputFormField.tsx';
import { InputFormFieldSmall } from './InputFormFieldSmall.tsx';
import { StatefulForm } from './StatefulForm.tsx';

type Team = { name: string; short: string };

/**
 * The save function is the caller's, so a test can let the same page fail, refuse or store. Name
 * has a check and Short Name has none.
 */
function openPage(save: (team: Team) => Promise<unknown>) {
  const page = (initialValues: Team) => (
    <RouterProvider
      router={createMemoryRouter([
        {
          path: '/',
          element: (
            <FullPageForm
              title="Edit team"
              initialValues={initialValues}
              onSubmit={save}
              denyNavigationWhenUnsavedChanges
            >
              <InputFormField name="name" label="Name" validate={(name) => (name ? undefined : 'Required')} />
              <InputFormField name="short" label="Short Name" />
            </FullPageForm>
          ),
        },
      ])}
    />
  );
  return render(page({ name: 'Alpha', short: 'A' }));
}
/**
 * Reads the text in the input, which can differ from the value that the form holds.
 */
const value = (label: string) => screen.getByLabelText<HTMLInputElement>(label).value;
/**
 * The footer comes after the fields, so its status is the last one on the page.
 */
const status = () => screen.getAllByRole('status').at(-1)?.textContent;
const saveButton = () => screen.getByTestId<HTMLButtonElement>('save-button');

test('says "Saved" only when it is, and asks before leaving until then', async () => {
  const save = vi.fn<(team: Team) => Promise<unknown>>();
  openPage(save);
  expect(status()).toBe('No Changes');

  // Emptying the name makes its check fail, so the click must not reach the save function and the
  // button must stay disabled until the name is filled.
  await userEvent.clear(screen.getByLabelText('Name'));
  await userEvent.click(saveButton());
  expect(save).not.toHaveBeenCalled();
  expect(screen.getByText('Required')).toBeTruthy();
  expect(saveButton().disabled).toBe(true);

  await userEvent.type(screen.getByLabelText('Name'), 'Beta');
  // Three saves in a row: one throws, one answers false, and one ends with undefined. Only the
  // last counts as stored.
  save.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce(false).mockResolvedValue(undefined);
  // The first two outcomes read the same as before the click. It is the third that proves both
  // failures were used up, since "Saved" can't appear while one is still queued.
  for (const outcome of ['Unsaved Changes', 'Unsaved Changes', 'Saved']) {
    await expect.poll(losesUnsavedChanges).toBe(true);
    await userEvent.click(saveButton());
    await expect.poll(status).toBe(outcome);
  }
  expect(value('Name')).toBe('Beta');
  expect(losesUnsavedChanges()).toBe(false);
});

test('a record that changes under the form leaves what was typed', async () => {
  const save = vi.fn(async () => {});
  const form = (record: Team) => (
    <StatefulForm initialValues={record} onSubmit={save}>
      <InputFormField name="name" label="Name" />
      <InputFormField name="short" label="Short Name" />
      <button type="submit">Save</button>
    </StatefulForm>
  );
  const { rerender } = render(form({ name: 'Alpha', short: 'A' }));
  await userEvent.type(screen.getByLabelText('Name'), '!');
  // Name was edited and keeps "Alpha!", while the untouched Short Name takes "G" from the new
  // record.
  rerender(form({ name: 'Gamma', short: 'G' }));
  expect([value('Name'), value('Short Name')]).toEqual(['Alpha!', 'G']);

  // The owner still holds the old record when the form is saved; that is no news.
  await userEvent.click(screen.getByText('Save'));
  // The opened record is a mixture: "Alpha" is the name that the edit started from, and "G" was
  // taken over while the form was open.
  const opened = { name: 'Alpha', short: 'G' };
  expect(save).toHaveBeenCalledWith({ name: 'Alpha!', short: 'G' }, expect.anything(), opened);
  // This is a new object with the same contents as the last record, so it must not put "Gamma"
  // over the name just saved.
  rerender(form({ name: 'Gamma', short: 'G' }));
  expect(value('Name')).toBe('Alpha!');
  // A record that really differs is taken over whole, because after the save no field counts as
  // edited any more.
  rerender(form({ name: 'Delta', short: 'D' }));
  expect([value('Name'), value('Short Name')]).toEqual(['Delta', 'D']);
});

test('a keystroke in a form of 100 fields redraws that field alone', async () => {
  const names = Array.from({ length: 100 }, (_, i) => `field${i}`);
  // Profiler reports each commit in which something inside it was drawn, so the set collects the
  // fields that were redrawn.
  const redrawn = new Set<string>();
  render(
    <StatefulForm initialValues={Object.fromEntries(names.map((name) => [name, '']))} onSubmit={async () => {}}>
      {names.map((name) => (
        <Profiler key={name} id={name} onRender={(id) => redrawn.add(id)}>
          <InputFormField name={name} label={name} />
        </Profiler>
      ))}
    </StatefulForm>,
  );
  await userEvent.type(screen.getByLabelText('field7'), 'a');
  // The first key also turns the form from unchanged to changed, which may redraw more than its
  // field. Only the second key is measured.
  redrawn.clear();
  await userEvent.keyboard('b');
  expect([...redrawn]).toEqual(['field7']);
});

/**
 * Returns a function that clicks Save and gives the values last handed to the owner. If a click
 * hands over nothing, the earlier values come back.
 */
function openForm(initialValues: Record<string, unknown>, field: React.ReactNode) {
  let values: unknown;
  const keep = async (next: unknown) => {
    values = next;
  };
  render(
    <StatefulForm initialValues={initialValues} onSubmit={keep}>
      {field}
      <button type="submit">Save</button>
    </StatefulForm>,
  );
  return async () => {
    await userEvent.click(screen.getByText('Save'));
    return values;
  };
}

test('a number in a unit is typed without being rewritten, and stored in SI or as nothing', async () => {
  const pressure = { type: 'PRESSURE', unit: 'BAR' } as const;
  const submit = openForm({ p: null }, <InputFormFieldSmall name="p" label="p" type="number" typedUnit={pressure} />);
  // The comma is taken as a decimal sign and stays as typed. 1.5 bar is 150,000 pascals, which is
  // what the form stores; after the save the input shows "1.50".
  await userEvent.type(screen.getByLabelText('p'), '1,5');
  expect(value('p')).toBe('1,5');
  expect(await submit()).toEqual({ p: 150_000 });
  expect(value('p')).toBe('1.50');
  await userEvent.clear(screen.getByLabelText('p'));
  // A lone minus is no number: the owner still has 150,000 and the input is marked invalid, so
  // unfinished text is not mistaken for an emptied field.
  await userEvent.type(screen.getByLabelText('p'), '-');
  expect(await submit()).toEqual({ p: 150_000 });
  expect(screen.getByLabelText('p').getAttribute('aria-invalid')).toBe('true');
  // Emptying the field is a real change and is stored as null, not as zero or empty text.
  await userEvent.clear(screen.getByLabelText('p'));
  expect(await submit()).toEqual({ p: null });
});

test('passing through an empty date stores nothing; a typed one is read in the zone of its input', async () => {
  const submit = openForm({ start: '' }, <DateTimeFormField name="start" label="Start" timeZone="America/New_York" />);
  // The label ends with the zone's name, hence the pattern. This input is drawn only where the
  // computer's own zone is not America/New_York.
  const track = screen.getByLabelText<HTMLInputElement>(/^Track Time/);
  // Focus and blur are called on the element itself, so act is needed to let React finish its
  // updates.
  await act(async () => track.focus());
  await act(async () => track.blur());
  expect(await submit()).toEqual({ start: '' });
  // New York is five hours behind UTC in January, so 08:00 there is 13:00 UTC.
  await userEvent.type(track, '2024-01-10T08:00');
  expect(await submit()).toEqual({ start: '2024-01-10T13:00:00.000Z' });
});

test('what was typed for one record does not reach the next on the same page', async () => {
  const records: Record<string, Team> = { a: { name: 'Alpha', short: 'A' }, b: { name: 'Beta', short: 'B' } };
  function Page() {
    const { id = '' } = useParams();
    return (
      <FullPageForm title={id} initialValues={records[id]} onSubmit={async () => {}}>
        <InputFormField name="name" label="Name" />
      </FullPageForm>
    );
  }
  const router = createMemoryRouter([{ path: '/teams/:id', element: <Page /> }], { initialEntries: ['/teams/a'] });
  render(<RouterProvider router={router} />);
  await userEvent.type(screen.getByLabelText('Name'), ' typed');
  // Both records share one route and one Page, so only the form's key, the path, separates them.
  // Without it the edited "Alpha typed" would stay, as edits survive a change of record.
  await act(() => router.navigate('/teams/b'));
  expect(value('Name')).toBe('Beta');
});

test('a field of what the record lacks is no edit when the record changes', async () => {
  // The record has null where the path "place.town" needs an object. Having such a field on the
  // page must not count as a change.
  const page = (name: string) => (
    <RouterProvider
      router={createMemoryRouter([
        {
          path: '/',
          element: (
            <FullPageForm title="Edit" initialValues={{ name, place: null }} onSubmit={async () => {}}>
              <InputFormField name="place.town" label="Town" />
            </FullPageForm>
          ),
        },
      ])}
    />
  );
  const { rerender } = render(page('Alpha'));
  rerender(page('Beta'));
  expect(status()).toBe('No Changes');
});
