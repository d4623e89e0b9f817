/**
 * Beside what runs right now. It stands still: a dot that pulses keeps a core of the laptop busy all day. Where words say
 * it too, the dot says nothing.
 */
export const LiveDot = ({ isSaid }: { isSaid?: boolean }) => (
  <span
    role="img"
    aria-label="live"
    aria-hidden={isSaid}
    className="m-0.5 size-2 shrink-0 rounded-full bg-success ring-2 ring-success/30"
  />
);
