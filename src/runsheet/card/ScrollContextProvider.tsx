import type { ReactNode, Ref } from 'react';

/** Holds run sheet cards and scrolls them, while what stands above stays. On paper everything is shown. */
export const ScrollContextProvider = ({ ref, children }: { ref?: Ref<HTMLDivElement>; children: ReactNode }) => (
  <div className="min-h-0 flex-1 overflow-y-auto p-2 print:overflow-visible print:p-0">
    <div ref={ref} className="flex flex-col gap-2">
      {children}
    </div>
  </div>
);
