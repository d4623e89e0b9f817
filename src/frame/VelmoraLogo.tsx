/*
 * Draws the logo as an SVG that shrinks to a square with the mark alone when collapsed.
 */
import { cn } from '../ui/cn.ts';
import { mark, mora, vel } from './logo-paths.ts';

/**
 * LogoButton takes these too, and passes any it doesn't name on to its button element.
 */
export type LogoProps = { classNames?: string; collapsed?: boolean; testId?: string };

/** The colours follow the theme by themselves. */
export const VelmoraLogo = ({ classNames, collapsed, testId }: LogoProps) => (
  <svg
    viewBox={`0 0 ${collapsed ? 429.71 : 2622.98} 429.71`}
    role="img"
    aria-label="VELMORA"
    data-testid={testId}
    className={cn('shrink-0', classNames)}
  >
    <path className="fill-logo" d={collapsed ? mark : mark + vel} />
    {!collapsed && <path className="fill-logo-second" d={mora} />}
  </svg>
);
