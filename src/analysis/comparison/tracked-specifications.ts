/** As much of the settings as tells which values are read */
export type ReadFields = { fields: readonly { elements: readonly { field: string }[] }[] };

const TRACKING = 'setup.tracking.';

/** The specifications of whose parts the table shows what they have run. */
export const trackingSpecificationIDs = (config?: ReadFields): string[] =>
  (config?.fields ?? [])
    .flatMap(({ elements }) => elements)
    .filter(({ field }) => field.startsWith(TRACKING))
    .map(({ field }) => field.split('.')[2]);
