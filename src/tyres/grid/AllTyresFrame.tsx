import type { ReactNode } from 'react';
import { cn } from '../../ui/cn.ts';
import { tyreStatusStyle } from '../../ui/tyreStatusStyle.ts';

/** Around a field that changes all tyres of a set. */
export const AllTyresFrame = ({ color, children }: { color?: string | null; children: ReactNode }) => (
  <span
    className={cn('flex items-center gap-1 rounded-full py-0.5 pr-1 pl-2 text-xs', !color && 'border border-line')}
    style={tyreStatusStyle(color)}
  >
    All: {children}
  </span>
);
