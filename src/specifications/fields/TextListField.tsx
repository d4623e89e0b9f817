import type { ComponentProps } from 'react';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';

type TextListFieldProps = Pick<ComponentProps<typeof InputFormField>, 'as' | 'label' | 'rows'> & {
  name: string;
  isAlwaysOpen?: boolean;
};

const typedTexts = (text: string) =>
  text
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean);

/** Names or patterns, separated by commas. The form holds their text while it is typed, and then the list. */
export function TextListField({ name, isAlwaysOpen, ...field }: TextListFieldProps) {
  const { isReadOnly } = useChassisSpecContext();
  const { value, onChange, onBlur } = useStatefulField(name);
  const finish = () => {
    if (typeof value === 'string') onChange(typedTexts(value));
  };
  return (
    // The key that sends the form comes from the field within.
    <div className="min-w-0" onKeyDownCapture={({ key }) => key === 'Enter' && field.as !== 'textarea' && finish()}>
      <InputFormField
        {...field}
        name={name}
        disabled={isReadOnly && !isAlwaysOpen}
        onBlur={() => {
          finish();
          onBlur();
        }}
      />
    </div>
  );
}
