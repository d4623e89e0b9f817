import { notNullish } from '../../../domain/guards.ts';
import { type SpecificationVersion, versionIn } from '../../../domain/specification-versions.ts';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import { useStatefulField } from '../../../ui/stateful-form/StatefulForm.tsx';
import { StyledSelect } from '../../../ui/stateful-form/StyledSelect.tsx';

type Element = SpecificationVersion & { _id: string; name: string | null };

interface ElementSelectProps {
  name: string;
  label: string;
  /** What the first entry says: that none is chosen. */
  none: string;
  elements: readonly (Element | null)[] | null | undefined;
  required?: boolean;
  /** In a row of fields. */
  isCell?: boolean;
}

/** What a gearbox is built of. It stays open on a released version, where the server tells why that can't change. */
export function ElementSelect({ name, label, none, elements, required, isCell }: ElementSelectProps) {
  const { value, ref, error, onChange, onBlur } = useStatefulField(name);
  const select = { ref, required, onChange, onBlur, value: versionIn(elements, value)?._id ?? value ?? '' };
  const options = (
    <>
      <option value="">{none}</option>
      {elements?.filter(notNullish).map((element) => (
        <option key={element._id} value={element._id}>
          {element.name}
        </option>
      ))}
    </>
  );
  return isCell ? (
    <StyledSelectSmall {...select} aria-label={label}>
      {options}
    </StyledSelectSmall>
  ) : (
    <StyledSelect {...select} label={label} errorMessage={error} canFail>
      {options}
    </StyledSelect>
  );
}
