import { Children, type ReactNode } from 'react';
import { CarComponentGroupBox, CarComponentGroupLabel } from '../../CarComponent.tsx';

/** Lines of a block, with their name along the side. */
export const SheetGroup = ({ label, children }: { label?: string; children: ReactNode }) => (
  <>
    <CarComponentGroupLabel>{label}</CarComponentGroupLabel>
    <CarComponentGroupBox showBorder={!!label}>{children}</CarComponentGroupBox>
  </>
);

/** Fields that share a line evenly. A label stands before them, or each has its own above it. */
export const SheetLine = ({ label, children }: { label?: string; children: ReactNode }) => (
  <div className="mb-0.5 flex min-h-6 min-w-0 items-center gap-1 px-1">
    {label !== undefined && (
      <span className="line-clamp-2 w-1/3 shrink-0 text-xs leading-3 text-muted print:overflow-visible" title={label}>
        {label}
      </span>
    )}
    {Children.map(children, (child) => child && <div className="min-w-0 flex-1">{child}</div>)}
  </div>
);
