interface PartImportSummaryProps {
  count: number;
  /** What looks like a mistake, and how often. */
  doubts: (readonly [text: string, count: number])[];
  note?: string | false;
}

/** What is about to be created. */
export const PartImportSummary = ({ count, doubts, note }: PartImportSummaryProps) => (
  <p role="status" className="flex min-h-5 flex-wrap gap-x-4">
    {count > 0 && `${count} ${count === 1 ? 'part' : 'parts'}`}
    {doubts.map(
      ([text, count]) =>
        count > 0 && (
          <span key={text} className="text-warning">
            {count} {text}
          </span>
        ),
    )}
    {note && <strong>{note}</strong>}
  </p>
);
