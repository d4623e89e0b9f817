import type { Fields, Stored, Value } from '../store.ts';

/** What a draft has written into a run sheet and nobody has changed since, as the change that takes it back. */
export function draftedValues({ drafted, ...runSheet }: Stored): Fields {
  const fields: Fields = {};
  for (const [name, value] of Object.entries<Value>(drafted ?? {})) {
    if (value.tyreID) {
      if (runSheet[name]?.tyreID === value.tyreID) fields[name] = { ...runSheet[name], tyreID: null };
    } else if (runSheet[name] === value) fields[name] = null;
  }
  return fields;
}

/** Whether anything is left of a value: texts, lists and records may have been emptied. */
export const hasValue = (value: Value): boolean =>
  typeof value === 'object' ? Object.values(value ?? {}).some(hasValue) : value != null && value !== '';
