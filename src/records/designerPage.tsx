import { type ComponentType, useState } from 'react';
import { useParams, useSearchParams } from 'react-router';
import { RecordState } from './RecordState.tsx';

export interface DesignerProps<Stored> {
  /** The record as the server last gave it: the one that is edited, or the source of a copy. Nothing for a new one. */
  stored?: Stored;
  isCopy: boolean;
  /** Starts over with what the server has now. */
  readAgain?: () => void;
}

interface DesignerPage<Answer, Stored> {
  useQuery: (
    variables: { id: string },
    options: { refetchOnMount: 'always' },
  ) => { data?: Answer; isError: boolean; dataUpdatedAt: number; refetch: () => unknown };
  /** The record in the answer; null where the server has none. */
  recordOf: (answer: Answer) => Stored | null | undefined;
  missing: string;
  Designer: ComponentType<DesignerProps<Stored>>;
}

/**
 * The page of a record that is edited as a whole and saved as a whole: a new one at the id `new`, a stored one, or with
 * "?clone=true" a copy of that.
 */
export function designerPage<Answer, Stored extends object>({
  useQuery,
  recordOf,
  missing,
  Designer,
}: DesignerPage<Answer, Stored>) {
  function StoredRecord({ id, isCopy }: { id: string; isCopy: boolean }) {
    /** What was read before could lack what others have changed since. */
    const [openedAt, setOpenedAt] = useState(() => Date.now());
    const query = useQuery({ id }, { refetchOnMount: 'always' });
    const answered = query.data && recordOf(query.data);
    const newest = query.dataUpdatedAt < openedAt ? undefined : answered;
    // Whoever is designing keeps what is on the screen when a colleague deletes the record.
    const [last, setLast] = useState<{ openedAt: number; stored: Stored }>();
    if (newest && newest !== last?.stored) setLast({ openedAt, stored: newest });
    const stored = newest ?? (last?.openedAt === openedAt ? last.stored : undefined);
    if (!stored)
      return (
        <RecordState
          data={answered === null ? null : undefined}
          isError={query.isError}
          loading="Loading..."
          missing={missing}
        />
      );
    const readAgain = () => {
      setOpenedAt(Date.now());
      void query.refetch();
    };
    return <Designer key={openedAt} stored={stored} isCopy={isCopy} readAgain={readAgain} />;
  }

  return function DesignerPage() {
    const id = useParams().id ?? '';
    const isCopy = useSearchParams()[0].get('clone') === 'true';
    if (id === 'new') return <Designer key={id} isCopy={false} />;
    return <StoredRecord key={`${id} ${isCopy}`} id={id} isCopy={isCopy} />;
  };
}
