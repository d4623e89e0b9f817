/** One choice of a list. Its value is a number in the unit of the field, or a text. Without one it is a heading. */
export interface Option {
  name: string;
  value?: string | number;
}

type Given = string | number | readonly [name: string, value: string | number];

/** Each is shown as it is stored, or has a name of its own: `options(1000, ['NONE', 0])`. */
export const options = (...given: readonly Given[]): readonly Option[] =>
  given.map((one) => (typeof one === 'object' ? { name: one[0], value: one[1] } : { name: String(one), value: one }));

/** The numbers from one to another: `steps(150, 275, 25)`. */
export const steps = (from: number, to: number, step = 1): readonly Option[] =>
  options(...Array.from({ length: Math.round((to - from) / step) + 1 }, (_, index) => from + index * step));

/** Numbers with a fixed number of decimals: `decimals(2, 12.5, 12.8)` shows 12.50 and 12.80. */
export const decimals = (count: number, ...values: readonly number[]): readonly Option[] =>
  options(...values.map((value) => [value.toFixed(count), value] as const));

/** "16/30" stores the quotient; some cars' setups hold it with 15 digits. */
export const ratios = (names: readonly string[], digits?: number): readonly Option[] =>
  options(
    ...names.map((name) => {
      const [driving, driven] = name.split('/').map(Number);
      const ratio = driving / driven;
      return [name, digits ? Number(ratio.toPrecision(digits)) : ratio] as const;
    }),
  );

/** The holes of a wing, A1 to D5. */
export const wingPositions = ['A', 'B', 'C', 'D'].flatMap((row) => [1, 2, 3, 4, 5].map((hole) => `${row}${hole}`));
