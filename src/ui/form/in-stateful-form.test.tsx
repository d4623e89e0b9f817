/*
 * Tries form fields inside a real `StatefulForm`, and the hook that gives a person's unit for
 * mileages. `open` renders a field beside a component that copies the form's values out at each
 * render, so a test can type or click and then compare what the form stores. The mileage test
 * needs no form: it renders the hook alone, first with nobody signed in, then with a token and a
 * stubbed `fetch`.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import { StatefulForm } from '../stateful-form/StatefulForm.tsx';
import { TreeViewField } from './TreeViewField.tsx';
import { UnitTypedFormField } from './UnitTypedFormField.tsx';
import { useFormStateValues } from './useFormStateValues.ts';
import { useMileageUnit } from './useMileageUnit.ts';

afterEach(() => vi.unstubAllGlobals());

function open(initialValues: object, children: ReactNode) {
  const held = { now: {} as object };
  function Held() {
    held.now = useFormStateValues().values;
    return null;
  }
  render(
    <StatefulForm initialValues={initialValues} onSubmit={async () => {}}>
      {children}
      <Held />
    </StatefulForm>,
  );
  // The object itself is returned, not its present content, so `held.now` gives the latest values
  // whenever a test reads it.
  return held;
}

test('a value with a unit reaches a `StatefulForm` in SI', async () => {
  const typedUnit = { type: 'LENGTH', unit: 'MILLIMETRES' } as const;
  const held = open({ corners: [] }, <UnitTypedFormField name="corners.0.shim" label="Shim" typedUnit={typedUnit} />);
  const input = screen.getByTestId('unittypedfield-corners.0.shim') as HTMLInputElement;
  expect(input.value).toBe('');
  await userEvent.type(input, '12');
  await userEvent.tab();
  // 12 mm become 12 / 1000 = 0.012 m, and the path `corners.0.shim` creates the first item of the
  // empty list.
  await waitFor(() => expect(held.now).toEqual({ corners: [{ shim: 0.012 }] }));
  expect(input.value).toBe('12');
});

test('a tree field shows names and stores values', async () => {
  const data = [
    {
      label: 'Series',
      value: 's',
      children: [
        { label: 'Monza', value: 'm' },
        { label: 'Spa', value: 'p' },
      ],
    },
  ];
  const held = open({ events: ['m', 'deleted'] }, <TreeViewField name="events" data={data} label="Events" />);
  expect(screen.getAllByRole('button', { name: /^Remove/ }).map((button) => button.getAttribute('aria-label'))).toEqual(
    ['Remove Monza'],
  );
  await userEvent.click(screen.getByRole('textbox'));
  await userEvent.click(screen.getByRole('treeitem', { name: 'Series' }));
  await userEvent.click(screen.getByRole('treeitem', { name: 'Spa' }));
  // `deleted` belongs to no option and has no badge, yet it must survive the next choice.
  expect(held.now).toEqual({ events: ['m', 'deleted', 'p'] });
});

const mileageUnit = () =>
  renderHook(useMileageUnit, {
    wrapper: ({ children }) => <QueryClientProvider client={new QueryClient()}>{children}</QueryClientProvider>,
  }).result;

test('mileages come in the unit of the person who is signed in', async () => {
  expect(mileageUnit().current).toBe('KILOMETRES');
  const claims = btoa(JSON.stringify({ sub: 'tom' }));
  config_default.set('security.jwt', `x.${claims}.x`);
  vi.stubGlobal('fetch', async () => Response.json({ data: { person: { mileageUnit: 'MILES' } } }));
  const unit = mileageUnit();
  // Undefined means that the answer is still on its way; falling back to kilometres here would
  // show a wrong unit for a moment.
  expect(unit.current).toBeUndefined();
  await waitFor(() => expect(unit.current).toBe('MILES'));
});
