import type { ComponentProps } from 'react';
import { cn } from '../ui/cn.ts';
import { mark, tarnholm } from './logo-paths.ts';
import type { LogoProps } from './VelmoraLogo.tsx';

/** The maker's logo. What it opens is up to `TarnholmLogo`. */
export const LogoButton = ({ classNames, collapsed, testId, ...button }: LogoProps & ComponentProps<'button'>) => (
  <button
    type="button"
    aria-label="TARNHOLM"
    aria-haspopup="menu"
    data-testid={testId}
    className={cn('block shrink-0', classNames)}
    {...button}
  >
    <svg viewBox={`0 0 ${collapsed ? 429.71 : 1920} 429.71`} className="size-full" aria-hidden>
      <path className="fill-logo-maker" d={collapsed ? mark : mark + tarnholm} />
    </svg>
  </button>
);
