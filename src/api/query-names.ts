import type { QueryName } from './generated/types.ts';

/** A grid that the server pages keeps each page under a key of its own, which begins with one of these. */
type GridName =
  | `${QueryName}InfiniteQuery`
  | 'GetChassisAssembliesForCarSetupAssignAssemblyModalQuery'
  | 'GetLapSequenceListForTemplatePageQuery';

/** What the key of an answer in the cache begins with. */
export type CachedName = QueryName | GridName | 'lapTypeConfig';
