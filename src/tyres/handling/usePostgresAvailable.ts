import { usePostgresStatusQuery } from '../../api/generated/operations/PostgresStatus.ts';

const EVERY = 30_000;

/** Handling entries come from a second store of the server, which may be missing or down. */
export function usePostgresAvailable() {
  const { data, isError, isLoading } = usePostgresStatusQuery({}, { refetchInterval: EVERY });
  return { postgresAvailable: !isError && data?.postgresStatus === 'OK', isLoading };
}
