import { useState } from 'react';
import { useParams, useSearchParams } from 'react-router';
import { useGetSetupSheetStyleQuery } from '../../../api/generated/operations/GetSetupSheetStyle.ts';
import { RecordState } from '../../../records/RecordState.tsx';
import { copyOf, draftOf, newLayout } from './layout-draft.ts';
import { SetupSheetLayoutEditor } from './SetupSheetLayoutEditor.tsx';

/** A new layout, a stored one, or with "?clone=true" a copy of that. */
export function SetupSheetLayoutEditorPage() {
  const id = useParams().id ?? '';
  const isCopy = useSearchParams()[0].get('clone') === 'true';
  if (id === 'new') return <SetupSheetLayoutEditor key={id} start={newLayout} />;
  return <StoredLayoutEditor key={`${id} ${isCopy}`} id={id} isCopy={isCopy} />;
}

function StoredLayoutEditor({ id, isCopy }: { id: string; isCopy: boolean }) {
  /** What was read before could lack what others have changed since. */
  const [openedAt, setOpenedAt] = useState(() => Date.now());
  const query = useGetSetupSheetStyleQuery({ id }, { refetchOnMount: 'always' });
  const layout = query.data?.setupSheetStyle;
  if (!layout || query.dataUpdatedAt < openedAt)
    return (
      <RecordState
        data={layout === null ? null : undefined}
        isError={query.isError}
        loading="Loading..."
        missing="Setup sheet layout not found."
      />
    );
  return (
    <SetupSheetLayoutEditor
      key={openedAt}
      start={isCopy ? copyOf(layout) : draftOf(layout)}
      stored={layout}
      isCopy={isCopy}
      readAgain={() => {
        setOpenedAt(Date.now());
        void query.refetch();
      }}
    />
  );
}
