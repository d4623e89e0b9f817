import type { EnumSetupSheetStyleType } from '../../api/generated/enumerations/EnumSetupSheetStyleType.ts';
import { notNullish } from '../../domain/guards.ts';
import { isForEverybody } from '../../domain/isForEverybody.ts';
import { getRole, getUserID } from '../../frame/base/loginChecks.ts';

interface TargetedLayout {
  _id: string;
  type?: string | null;
  targetUserIDs?: readonly (string | null)[] | null;
  targetRoles?: readonly (string | null)[] | null;
}

/** The layout in which the signed-in person sees a setup: their own, else that of their role, else the one for all. */
export function findSetupSheetStyleForUser(
  layouts: readonly (TargetedLayout | null)[] | null | undefined,
  type: EnumSetupSheetStyleType,
): string | undefined {
  const candidates = (layouts ?? []).filter(notNullish).filter((layout) => layout.type === type);
  const user = getUserID() ?? '';
  const role = getRole();
  const chosen =
    candidates.find(({ targetUserIDs }) => targetUserIDs?.includes(user)) ??
    (role && candidates.find(({ targetRoles }) => targetRoles?.includes(role))) ??
    candidates.find(isForEverybody);
  return chosen ? chosen._id : undefined;
}
