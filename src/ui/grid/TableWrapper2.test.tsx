/*
 * Runs `TableWrapper2` with a real grid and query client against a stubbed `fetch`. The stub
 * records the variables of each request in `asked` and answers from `isDown` and `second`, which a
 * test changes midway to play a failing server or changed data. `Persons` stands for a screen that
 * owns its filter. The query cache, the browser's storage and these variables are shared by the
 * tests, so they are reset before each one.
 */
import { focusManager } from '@tanstack/react-query';
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import type { AnyOperation } from '../../api/operation.ts';
import { queryClient } from '../../api/queryClient.ts';
import { CellWrapper } from './CellWrapper.tsx';
import { TableWrapper2 } from './TableWrapper2.tsx';

interface Person {
  _id: string;
  name: string;
}

/**
 * In order of sending, so `asked.at(-1)` is the latest request.
 */
const asked: { sort: string; filter: object }[] = [];
let isDown = false;
/**
 * Name of the second row, read at each request; a new value shows up once the list is fetched
 * again.
 */
let second = 'Bob';

beforeEach(() => {
  // Cached pages and the stored sort, page and page size would otherwise leak into the next test.
  queryClient.clear();
  localStorage.clear();
  asked.length = 0;
  isDown = false;
  second = 'Bob';
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { variables } = JSON.parse(body);
    // Recorded before the failures below, so refused and failed requests count too.
    asked.push(variables);
    // `fetch` rejects with a TypeError when the network fails.
    if (isDown) throw new TypeError('Failed to fetch');
    if (variables.filter.nonsense) {
      const message = 'Variable "$filter" got invalid value';
      return new Response(JSON.stringify({ errors: [{ message }] }), { status: 400 });
    }
    // Pages count from 1, and the first holds the whole list.
    const names = variables.page === 1 ? ['Ann', second] : [];
    // The id comes from the position, so Bob and the later Bea are the same record, "1", with
    // another name.
    const items = names.map((name, place) => ({ _id: `${place}`, name }));
    return new Response(JSON.stringify({ data: { people: { items, count: 2 } } }));
  });
});

interface Props {
  start?: object;
  onReset?: () => void;
  suffix?: string;
  refetchInterval?: number;
}

function Persons({ start = {}, onReset, suffix = '', refetchInterval }: Props) {
  const [filter, setFilter] = useState(start);
  return (
    <TableWrapper2<Person>
      queryDoc={'query' as AnyOperation}
      queryKey="GetPersonListForAdminPage"
      localStorageKey="persons"
      defaultSortString="NAME_ASC"
      filter={filter}
      refetchInterval={refetchInterval}
      onFilterReset={() => {
        // Reported first, then the emptied filter makes the list load again.
        onReset?.();
        setFilter({});
      }}
    >
      <CellWrapper<Person> field="name" sort="NAME" filter>
        {({ name }) => name + suffix}
      </CellWrapper>
    </TableWrapper2>
  );
}

test('the sort goes to the server and survives a reload', async () => {
  const { unmount } = render(<Persons />);
  await screen.findByText('Ann');
  // The list starts with NAME_ASC, so one click on the header turns it to descending.
  await userEvent.click(screen.getByText('Name'));
  await waitFor(() => expect(asked.at(-1)?.sort).toBe('NAME_DESC'));
  // Mounting anew stands for the reload: component state is lost, while the browser's storage
  // stays.
  unmount();
  render(<Persons />);
  await screen.findByText('Ann');
  expect(asked.at(-1)?.sort).toBe('NAME_DESC');
  expect(document.querySelector('.ag-header-cell')?.getAttribute('aria-sort')).toBe('descending');
});

test('cells follow the state of their screen without another request', async () => {
  const { rerender } = render(<Persons />);
  await screen.findByText('Ann');
  const before = asked.length;
  rerender(<Persons suffix=" *" />);
  await screen.findByText('Ann *');
  expect(asked).toHaveLength(before);
});

test('a refused filter is dropped once, and the list loads', async () => {
  const onReset = vi.fn();
  render(<Persons start={{ nonsense: 1 }} onReset={onReset} />);
  await screen.findByText('Ann');
  expect(onReset).toHaveBeenCalledTimes(1);
  expect(asked.at(-1)?.filter).toEqual({});
});

test('a failure takes the place of the list until its data is asked for anew', async () => {
  isDown = true;
  render(<Persons />);
  await screen.findByText('Unable to connect to the database.');
  isDown = false;
  // The key is the first part of every page's key, so this reaches all pages of the list.
  await act(() => queryClient.invalidateQueries({ queryKey: ['GetPersonListForAdminPage'] }));
  await screen.findByText('Ann');
});

test('what changes by itself is read again, and stays while nothing can be read', async () => {
  render(<Persons refetchInterval={50} />);
  await screen.findByText('Bob');
  second = 'Bea';
  await screen.findByText('Bea');
  isDown = true;
  const before = asked.length;
  // Waits for at least two further requests: with 4 before, it goes on at 6. Reading thus
  // continues after a failure.
  await waitFor(() => expect(asked.length).toBeGreaterThan(before + 1));
  // Looks at once, without waiting, so the row must still be there.
  screen.getByText('Bea');
});

test('whoever comes back after longer sees at once what has changed by itself', async () => {
  render(<Persons refetchInterval={60_000} />);
  await screen.findByText('Bob');
  second = 'Bea';
  // Focus has to be lost first, since the manager tells its listeners about changes.
  focusManager.setFocused(false);
  // Fakes the clock alone, 61 s ahead and past the interval of 60 s; real timers keep running,
  // which `findByText` needs for its polling.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 61_000 });
  focusManager.setFocused(true);
  await screen.findByText('Bea');
  vi.useRealTimers();
});
