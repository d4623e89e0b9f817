/** Beside what runs right now. */
export const LiveDot = () => (
  <span role="img" aria-label="live" className="size-2 shrink-0 animate-pulse rounded-full bg-success" />
);
