import { useEffect, useEffectEvent } from 'react';
import { describeValue, type OpenValue } from '../api/edits/edits.ts';
import type { FieldKind } from '../domain/field-text.ts';
import { formatOf } from '../ui/live-field/useFieldEdit.ts';

type Described = FieldKind & { label?: string; 'aria-label'?: string };

/** A button may have set the value, which knows nothing of its label and unit. */
export function useDescription(open: OpenValue | undefined, field: Described) {
  const describe = useEffectEvent((value: OpenValue) => {
    const label = field.label ?? field['aria-label'];
    if (label) describeValue(value, { label, format: formatOf(field) });
  });
  const nameless = open?.isNameless ? open : undefined;
  useEffect(() => {
    if (nameless) describe(nameless);
  }, [nameless]);
}
