import { cn } from './cn.ts';

/** In every box that can be ticked. */
export const Tick = ({ size = 14, className }: { size?: number; className?: string }) => (
  <svg
    viewBox="0 0 14 14"
    width={size}
    height={size}
    aria-hidden
    className={cn('pointer-events-none absolute inset-0 m-auto', className)}
  >
    <path
      d="M3 8L6 11L11 3.5"
      fill="none"
      stroke="currentColor"
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </svg>
);
