import type { ReactNode } from 'react';
import { type Corner, corners } from '../../domain/corners.ts';
import { cn } from '../../ui/cn.ts';

interface TyreRowFrameProps {
  label?: string | null;
  /** Small buttons before and behind the label. */
  before?: ReactNode;
  buttons?: ReactNode;
  /** How many of the block's columns it takes, if more than one. */
  className?: string;
  children: ReactNode;
}

/** One quantity of the tyres under its label. */
export const TyreRowFrame = ({ label, before, buttons, className, children }: TyreRowFrameProps) => (
  <fieldset aria-label={label ?? undefined} className={cn('min-w-0', className)}>
    <div className="flex h-5 items-center gap-1 text-xs text-muted">
      {before}
      <span title={label ?? undefined} className="truncate">
        {label}
      </span>
      {buttons}
    </div>
    {children}
  </fieldset>
);

interface TyreRowProps extends Omit<TyreRowFrameProps, 'children'> {
  children: (corner: Corner) => ReactNode;
}

/** A value of each corner, as one looks down on the car: front above rear. */
export const TyreRow = ({ children, ...frame }: TyreRowProps) => (
  <TyreRowFrame {...frame}>
    <div className="grid grid-cols-2 gap-0.5">
      {corners.map((corner) => (
        <div key={corner} className="flex">
          {children(corner)}
        </div>
      ))}
    </div>
  </TyreRowFrame>
);

/** Stands for one line of text until it is here. */
export const LoadingLine = () => <span className="block h-3 animate-pulse rounded-sm bg-strip" />;
