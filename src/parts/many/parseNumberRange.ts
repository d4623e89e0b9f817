/** Running numbers. However many there are, only those that are asked for are worked out. */
interface NumberRange {
  count: number;
  numberAt: (place: number) => number;
  readonly numbersArray: number[];
}

const rangeOf = (count: number, numberAt: NumberRange['numberAt']): NumberRange => ({
  count,
  numberAt,
  get numbersArray() {
    return Array.from({ length: count }, (_, place) => numberAt(place));
  },
});

/** One number (5), a list (1,3,7) or the numbers from one to another (1:10). Without a first one they begin at 0. */
export function parseNumberRange(text: string): NumberRange {
  if (text.includes(':')) {
    const [first, last] = text.split(':').map(Number);
    const count = Math.floor(last - first) + 1;
    return rangeOf(count > 0 && Number.isSafeInteger(count) ? count : 0, (place) => first + place);
  }
  if (text.includes(',')) {
    const numbers = text.split(',').filter((entry) => entry.trim());
    return rangeOf(numbers.length, (place) => Number(numbers[place]));
  }
  const number = Number(text);
  return rangeOf(number ? 1 : 0, () => number);
}
