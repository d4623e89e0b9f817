import { isEqual } from 'es-toolkit';
import { useRef } from 'react';
import { useFormContext } from 'react-hook-form';
import { InputFormField } from '../../../ui/stateful-form/InputFormField.tsx';
import type { queues } from './named-records.ts';

type NameFieldProps = { of: typeof queues; index: number; required?: boolean };

/** The name of a record to which others of the form refer by it: they follow when it changes. */
export function NameField({ of: { list, member, usedBy }, index, required }: NameFieldProps) {
  const { getValues, setValue } = useFormContext();
  const path = `${list}.${index}.${member}`;
  /** What the others call it, from when one begins to type until they follow. */
  const known = useRef('');

  const replace = (field: string, before: unknown, now: unknown) =>
    isEqual(getValues(field), before) && setValue(field, now, { shouldDirty: true });

  // Not with each letter, and not while it is empty or the name of another one: it is still being typed then.
  function rename() {
    const [before, now]: string[] = [known.current, getValues(path)];
    const others = (getValues(list) as Record<string, unknown>[]).toSpliced(index, 1).map((record) => record?.[member]);
    if (!before || !now || others.includes(now)) return;
    known.current = now;
    if (before === now || others.includes(before)) return;
    for (const use of usedBy) {
      const entries: unknown[] = getValues(use.list) ?? [];
      // A list of texts is one field.
      if (!use.member)
        replace(
          use.list,
          entries,
          entries.map((entry) => (entry === before ? now : entry)),
        );
      else for (const place of entries.keys()) replace(`${use.list}.${place}.${use.member}`, before, now);
    }
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only listens to the field within
    <div
      className="contents"
      onFocus={() => {
        known.current ||= getValues(path) ?? '';
      }}
      onBlur={() => {
        rename();
        if (known.current === getValues(path)) known.current = '';
      }}
      // It saves the form, which the field then hasn't left.
      onKeyDown={({ key }) => key === 'Enter' && rename()}
    >
      <InputFormField name={path} label="Name" required={required} />
    </div>
  );
}
