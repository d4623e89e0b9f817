export type GeneratedField = 'partReference' | 'partNumber' | 'manufacturerSerial';

/** How one field of each part is named. The two free inputs bear the name of their field: "partReference1". */
export type FieldOptions<Field extends GeneratedField = GeneratedField> = {
  nameFormat: string;
  /** As it is typed; empty where the length for all fields holds. */
  numberLength: string;
  numberRange: string;
} & Partial<Record<`${Field}${1 | 2}`, string>>;

/** A slip of the finger must not make names of a billion zeros. */
const MOST_DIGITS = 100;

function numberText(number: number, length: unknown) {
  const digits = Number(length);
  return String(number).padStart(Number.isNaN(digits) ? 0 : Math.min(digits, MOST_DIGITS), '0');
}

/** The text of one field for one part. A placeholder that nothing stands for stays as it is written. */
export const fillNameFormat = (
  options: FieldOptions,
  number: number,
  numberLength: number | null | undefined,
): string =>
  options.nameFormat.replaceAll(/\{([^{}]+)\}/g, (placeholder, name: string) => {
    if (name === 'runningNumber') return numberText(number, options.numberLength || numberLength);
    const input = /[12]/.test(name) && Object.hasOwn(options, name) && options[name as keyof FieldOptions];
    return input || placeholder;
  });
