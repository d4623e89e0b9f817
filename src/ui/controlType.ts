/** What the browser's input is told for a kind of value. */
export function controlType(type: string | undefined) {
  // Its own number field takes no decimal comma, and counts when the wheel turns over it.
  if (type === 'number' || type === 'percent') return { type: 'text', inputMode: 'decimal' } as const;
  if (type === 'time') return { type: 'text' };
  // Without a last day a year has six digits.
  if (type === 'date') return { type, max: '9999-12-31' };
  return type === 'datetime-local' ? { type, max: '9999-12-31T23:59' } : { type };
}

/** What is selected on focus, so that the next figure takes the place of the last. */
export const holdsFigure = (type: string | undefined) => type === 'number' || type === 'percent' || type === 'time';
