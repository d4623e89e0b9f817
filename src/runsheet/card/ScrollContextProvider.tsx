import type { ReactNode, Ref } from 'react';
import { cn } from '../../ui/cn.ts';
import { onOneSheet } from './onOneSheet.ts';

/** Holds run sheet cards and scrolls them, while what stands above stays. On paper everything is shown. */
export const ScrollContextProvider = ({ ref, children }: { ref?: Ref<HTMLDivElement>; children: ReactNode }) => (
  <div className={cn('min-h-0 flex-1 overflow-y-auto p-2 print:overflow-visible print:p-0', onOneSheet)}>
    <div ref={ref} className="flex flex-col gap-2">
      {children}
    </div>
  </div>
);
