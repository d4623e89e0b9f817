import { useGetTyreHandlingsForTyrePageQuery } from '../../api/generated/operations/GetTyreHandlingsForTyrePage.ts';
import { handlingsIn, type TyreHandling } from './handlings.ts';
import { usePostgresAvailable } from './usePostgresAvailable.ts';

const none: readonly TyreHandling[] = [];

/** The handling entries of a tyre, oldest first; none while their store is away. */
export function useTyreHandlings(tyreID: string | null | undefined): readonly TyreHandling[] {
  const { postgresAvailable } = usePostgresAvailable();
  const { data } = useGetTyreHandlingsForTyrePageQuery(
    { mongoTyreId: tyreID ?? '' },
    { enabled: !!tyreID && postgresAvailable },
  );
  return postgresAvailable && tyreID && data ? handlingsIn(data) : none;
}
