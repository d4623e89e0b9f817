/** Where a plotted simulation result takes its colour from: the palette, or the run that it belongs to. */
export type SimColoringMethod = 'OWN_PALETTE' | 'INHERIT_FROM_RUN';

/** The stored setting is any text. */
export const toSimColoringMethod = (stored: unknown): SimColoringMethod =>
  stored === 'INHERIT_FROM_RUN' ? 'INHERIT_FROM_RUN' : 'OWN_PALETTE';
