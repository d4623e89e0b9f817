import { createContext } from 'react';
import type { ServerValue } from '../../domain/values.ts';
import type { PartInstance } from './part-instances.ts';

/** What a setup had of a specification when another one was chosen in its place. */
export interface LeftChoice {
  /** As the list had it. */
  entry: { _id: string; name?: string | null };
  /** Of the version that was chosen. */
  specificationID: string;
  /** What hung on it, by its names: the clicks of a damper. */
  values: Readonly<Record<string, ServerValue>>;
  /** The part that was taken out with it, once it is out. */
  part?: Promise<PartInstance | undefined>;
}

/**
 * By the place of the choice. Who has chosen another one by mistake gets all back with the former, as long as the sheet is
 * open.
 */
export const LeftChoices = createContext(new Map<string, readonly LeftChoice[]>());
