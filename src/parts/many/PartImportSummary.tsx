interface PartImportSummaryProps {
  count: number;
  /** What looks like a mistake, and how often. */
  doubts: (readonly [text: string, count: number])[];
}

/** What is about to be created. */
export const PartImportSummary = ({ count, doubts }: PartImportSummaryProps) => (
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
  </p>
);
