import type { ReactNode } from 'react';
import type { SetupChange } from '../runtime/compareSetups.ts';
import { DisplayChangesInAssignedUnits } from './DisplayChangesInAssignedUnits.tsx';

const SHOWN = 5;

interface FirstChangesProps {
  changes: readonly SetupChange[];
  /** All of them. */
  isOpen?: boolean;
  /** What leads to the others, given how many there are. */
  children?: (more: number) => ReactNode;
}

/** The first few changes of a setup, to stand in one line. */
export const FirstChanges = ({ changes, isOpen, children }: FirstChangesProps) => (
  <>
    {(isOpen ? changes : changes.slice(0, SHOWN)).map(({ key, prev, current, unit }) => (
      <DisplayChangesInAssignedUnits key={key} setupKey={key} prev={prev} current={current} unit={unit} />
    ))}
    {changes.length > SHOWN && children?.(changes.length - SHOWN)}
  </>
);
