import type { ReactNode } from 'react';

interface GroupProps {
  title: string;
  /** Of all values in it. */
  unit?: ReactNode;
  children: ReactNode;
}

/** A titled part of the block; several stand in a row as long as there is room. */
export const Group = ({ title, unit, children }: GroupProps) => (
  <fieldset className="max-w-full min-w-0">
    <legend className="text-xs font-medium text-strong">
      {title}
      {unit && <span className="font-normal text-muted"> {unit}</span>}
    </legend>
    {children}
  </fieldset>
);
