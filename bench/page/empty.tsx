// What the libraries of the first screen take by themselves: a page with one field and nothing of ours.
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import { createHashRouter, RouterProvider } from 'react-router';

const router = createHashRouter([{ path: '*', element: <input /> }]);
const root = document.body.appendChild(document.createElement('div'));
createRoot(root).render(
  <QueryClientProvider client={new QueryClient()}>
    <RouterProvider router={router} />
  </QueryClientProvider>,
);
