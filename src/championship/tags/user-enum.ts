import { fetcher } from '../../api/fetcher.ts';
import type { EnumUserEnumType } from '../../api/generated/enumerations/EnumUserEnumType.ts';
import { GetUserEnumsForAdminPageDocument } from '../../api/generated/operations/GetUserEnumsForAdminPage.ts';
import { userEnumTypeFromTypename } from './user-enum-types.ts';

/** One entry of a pick list. It has `active` and `color` only where its type has them. */
export interface UserEnum {
  _id: string;
  name?: string | null;
  type?: EnumUserEnumType;
  active?: boolean;
  color?: string | null;
  /** Set on a status that the system itself needs. */
  systemKey?: string | null;
}

/** The entry as the list of its page reads it. */
export interface UserEnumRow extends Omit<UserEnum, 'type' | 'active'> {
  __typename: string;
  active?: boolean | null;
}

export const toUserEnum = ({ __typename, active, ...row }: UserEnumRow): UserEnum => ({
  ...row,
  type: userEnumTypeFromTypename(__typename),
  ...(active !== undefined && { active: !!active }),
});

export async function readUserEnum({ _id }: UserEnum) {
  const { userEnums } = await fetcher(GetUserEnumsForAdminPageDocument, { filter: { _id }, perPage: 1 })();
  const [row] = userEnums?.items ?? [];
  return row && toUserEnum(row as UserEnumRow);
}
