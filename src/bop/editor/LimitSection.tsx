/*
 * Renders one titled group of limits for the car at `index`, with a layout that comes entirely
 * from the rows passed in. An input's name does three jobs: it completes the form path, finds the
 * full label and unit, and serves as placeholder.
 */
import type { ReactNode } from 'react';
import { useFormContext } from 'react-hook-form';
import { BopFieldLabelConfig } from '../../domain/bop-fields.ts';
import { NumberField } from '../../ui/form/NumberField.tsx';
import type { BopValues } from '../record/bop-values.ts';
import type { LimitRow } from './limit-fields.ts';

type LimitSectionProps = { index: number; title: string; rows: readonly LimitRow[]; children?: ReactNode };

/** Limits of one car, each row with its one or two values */
export function LimitSection({ children, index, rows, title }: LimitSectionProps) {
  const { control } = useFormContext<BopValues>();
  return (
    <section aria-label={title} className="flex min-w-0 flex-col gap-1">
      <h4 className="border-b border-line-soft font-semibold text-strong">{title}</h4>
      {rows.map(({ inputs, label }) => (
        <div key={inputs[0].name} className="flex items-end gap-2">
          <span className="min-h-6 flex-1 content-center text-xs text-muted">{label}</span>
          {inputs.map((input) => {
            // The annotation lets `unit` be absent. The visible label may be missing or just
            // `Min`, so the full one goes to `aria-label`; the unit `peak` is not shown as a
            // suffix.
            const { label: full, unit }: { label: string; unit?: string } = BopFieldLabelConfig[input.name];
            return (
              <NumberField
                key={input.name}
                control={control}
                name={`carBop.${index}.${input.name}`}
                label={input.label}
                aria-label={full}
                placeholder={input.name}
                suffix={unit === 'peak' ? undefined : unit}
                className="w-30"
              />
            );
          })}
        </div>
      ))}
      {children}
    </section>
  );
}
