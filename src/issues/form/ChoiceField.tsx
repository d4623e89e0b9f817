import type { ReactNode } from 'react';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledSelect } from '../../ui/stateful-form/StyledSelect.tsx';

interface ChoiceFieldProps {
  name: string;
  label: string;
  /** The field holds a list, of which one can be chosen here. */
  isList?: boolean;
  required?: boolean;
  disabled?: boolean;
  /** The options. */
  children: ReactNode;
}

/** A select of the form around it whose empty choice is none, not an empty text. */
export function ChoiceField({ name, isList, children, ...select }: ChoiceFieldProps) {
  const { value, onChange, onBlur, ref } = useStatefulField(name);
  return (
    <StyledSelect
      {...select}
      ref={ref}
      name={name}
      data-testid={`inputformfield-${name}`}
      value={value ?? ''}
      onBlur={onBlur}
      onChange={({ target }) => {
        const chosen = target.value || null;
        onChange(isList && chosen ? [chosen] : chosen);
      }}
    >
      {children}
    </StyledSelect>
  );
}
