/*
 * Turns the answers with part types and statuses into what the part forms offer. All of them pass
 * through known, which leaves out items without an _id, and in the select options a missing name
 * becomes an empty label.
 */
import type {
  GetPartStatusUserEnumsForPartEditPageQuery,
  GetPartTypeUserEnumsForPartEditPageQuery,
} from '../../api/generated/types.ts';
import { known } from './known.ts';

export const partStatuses = ({ userEnums }: GetPartStatusUserEnumsForPartEditPageQuery) => known(userEnums?.items);

export const partTypeOptions = ({ partTypeEnums }: GetPartTypeUserEnumsForPartEditPageQuery) =>
  known(partTypeEnums?.items).map(({ _id, name }) => ({ label: name ?? '', value: _id }));

/** Whoever sees only active parts chooses among the statuses that they may have. */
export const partStatusOptions = (
  { partStatusEnums }: GetPartTypeUserEnumsForPartEditPageQuery,
  isActiveOnly: boolean,
) =>
  known(partStatusEnums?.items)
    .filter(({ active }) => active || !isActiveOnly)
    .map(({ _id, name }) => ({ label: name ?? '', value: _id }));
