import { useMemo } from 'react';
import { useOpenValues } from '../../api/edits/edits.ts';
import type { TyreSetRecord } from '../fields/tyre-record.ts';
import type { TyreTableProps } from './tyre-table-props.ts';

/** The sets with the tyres that somebody has put into their corners here, also while the server doesn't have it yet. */
export function useSetsAsChosen({ tyreSets, cornerOptions }: Pick<TyreTableProps, 'tyreSets' | 'cornerOptions'>) {
  const open = useOpenValues('UpdateTyreSetMutation');
  return useMemo(() => {
    const chosen = open.filter(({ name, refusal }) => name.startsWith('tyreID') && !refusal);
    if (!chosen.length) return tyreSets;
    const tyres = new Map(cornerOptions.map((tyre) => [tyre._id, tyre]));
    return tyreSets.map((set): TyreSetRecord => {
      const ofSet = chosen.filter(({ id }) => id === set._id);
      const corners = ofSet.map(({ name, value }) => [name.replace('tyreID', 'tyre'), tyres.get(value) ?? null]);
      return ofSet.length ? { ...set, ...Object.fromEntries(corners) } : set;
    });
  }, [tyreSets, cornerOptions, open]);
}
