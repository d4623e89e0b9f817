import type { ComponentType } from 'react';
import type { SetupSheetStyleBlockVarsForSetupSheetFlex } from '../../api/generated/types.ts';

type Inner<List> = NonNullable<NonNullable<List> extends readonly (infer One)[] ? One : never>;

export type LayoutBlock = SetupSheetStyleBlockVarsForSetupSheetFlex;
export type LayoutTab = Inner<LayoutBlock['tabs']>;
export type LayoutGroup = Inner<LayoutTab['groups']>;
export type LayoutRow = Inner<LayoutGroup['rows']>;
export type LayoutItem = Inner<LayoutRow['items']>;

/** What a layout says for all its fields. */
export interface LayoutSwitches {
  hideUnits?: boolean;
  hideAddPartButton?: boolean;
}

type TextAlign = 'left' | 'center' | 'right';

/** Where the text of an item stands, if its layout says so: "Default" is none of them. */
export const textAlignOf = ({ alignment }: LayoutItem) =>
  ['left', 'center', 'right'].includes(alignment ?? '') ? (alignment as TextAlign) : undefined;

/** What a control of the flexible sheet is given. */
export interface LayoutFieldProps extends LayoutSwitches {
  /** Says which value of the setup it shows. */
  fieldKey: string;
  /** What assistive technology calls it. */
  label: string;
  userCanEdit: boolean;
  backgroundColour?: string;
  textAlign?: TextAlign;
  /** What was typed shows at least so many, what is calculated exactly so many. */
  decimals?: number;
  /** Everything on one line, where a table shows the field. */
  showInline?: boolean;
}

/** One kind of field key. The first kind of the table that matches a key shows it. */
export interface FieldKind {
  matches: (fieldKey: string) => boolean;
  View: ComponentType<LayoutFieldProps>;
  /** Shows what is worked out or kept elsewhere. */
  isReadOnly?: boolean;
}

export const endsWith = (end: string) => (key: string) => key.endsWith(end);
export const startsWith = (start: string) => (key: string) => key.startsWith(start);
