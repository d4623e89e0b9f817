import type { ReactNode } from 'react';
import { onceFor } from '../../domain/onceFor.ts';
import type { ServerValue } from '../../domain/values.ts';
import type { Option } from '../sheets/options/options.ts';

interface OptionElements {
  elements: ReactNode;
  /** By the text that a select has for it. */
  byText: ReadonlyMap<string, Option>;
}

/** Made once for each list, which many fields share. */
export const optionElements = onceFor((options: readonly Option[]): OptionElements => {
  const elements = options.map(({ name, value }, index) => (
    <option key={index} value={value ?? name} disabled={value === undefined} children={name} />
  ));
  const byText = new Map(options.filter(({ value }) => value !== undefined).map((one) => [String(one.value), one]));
  return { elements, byText };
});

/** What was chosen, as the list has it: from a list of numbers a number, also where they have no unit. */
export const asListed =
  (options: readonly Option[]) =>
  (chosen: ServerValue): ServerValue =>
    optionElements(options).byText.get(String(chosen))?.value ?? chosen;
