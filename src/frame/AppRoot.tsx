import { QueryClientProvider } from '@tanstack/react-query';
import type { ComponentProps } from 'react';
import { RouterProvider } from 'react-router';
import { queryClient } from '../api/queryClient.ts';
import { CloseOverlay } from './CloseOverlay.tsx';

type AppRootProps = Pick<ComponentProps<typeof RouterProvider>, 'router'>;

export const AppRoot = ({ router }: AppRootProps) => (
  <QueryClientProvider client={queryClient}>
    {/* Without transitions a screen that is still being loaded says so, and doesn't leave the last one standing. */}
    <RouterProvider router={router} useTransitions={false} />
    <CloseOverlay />
  </QueryClientProvider>
);
