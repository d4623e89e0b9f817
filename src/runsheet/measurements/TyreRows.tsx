import type { ReactNode } from 'react';
import { useRunSheetContext } from '../data/RunSheetContext.tsx';

interface TyreRowProps {
  row: { label?: string | null };
  /** Behind the label. */
  button?: ReactNode;
  /** The row's cells. */
  children: ReactNode;
}

export const TyreRowWithButton = ({ row, button, children }: TyreRowProps) => (
  <tr>
    <th scope="row" className="pr-2 text-left font-normal text-muted">
      <span className="flex items-center gap-1">
        {row.label}
        {button}
      </span>
    </th>
    {children}
  </tr>
);

/** Its buttons fill in the start pressures. Beside another run, where the differences show, there is nothing to fill in. */
export function TyreRowWithPressureActions({ button, ...row }: TyreRowProps) {
  const showsDifferences = useRunSheetContext((view) => view.selectionScope === 'secondary' && !!view.deltaViewOn);
  return <TyreRowWithButton {...row} button={!showsDifferences && button} />;
}

/** Stands for one line of text until it is here. */
export const LoadingLine = () => <span className="block h-3 animate-pulse rounded-sm bg-strip" />;
