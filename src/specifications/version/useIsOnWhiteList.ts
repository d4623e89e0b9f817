import { useCallback } from 'react';
import { isVersionOf, type SpecificationVersion } from '../../domain/specification-versions.ts';
import { useCurrentUser } from '../../frame/useCurrentUser.ts';

/** Persons may be limited to some specifications. Their list names any version of each; without one they see all. */
export function useIsOnWhiteList() {
  const allowed = useCurrentUser().query.data?.person?.specificationWhiteListIDs;
  return useCallback(
    (spec: SpecificationVersion | null | undefined) =>
      !allowed?.length || !spec || allowed.some((id) => isVersionOf(spec, id)),
    [allowed],
  );
}
