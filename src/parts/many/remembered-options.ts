/*
 * Keeps the name formats and number lengths of the multi-part form in localStorage between
 * batches. `rememberOptions` writes them field by field, and `rememberedOptions` reads them back
 * under the same keys. Number ranges are not stored and start empty, so a new batch needs its own.
 */
import { readLocalStorage } from '../../frame/base/storage.ts';
import type { GeneratedField } from './fillNameFormat.ts';
import { fieldNames, type MultiPartOptions } from './parts-to-create.ts';

const keyOf = (name: string) => `partMultiCreate.${name}`;

/** The next batch starts from the formats of the last one. */
export function rememberedOptions(): MultiPartOptions {
  const optionsOf = <Field extends GeneratedField>(field: Field) => ({
    nameFormat: String(readLocalStorage(keyOf(`${field}.template`), '')),
    // As a number it is no entry of the person's.
    numberLength: String(readLocalStorage<string | 0>(keyOf(`${field}.numberLength`), 0) || ''),
    numberRange: '',
    [`${field}1`]: '',
    [`${field}2`]: '',
  });
  return {
    partNumberRange: '',
    numberLength: readLocalStorage<number | null>(keyOf('numberLength'), 0),
    partReference: optionsOf('partReference'),
    partNumber: optionsOf('partNumber'),
    manufacturerSerial: optionsOf('manufacturerSerial'),
  };
}

const write = (name: string, value: unknown) => localStorage.setItem(keyOf(name), JSON.stringify(value));

export function rememberOptions({ numberLength, ...options }: MultiPartOptions) {
  for (const field of fieldNames) {
    write(`${field}.template`, options[field].nameFormat);
    write(`${field}.numberLength`, options[field].numberLength);
  }
  // Only a number is stored. With null the key is removed, since an older length would otherwise
  // come back with the next batch.
  if (typeof numberLength === 'number') write('numberLength', numberLength);
  else localStorage.removeItem(keyOf('numberLength'));
}
