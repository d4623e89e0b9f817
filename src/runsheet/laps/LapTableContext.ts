import { createContext, use } from 'react';
import type { GetEventInfoQuery, GetReferenceLaptimesForLapTableQuery } from '../../api/generated/types.ts';
import type { LapTypeConfig } from '../../runs/lap-types/lap-type-config.ts';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import type { LapWriter } from './LapWriter.ts';
import type { LapTableOptions } from './lap-table-options.ts';
import type { LapActions } from './RowActions.tsx';

export type LapTableBlock = BlockOf<'LapTableBlock'>;
export type EventInfo = GetEventInfoQuery['event'];
export type ReferenceLaptimes = NonNullable<GetReferenceLaptimesForLapTableQuery['event']>['referenceLaptimes'];

/** What all cells of a lap table share. It changes rarely, and redraws them all. */
export interface LapTable {
  runSheetID?: string | null;
  block: LapTableBlock;
  options: LapTableOptions;
  /** Laps are typed in by hand. */
  isManual: boolean;
  isEditable: boolean;
  writer: LapWriter;
  actions: LapActions;
  lapTypeConfig: LapTypeConfig;
  isLapTypeConfigLoading: boolean;
  referenceLaptimes?: ReferenceLaptimes;
  trackLayouts: readonly { _id: string; name: string | null }[];
  trackTimeZone?: string | null;
  /** The most that any layout of the event has. */
  sectorCount: number;
  /** Of the fuel, in kg/l. */
  density?: number | null;
}

export const LapTableContext = createContext<LapTable | null>(null);

export function useLapTable(): LapTable {
  const table = use(LapTableContext);
  if (!table) throw new Error('A lap cell was used outside its table');
  return table;
}
