/*
 * Offers the part statuses from the server in a select whose value the caller holds. The empty
 * option hands the caller the empty text, which stands for no choice.
 */
import { useGetPartStatusUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartStatusUserEnumsForPartEditPage.ts';
import { StyledSelect } from '../../ui/older-form/StyledSelect.tsx';
import { partStatuses } from '../fields/part-enums.ts';

interface PartStatusSelectProps {
  value: string;
  onChange: (id: string) => void;
}

/** The status that imported parts get. */
export function PartStatusSelect({ value, onChange }: PartStatusSelectProps) {
  // Until the answer is there, the select has just its empty option, so a value set earlier has no
  // option to match yet.
  const { data } = useGetPartStatusUserEnumsForPartEditPageQuery(undefined, { select: partStatuses });
  return (
    <StyledSelect label="Select Part Status" value={value} onChange={({ target }) => onChange(target.value)}>
      <option value="">Select</option>
      {data?.map(({ _id, name }) => (
        <option key={_id} value={_id}>
          {name}
        </option>
      ))}
    </StyledSelect>
  );
}
