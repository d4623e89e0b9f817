import type { ComponentType } from 'react';
import type { UseFormReturn } from 'react-hook-form';
import type { LapFlagLabelsInput } from '../../../api/generated/types.ts';
import type { SelectOption } from '../../../ui/form/selectOptions.ts';
import type { FieldRules } from '../../../ui/form/usePlainField.ts';

export interface SettingProps {
  /** Of the whole block. */
  form: UseFormReturn;
  /** The setting's path in the form. */
  name: string;
  label: string;
  /** What the style calls the lap types. */
  lapFlags: LapFlagLabelsInput;
}

type Rules = FieldRules<Record<string, unknown>, string>;

/** One setting of a block, or of a row in one of its lists. */
export type Setting<Name extends string = string> = {
  name: Name;
  label: string;
  /** In a row they may depend on its other settings: the function is given its path in the form. */
  rules?: Rules | ((row: string) => Rules);
  /** Of its column, where it stands in a row. */
  width?: string;
  /** Rows for which it says nothing leave its place empty. */
  isFor?: (row: Record<string, unknown>) => boolean;
} & (
  | { as: 'checkbox' | 'text' | 'number' | 'colour' }
  | {
      as: 'choice';
      options: readonly SelectOption[] | ((lapFlags: LapFlagLabelsInput) => readonly SelectOption[]);
      /** Other settings that follow from a choice. */
      alsoSets?: (value: string) => Partial<Record<Name, unknown>>;
    }
  | { as: ComponentType<SettingProps> }
);

/** A whole number, or nothing. */
export const wholeNumber = (least: number, most = Number.POSITIVE_INFINITY) => ({
  validate: (value: unknown) => {
    if (typeof value !== 'number') return true;
    if (value < least) return `Must be ${least} or more`;
    if (value > most) return `Must be ${most} or less`;
    return Number.isInteger(value) || 'Must be a whole number';
  },
});

export const isRequired = ({ rules }: Setting) => typeof rules === 'object' && !!rules.required;

export const optionsNamed = (names: Readonly<Record<string, string>>): SelectOption[] =>
  Object.entries(names).map(([value, label]) => ({ value, label }));

export const byLabel = (one: SelectOption, other: SelectOption) => one.label.localeCompare(other.label);
