import type { CustomLapFilter } from '../../domain/plot/plot-config.ts';

export const FILTER_OPERATOR_LIST = ['<=', '>=', '==', '!='] as const;

/** A condition that laps must meet to be plotted. */
export type CustomFilter = CustomLapFilter & { id: string };

export const newFilter = (id: string): CustomFilter => ({
  id,
  enabled: false,
  filterName: '',
  operator: '<=',
  filterInput: 10,
});
