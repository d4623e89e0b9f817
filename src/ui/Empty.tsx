/** What a list, a block or a panel shows while it has nothing to show. */
export const Empty = ({ text, hint }: { text: string; hint?: string }) => (
  <div className="flex h-full flex-col items-center justify-center gap-1 p-4 text-center text-muted">
    <span>{text}</span>
    {hint && <span className="text-xs">{hint}</span>}
  </div>
);
