import { notNullish } from '../../domain/guards.ts';
import { randomId } from '../../domain/randomId.ts';

/** Older settings hold numbers as they were typed. */
type Typed = number | string | null;

export type KpiTableLimit = { value?: Typed; text?: string | null; bg?: string | null };

export type KpiTableField = {
  id: string;
  label?: string | null;
  /** The path of a value in a lap, such as "lapKPI.vCar.Lap.Max" */
  channel: string;
  gain?: Typed;
  offset?: Typed;
  decimals?: Typed;
  /** How values below and above are coloured */
  limits?: { min?: KpiTableLimit; max?: KpiTableLimit };
};

export type KpiTableTabConfig = {
  orientation?: 'HORIZONTAL' | 'VERTICAL';
  isCollapsible?: boolean;
  fields?: KpiTableField[];
};

export const newKpiTableConfig = (): KpiTableTabConfig => ({
  orientation: 'HORIZONTAL',
  isCollapsible: false,
  fields: [],
});

export const newKpiTableField = (): KpiTableField => ({
  id: randomId(),
  channel: '',
  gain: 1,
  offset: 0,
  decimals: 2,
});

/** A setting as a number; an emptied one is none. */
export const numberOf = (value: Typed | undefined) => (notNullish(value) && value !== '' ? Number(value) : undefined);
