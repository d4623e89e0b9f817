import { useGetPartStatusUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartStatusUserEnumsForPartEditPage.ts';
import { partStatuses } from './part-enums.ts';

/** The entries of a plain select, the first of which chooses none. */
export function PartStatusOptions() {
  const { data } = useGetPartStatusUserEnumsForPartEditPageQuery(undefined, { select: partStatuses });
  return (
    <>
      <option value="">Select</option>
      {data?.map(({ _id, name }) => (
        <option key={_id} value={_id}>
          {name}
        </option>
      ))}
    </>
  );
}
