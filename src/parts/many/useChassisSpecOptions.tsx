import { useSetSpecificationFieldsQuery } from '../../api/generated/operations/SetSpecificationFields.ts';
import type { GetChassisSpecificationsByTypeQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';

/** Each version of a chassis, for a select. */
export function useChassisSpecOptions() {
  const { data } = useSetSpecificationFieldsQuery(undefined, {
    select: ({ specifications }) =>
      present(specifications?.items)
        .filter((spec) => '_id' in spec)
        .toSorted(sortByName),
  });
  return data?.map(({ _id, name, version }) => (
    <option key={_id} value={_id}>
      {name} - {version}
    </option>
  ));
}

/** What parts are made to, as the server lists them. */
export const specificationOptions = ({ specifications }: GetChassisSpecificationsByTypeQuery) =>
  present(specifications?.items).filter((spec) => '_id' in spec);
