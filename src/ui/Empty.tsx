import type { ReactNode } from 'react';

type EmptyProps = {
  text: string;
  /** What to do then, for those who may. */
  hint?: string;
  /** A button that does it. */
  children?: ReactNode;
};

/** What a list, a block or a panel shows while it has nothing to show. */
export const Empty = ({ text, hint, children }: EmptyProps) => (
  <div className="flex h-full flex-col items-center justify-center gap-1 p-4 text-center text-muted">
    <span>{text}</span>
    {hint && <span className="text-xs">{hint}</span>}
    {children}
  </div>
);
