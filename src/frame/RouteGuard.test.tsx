/*
 * Tests what a role is offered and where it is let in, with the real guard, links and page opener
 * in a router held in memory. The role comes from a made-up token in the settings, and the
 * server's answer is a fixed one without a person. The same two links are drawn on whatever path
 * the guard lets through.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, render, screen } from '@testing-library/react';
import { createMemoryRouter, Outlet, RouterProvider } from 'react-router';
import { expect, test, vi } from 'vitest';
import { queryClient } from '../api/queryClient.ts';
import { ProvideAuth } from './AuthContext.tsx';
import { config_default } from './base/settings.ts';
import { PageLink } from './PageLink.tsx';
import { RouteGuard } from './RouteGuard.tsx';
import { usePageOpener } from './usePageOpener.ts';

vi.mock('../api/subscriptions.ts', () => ({ reinitializeSubscriptionClient() {}, reconnectNow() {} }));
vi.stubGlobal('fetch', async () => Response.json({ data: { person: null } }));

function Links() {
  const open = usePageOpener()('/admin/contestants/7');
  return (
    <>
      <PageLink to="/admin/event-manager/events/edit/7?tab=tyres">Karlsholm</PageLink>
      {open && (
        <button type="button" onClick={open}>
          Set Color
        </button>
      )}
    </>
  );
}

function openAs(role: string) {
  // Only the middle part of the token carries anything: the claims as Base64 JSON, with the role
  // serving as the user's id too.
  config_default.set('security.jwt', `x.${btoa(JSON.stringify({ sub: role, role }))}.x`);
  const frame = (
    <QueryClientProvider client={queryClient}>
      <ProvideAuth>
        <Outlet />
      </ProvideAuth>
    </QueryClientProvider>
  );
  const pages = { path: '*', element: <Links /> };
  // The guard sits inside ProvideAuth, since it reads from there whether somebody is logged in.
  const routes = [{ element: frame, children: [{ element: <RouteGuard />, children: [pages] }] }];
  const router = createMemoryRouter(routes, { initialEntries: ['/protocol/runsheets'] });
  const { unmount } = render(<RouterProvider router={router} />);
  return { router, unmount };
}

test('nothing leads to a page that the person may not open, and the way back leaves one out', async () => {
  const { router, unmount } = openAs('MECHANIC');
  await screen.findByText('Karlsholm');
  expect([screen.queryByRole('link'), screen.queryByRole('button')]).toEqual([null, null]);

  // An address from a colleague
  await act(() => router.navigate('/admin/tags'));
  // The refused address is replaced in the history by '/home', which leaves run sheets, then home.
  // One step back therefore reaches the run sheets; had the guard pushed instead, it would land on
  // '/admin/tags' and be refused again.
  expect(router.state.location.pathname).toBe('/home');
  await act(() => router.navigate(-1));
  expect(router.state.location.pathname).toBe('/protocol/runsheets');
  // Both routers would otherwise draw into the same document, which screen searches as a whole.
  unmount();

  const { router: manager } = openAs('MANAGEMENT');
  expect((await screen.findByRole('link')).textContent).toBe('Karlsholm');
  await act(async () => screen.getByRole('button').click());
  expect(manager.state.location.pathname).toBe('/admin/contestants/7');
});
