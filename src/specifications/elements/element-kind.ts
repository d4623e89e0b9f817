import type { ColDef } from 'ag-grid-community';
import type { ComponentType } from 'react';
import type { EnumSpecificationType } from '../../api/generated/enumerations/EnumSpecificationType.ts';
import type { CreateOneSpecificationInput } from '../../api/generated/types.ts';
import type { CachedName } from '../../api/query-names.ts';
import type { MergeRules } from '../../domain/mergeRecord.ts';
import type { RowText } from '../../records/rowText.ts';
import type { ChassisSpec } from '../version/chassis-spec.ts';
import type { Measurements } from '../version/units.ts';

/** An element of a chassis specification as its lists have it. */
export interface ElementSpec {
  _id: string;
  name: string | null;
  iterationIDs: readonly (string | null)[] | null;
  decommissioned: boolean | null;
  updatedAt: string | null;
}

/** One way to add an element: what a person has said by choosing it. */
export interface Preset<Spec> {
  /** Its entry in a menu; a kind with one way has a button. */
  label?: string;
  values: Partial<Spec>;
}

/**
 * A kind of element that a chassis specification is built of. One list and one pair of dialogs draw them all
 * (`elementList`); what differs stands in its description.
 */
export interface ElementKind<Spec extends ElementSpec> {
  type: EnumSpecificationType;
  /** Those of one version. A list may have gaps. */
  listOf: (chassisSpec: ChassisSpec) => readonly (Spec | null)[] | null | undefined;
  /** Queries that show the list elsewhere, such as the selects of a setup. */
  shownBy: readonly CachedName[];
  /** Over the list, where several stand on a page. */
  title?: string;
  /** All but the actions. */
  columns: ColDef<Spec>[];
  emptyText?: string;

  /** "Add Spring" */
  addText: string;
  presets: readonly Preset<Spec>[];
  /** What each new one begins with, in the units of its version. */
  startIn?: (measurements: Measurements | null) => Partial<Spec>;
  /** Fields that the next new one takes over from the last. */
  keptFields?: readonly (keyof Spec & string)[];
  /** Its figures are asked for only when it is there: it gets the focus, and Enter opens it. */
  isFilledLater?: boolean;
  createTitle: (preset: Partial<Spec>) => string;
  editTitle: RowText<Spec>;
  /** Fields that are bound to the form around them. */
  Fields: ComponentType<{ isCreation: boolean }>;
  /** The dialogs take the width that their fields need. */
  isWide?: boolean;
  /** Can be sent on a released version, too, where the server tells why that stays as it is. */
  isAlwaysOpen?: boolean;

  /** What every new one holds besides what was typed. */
  besides?: Partial<CreateOneSpecificationInput>;
  /** An element as the form holds it, where that isn't how it is stored; `toRecord` turns it back. */
  toValues?: (element: Spec) => Spec;
  /** The form's values as they are stored, with what follows from them. */
  toRecord?: (values: Spec) => Spec;
  /** What the form shows where nothing is stored. It holds from the first change on. */
  shownDefaults?: (values: Spec) => Partial<Spec>;
  /** Why it can't be saved as it stands. */
  refusal?: (values: Spec, isCreation: boolean) => string | undefined;
  mergeRules?: MergeRules;

  created: string;
  notCreated: string;
  updated: RowText<Spec>;
  notUpdated: string;
  /** Asked before one is deleted; the others go at once. */
  question?: { title: string; button: string; done: RowText<Spec> };
}
