/** Choices of which some are offered by others: the sessions of an event, the seasons of a race series. */
export interface ChoiceChain<Choices> {
  /** Every choice while nothing is chosen. */
  nothing: Choices;
  /** What each choice offers, and so makes meaningless when it changes. */
  below: { readonly [Name in keyof Choices]?: readonly (keyof Choices)[] };
}

/** A change together with all that it clears: what lies below it and isn't chosen anew in the same change. */
export function withCleared<Choices extends object>(
  { nothing, below }: ChoiceChain<Choices>,
  change: Partial<Choices>,
): Partial<Choices> {
  const cleared: Partial<Choices> = {};
  const clear = (name: keyof Choices) => {
    for (const lower of below[name] ?? []) {
      cleared[lower] = nothing[lower];
      clear(lower);
    }
  };
  for (const name of Object.keys(change)) clear(name as keyof Choices);
  return { ...cleared, ...change };
}
