import type { Control } from 'react-hook-form';
import type { PartFormValues } from './part-record.ts';

/** Of a form whose values are those of a part. One that holds more passes its own as this. */
export type PartControl = Control<PartFormValues>;

/** The labels stand in a column of their own, so that all controls begin at one line. */
export const besideLabel = { labelPosition: 'before', labelClassName: 'w-36' } as const;
