import type { GridApi } from 'ag-grid-community';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { hasRequiredRoles } from '../../../frame/base/loginChecks.ts';
import { LabelledToggle } from '../../form/LabelledToggle.tsx';
import { Lock, LockOpen } from '../../icons.ts';
import { anyField } from './cell-look.ts';

const frames = new WeakMap<GridApi, number>();
/** So many frames the cells may take to be drawn. */
const TRIES = 90;

/** Once when the cells are drawn, however often it is asked for. */
export function fitColumnsSoon(api: GridApi | undefined, isDrawn = () => true) {
  if (!api) return;
  const wait = (tries: number) =>
    frames.set(
      api,
      requestAnimationFrame(() => {
        if (api.isDestroyed()) return;
        if (tries && !isDrawn()) wait(tries - 1);
        else api.autoSizeAllColumns();
      }),
    );
  cancelAnimationFrame(frames.get(api) ?? 0);
  wait(TRIES);
}

/** Fields show only while the grid is unlocked. It is locked at first: a stray key must not change a record. */
export function useGridLock(getApi: () => GridApi | undefined, area: RefObject<HTMLElement | null>) {
  const [locked, setLocked] = useState(true);
  const fittedFor = useRef(locked);
  useEffect(() => {
    if (fittedFor.current === locked) return;
    fittedFor.current = locked;
    // Fields need more room than texts.
    const hasFields = () => !!area.current?.querySelector(`.ag-row ${anyField}`);
    fitColumnsSoon(getApi(), () => hasFields() !== locked);
  }, [locked, getApi, area]);
  return { locked, setLocked };
}

type GridLockToggleProps = { locked: boolean; setLocked: (locked: boolean) => void };

export const GridLockToggle = ({ locked, setLocked }: GridLockToggleProps) => (
  <LabelledToggle
    enabled={locked}
    setEnabled={setLocked}
    disabled={hasRequiredRoles(['READ_ONLY'])}
    label="Lock the table"
    text={locked ? 'Locked' : 'Unlocked'}
    enabledIcon={LockOpen}
    disabledIcon={Lock}
  />
);
