import { WarningMessage } from '../ui/WarningMessage.tsx';

type RecordStateProps = { isError: boolean; isMissing: boolean; missing: string };

/** What stands in place of a record that isn't here, or not yet. */
export function RecordState({ isError, isMissing, missing }: RecordStateProps) {
  if (isError) return <WarningMessage text="Unable to connect to the database." classNames="m-4" />;
  if (isMissing) return <WarningMessage text={missing} classNames="m-4" />;
  return (
    <p role="status" className="p-4 text-muted">
      Fetching...
    </p>
  );
}
