import { useId, useState } from 'react';
import { StyledInputSmall } from '../../ui/StyledInputSmall.tsx';

type CountFieldProps = { label: string; value: number; onChange: (value: number) => void };

/** A whole number from 1 on, which counts when one leaves the field. Anything else leaves the last one. */
export function CountField({ label, value, onChange }: CountFieldProps) {
  const [text, setText] = useState(`${value}`);
  const id = useId();
  const take = () => {
    const typed = Number(text);
    const next = Number.isInteger(typed) && typed > 0 ? typed : value;
    setText(`${next}`);
    onChange(next);
  };
  return (
    <span className="flex items-center gap-1">
      <label htmlFor={id}>{label}</label>
      <StyledInputSmall
        id={id}
        className="w-16"
        value={text}
        onChange={({ currentTarget }) => setText(currentTarget.value)}
        onBlur={take}
        onKeyDown={({ key }) => key === 'Enter' && take()}
      />
    </span>
  );
}
