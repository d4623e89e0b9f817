import type { ComponentProps } from 'react';
import { mark } from '../logo-paths.ts';

/**
 * The one form of a window without a sidebar, on the mark as its ground: the only decoration in the product. Its upper edge
 * stays where it is while it grows and shrinks, so that no button slips away under the pointer.
 */
export const AccountCard = ({ children, ...form }: ComponentProps<'form'>) => (
  <div className="relative -m-2 grid min-h-[calc(100%+1rem)] items-start justify-items-center pt-[max(1rem,calc(50vh-20rem))] pb-4">
    <svg
      viewBox="0 0 429.71 429.71"
      preserveAspectRatio="xMidYMid slice"
      className="fixed inset-0 size-full"
      aria-hidden
    >
      <path className="fill-surface" d={mark} />
    </svg>
    <form className="relative flex w-96 flex-col gap-4 border border-line bg-page p-8" {...form}>
      {children}
    </form>
  </div>
);
