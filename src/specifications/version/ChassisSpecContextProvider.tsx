/*
 * Supplies the chassis specification context to the pages below it. For the id "create" it hands
 * out a fixed empty view without any query. For other ids it loads the stored version, and renders
 * the children only once that is there and may be opened.
 */
import { type ReactNode, useMemo } from 'react';
import { useGetChassisSpecByIdForChassisSpecEditPageQuery } from '../../api/generated/operations/GetChassisSpecByIdForChassisSpecEditPage.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { ChassisSpecContext } from './ChassisSpecContext.ts';
import { chassisSpecIn } from './chassis-spec.ts';
import { useIsOnWhiteList } from './useIsOnWhiteList.ts';

const newSpec = { id: 'create', data: null, isReadOnly: false };

/** Reads the version that the path names, once for all that stands below. */
export function ChassisSpecContextProvider({ id, children }: { id: string; children: ReactNode }) {
  if (id === newSpec.id) return <ChassisSpecContext value={newSpec}>{children}</ChassisSpecContext>;
  // The key remounts `StoredVersion` when the id changes, so no state of one version carries over
  // to the next.
  return (
    <StoredVersion key={id} id={id}>
      {children}
    </StoredVersion>
  );
}

function StoredVersion({ id, children }: { id: string; children: ReactNode }) {
  const query = useGetChassisSpecByIdForChassisSpecEditPageQuery({ id }, { select: chassisSpecIn });
  const data = useOpenRecord(id, query.data);
  const isAllowed = useIsOnWhiteList()(data);
  const view = useMemo(() => data && { id, data, isReadOnly: !!data.released }, [id, data]);
  // A version that is loaded but not allowed is passed on as null, together with the text that
  // says so.
  if (!view || !isAllowed)
    return (
      <RecordState
        data={view ? null : data}
        isError={query.isError}
        loading="Loading..."
        missing={view ? 'This specification is not among those that you may open.' : 'Specification not found.'}
      />
    );
  return <ChassisSpecContext value={view}>{children}</ChassisSpecContext>;
}
