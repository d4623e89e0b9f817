/** Between the values of a line. */
export const Separator = () => (
  <span aria-hidden className="mx-1 text-muted">
    |
  </span>
);

export const FaintSeparator = () => (
  <span aria-hidden className="mx-0.5 text-2xs text-line">
    |
  </span>
);
