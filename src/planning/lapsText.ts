/**
 * Puts a count before its noun, singular only for 1.
 */
export const lapsText = (count: number) => `${count} ${count === 1 ? 'lap' : 'laps'}`;
