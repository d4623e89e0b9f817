/*
 * Builds the plain JSON of the example layouts from the inside out: tabs go into tab sets, these
 * into rows, and a frame puts rows and borders together as a whole model. No live model arises
 * here; `buildPageModel` makes it later. The frames write the ids of their rows and tab sets
 * themselves, so two layouts from the same frame share them, while tab ids come from the caller.
 */
import type { IJsonBorderNode, IJsonModel, IJsonRowNode, IJsonTabNode, IJsonTabSetNode } from 'flexlayout-react';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import type { LayoutConfig } from '../FlexLayoutContext.ts';
import type { PanelKind } from '../panel-kinds.ts';

/** Every id is written down: what is drawn anew must find its tab again. */
export const tab = (id: string, name: string, component?: PanelKind, config?: object): IJsonTabNode => ({
  type: 'tab',
  id,
  name,
  ...(component && { component }),
  ...(config && { config }),
});

/**
 * `Omit` keeps callers from passing `type` or `id` in `rest`, which is spread last and would
 * replace them.
 */
export const tabSet = (id: string, rest: Omit<IJsonTabSetNode, 'type' | 'id'>): IJsonTabSetNode => ({
  type: 'tabset',
  id,
  ...rest,
});

/**
 * A `weight` of 0 is dropped just like a missing one, since `0 && …` spreads nothing; a weight of
 * 19 gives `weight: 19`.
 */
export const row = (id: string, children: IJsonRowNode['children'], weight?: number): IJsonRowNode => ({
  type: 'row',
  id,
  ...(weight && { weight }),
  children,
});

/**
 * The border gets no id, unlike rows and tab sets.
 */
const left = (children: IJsonTabNode[]): IJsonBorderNode => ({
  type: 'border',
  location: 'left',
  size: 300,
  children,
});

/**
 * The same object stands in several layouts. Within one model the ids have to differ, so it must
 * not be listed twice there.
 */
export const settingsTab = tab('#d9774356-d87e-4f65-ad1b-1df7888f9845', 'Settings', 'settings');

/** Tabs at the left border, and one set of tabs that fills the rest. */
export const borderAndTabs = (borderTabs: IJsonTabNode[], children: IJsonTabNode[]): IJsonModel => ({
  global: { tabSetMinWidth: 100, tabSetMinHeight: 100 },
  borders: [left(borderTabs)],
  layout: row('#618f5e9b-1ebe-431f-ab27-d54970434064', [
    tabSet('#ce7f772e-851a-415d-b28c-14c633245a0b', {
      weight: 21.971014478932258,
      selected: 0,
      active: true,
      children,
    }),
  ]),
});

/** The settings at the left border, and a single tab. */
export const settingsAndTab = (child: IJsonTabNode, global = {}): IJsonModel => ({
  global: { tabSetMinWidth: 100, tabSetMinHeight: 100, ...global },
  borders: [left([settingsTab])],
  layout: row('#c2284f40-c905-4714-b7ff-7ed9d7ee9068', [
    row('#c2284f40-c905-4714-b7ff-7ed9d7ee9069', [
      tabSet('#7534ac45-387d-42dc-926b-c0bf874d8ddb', { weight: 100, selected: 0, active: true, children: [child] }),
    ]),
  ]),
});

/** Four tabs, two beside each other in two lines. */
export const gridOfFour = ([a, b, c, d]: IJsonTabNode[], first = {}): IJsonModel => ({
  // The rows of the layout are its lines.
  global: { rootOrientationVertical: true },
  borders: [],
  layout: row('#481fdb03-23cb-461c-aa6d-f6ee6c4ca3f9', [
    row(
      '#0875aa48-5f1b-4bec-b099-0df5d6486708',
      [
        tabSet('#2122ed34-e312-4037-9222-bad5544034ff', { weight: 50, ...first, children: [a] }),
        tabSet('#41b294b4-c33e-492a-8750-f94e5e409842', { weight: 50, children: [b] }),
      ],
      19.599619442845082,
    ),
    row(
      '#8040d894-b6be-4af9-b27c-e61fe8bc6e04',
      [
        tabSet('#e07ae697-d484-4b09-b262-6a97497d234f', { weight: 50, children: [c] }),
        tabSet('#01838a2a-1696-4fad-aa43-56029e63c12f', { weight: 50, active: true, children: [d] }),
      ],
      17.900380557154918,
    ),
  ]),
});

/**
 * The model is passed on by reference, not copied, which the comparison with `example.model` in
 * `VelmoraFlexLayout` needs.
 */
export const exampleFor = (
  intendedFor: EnumFlexLayoutConfigIntendedFor,
  name: string,
  model: IJsonModel,
): LayoutConfig => ({ _id: '', name, intendedFor, targetUserIDs: [], targetRoles: null, model });
