import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render } from '@testing-library/react';
import type { ComponentType } from 'react';
import { createMemoryRouter, RouterProvider } from 'react-router';
import { ToastContainer } from 'react-toastify';
import { vi } from 'vitest';
import { config_default } from '../frame/base/settings.ts';

/** What the server answers to an operation: its data, or an error for a refusal. */
type Answer = object | Error;
type Answers = Record<string, Answer | ((variables: never) => Answer | Promise<Answer>)>;

/** Shows a screen at its path, before a server that knows only these answers. `sent` lists the variables of each write. */
export function openScreen(
  Screen: ComponentType,
  pattern: string,
  path: string,
  answers: Answers,
  sub = 'ann',
  role = 'ADMIN',
) {
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub, role }))}.c`);
  const sent: Record<string, unknown[]> = {};
  vi.stubGlobal('fetch', async (_address: string, { body }: { body: string }) => {
    const { query, variables } = JSON.parse(body);
    const [, kind, name] = /(query|mutation) (\w+)/.exec(query) ?? [];
    if (kind === 'mutation') sent[name] = [...(sent[name] ?? []), variables];
    const known = answers[name] ?? {};
    const answer = await (typeof known === 'function' ? known(variables as never) : known);
    return Response.json(answer instanceof Error ? { errors: [{ message: answer.message }] } : { data: answer });
  });
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const router = createMemoryRouter(
    [
      { path: '/', element: 'The page before' },
      { path: pattern, element: <Screen /> },
    ],
    { initialEntries: ['/', path] },
  );
  render(
    <QueryClientProvider client={client}>
      <RouterProvider router={router} />
      <ToastContainer />
    </QueryClientProvider>,
  );
  return { client, sent };
}
