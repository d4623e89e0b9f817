import { parseNumericValue } from '../../../domain/numbers.ts';
import type { Identifier, ParameterMap } from '../editor/config-record.ts';

export const withParameter = (map: ParameterMap, name: string): ParameterMap =>
  !name || Object.hasOwn(map, name) ? map : { ...map, [name]: [] };

export const withoutParameter = (map: ParameterMap, name: string): ParameterMap =>
  Object.fromEntries(Object.entries(map).filter(([key]) => key !== name));

/** As typed: a comma is a decimal point, and a printed minus is one. Not-a-number for words. */
export const typedFactor = (text: string, ifEmpty: number) =>
  text.trim() ? parseNumericValue(text.replace(',', '.').replace('\u2212', '-')) : ifEmpty;

export interface TypedIdentifier {
  name: string;
  gain: string;
  offset: string;
}

/** The identifier that was typed, which takes a channel as it is unless told otherwise; nothing where it can't be added. */
export function newIdentifier(typed: TypedIdentifier, identifiers: readonly Identifier[]): Identifier | undefined {
  const name = typed.name.trim();
  const [gain, offset] = [typedFactor(typed.gain, 1), typedFactor(typed.offset, 0)];
  const isTaken = identifiers.some((one) => one.name === name);
  return !name || isTaken || Number.isNaN(gain) || Number.isNaN(offset) ? undefined : { name, gain, offset };
}
