import { createContext, useContext } from 'react';
import { type PlainSize, type PlainSpacing, plainBaseDefaults } from './plainBaseClasses.ts';

/** What a form decides for all controls inside it. */
export type CustomFormSettings = {
  size?: PlainSize;
  spacing?: PlainSpacing;
  disabled?: boolean;
  loading?: boolean;
  preserveLabelSpaceWhenEmpty?: boolean;
};

const defaults = {
  size: plainBaseDefaults.size,
  spacing: plainBaseDefaults.spacing,
  disabled: false,
  loading: false,
  preserveLabelSpaceWhenEmpty: false,
} satisfies Required<CustomFormSettings>;

export const CustomFormContext = createContext<CustomFormSettings>(defaults);

/** The control's own properties over those of its form, and those over the defaults; what is unset doesn't count. */
export function usePlainSettings<P extends CustomFormSettings>(own: P) {
  const form = useContext(CustomFormContext);
  const pick = <K extends keyof typeof defaults>(key: K) =>
    (own[key] ?? form[key] ?? defaults[key]) as Required<CustomFormSettings>[K];
  return {
    ...own,
    size: pick('size'),
    spacing: pick('spacing'),
    disabled: pick('disabled'),
    loading: pick('loading'),
    preserveLabelSpaceWhenEmpty: pick('preserveLabelSpaceWhenEmpty'),
  };
}
