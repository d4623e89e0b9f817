/** So many set numbers one entry may have. */
const MOST = 30;

type SetNumbers = { ok: true; numbers: number[] } | { ok: false; error: string };

const failure = (error: string): SetNumbers => ({ ok: false, error });
const tooMany = (count: number) => failure(`That is ${count} set numbers, and at most ${MOST} can be created at once`);

/** The whole numbers that these texts hold; nothing if one of them holds anything else. */
function wholeNumbers(texts: string[]): number[] | undefined {
  const trimmed = texts.map((text) => text.trim());
  return trimmed.every((text) => /^[0-9]+$/.test(text)) ? trimmed.map(Number) : undefined;
}

/** Reads set numbers as people type them: one, a list (1,3,7) or a range (1:10). */
export function parseSetNumbers(text: string): SetNumbers {
  if (!text.trim()) return failure('Set number(s) are required');
  if (text.includes(',')) {
    const numbers = wholeNumbers(text.split(','));
    if (!numbers) return failure('Set numbers must be a list of whole numbers, like 1,3,7');
    const twice = numbers.find((number, at) => numbers.indexOf(number) < at);
    if (twice !== undefined) return failure(`The set number ${twice} appears more than once`);
    return numbers.length > MOST ? tooMany(numbers.length) : { ok: true, numbers };
  }
  if (text.includes(':')) {
    const range = wholeNumbers(text.split(':'));
    if (range?.length !== 2) return failure('A set number range must be two whole numbers, like 1:10');
    const [start, end] = range;
    if (end < start) return failure(`The range ${start}:${end} ends before it starts`);
    const count = end - start + 1;
    return count > MOST ? tooMany(count) : { ok: true, numbers: Array.from({ length: count }, (_, at) => start + at) };
  }
  const numbers = wholeNumbers([text]);
  return numbers ? { ok: true, numbers } : failure('The set number must be a whole number, like 1');
}
