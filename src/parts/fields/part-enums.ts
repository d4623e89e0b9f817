import type {
  GetPartStatusUserEnumsForPartEditPageQuery,
  GetPartTypeUserEnumsForPartEditPageQuery,
} from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';

/** An entry of another type than the asked one comes without its fields. */
const known = <Item extends object>(items: readonly (Item | null)[] | null | undefined) =>
  present(items).filter((item): item is Item & { _id: string } => '_id' in item);

export const partStatuses = ({ userEnums }: GetPartStatusUserEnumsForPartEditPageQuery) =>
  known(userEnums?.items) as { _id: string; name: string | null; active: boolean | null }[];

export const partTypeOptions = ({ partTypeEnums }: GetPartTypeUserEnumsForPartEditPageQuery) =>
  (known(partTypeEnums?.items) as { _id: string; name: string | null }[]).map(({ _id, name }) => ({
    label: name ?? '',
    value: _id,
  }));

/** Whoever sees only active parts chooses among the statuses that they may have. */
export const partStatusOptions = (
  { partStatusEnums }: GetPartTypeUserEnumsForPartEditPageQuery,
  isActiveOnly: boolean,
) =>
  (known(partStatusEnums?.items) as { _id: string; name: string | null; active: boolean | null }[])
    .filter(({ active }) => active || !isActiveOnly)
    .map(({ _id, name }) => ({ label: name ?? '', value: _id }));
