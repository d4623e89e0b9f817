/*
 * Turns the layout of a specification's readings into the names of its positions, and those names
 * into flat tree entries. Both mappers take their positions from the same table and append each
 * one to a base path with a dot. They differ only in the label: one shows the bare position, the
 * other puts the property's name before it unless the layout is clear without it.
 */
import type { EnumCustomSpecReadingsRequired } from '../api/generated/enumerations/EnumCustomSpecReadingsRequired.ts';
import { assertUnreachable } from './guards.ts';

type Layout = EnumCustomSpecReadingsRequired;

const corners = ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'];
/**
 * The corner varies slowest: INNER and OUTER give FRONT_LEFT_INNER, FRONT_LEFT_OUTER,
 * FRONT_RIGHT_INNER and so on, eight names in all.
 */
const atCorners = (...places: string[]) => corners.flatMap((corner) => places.map((place) => `${corner}_${place}`));
const controlArms = ['UCA_FWD', 'UCA_RWD', 'LCA_FWD', 'LCA_RWD'];

/** Where a specification's values are read on the car. */
const positionsOfLayout: Record<Layout, string[]> = {
  CONTROL_ARM: atCorners(...controlArms),
  CORNERS: corners,
  FRONT_REAR: ['FRONT', 'REAR'],
  LEFT_RIGHT: ['LEFT', 'RIGHT'],
  CORNER_INNER_OUTER: atCorners('INNER', 'OUTER'),
  CORNER_LOWER_UPPER: atCorners('LOWER', 'UPPER'),
  PRIMARY_SECONDARY: ['PRIMARY', 'SECONDARY'],
  INPUT_CENTER_OUTPUT: ['INPUT', 'CENTER', 'OUTPUT'],
  FRONT_REAR_PRIMARY_SECONDARY: ['FRONT_PRIMARY', 'FRONT_SECONDARY', 'REAR_PRIMARY', 'REAR_SECONDARY'],
  CORNER_FORWARD_REARWARD: atCorners('FORWARD', 'REARWARD'),
  SUSPENSION_MEMBER: [
    ...atCorners(...controlArms, 'PUSHROD', 'TIEROD'),
    'STEERING_COLUMN',
    'STEERING_RACK',
    'STEERING_SHAFT',
  ],
  POWERTRAIN: ['MGU_IN', 'MGU_OUT', 'GBX_IN', 'GBX_OUT', 'ENGINE_IN', 'ENGINE_OUT'],
  SINGLE: ['SINGLE'],
};

/** In these layouts the position alone says which value is meant. */
const speakForThemselves: ReadonlySet<Layout> = new Set([
  'INPUT_CENTER_OUTPUT',
  'FRONT_REAR_PRIMARY_SECONDARY',
  'CORNER_FORWARD_REARWARD',
  'SUSPENSION_MEMBER',
  'POWERTRAIN',
]);

export type TreeEntry = { label: string; value: string; children?: TreeEntry[] };

/** Without a layout there is a single position. */
export function positionsOf(layout: Layout | null | undefined): string[] {
  // The array handed out is the table's own, so a caller that sorted or extended it would change
  // the layout for everyone.
  if (!layout) return positionsOfLayout.SINGLE;
  // Looking at own keys alone keeps an inherited name such as toString from passing as a layout.
  return Object.hasOwn(positionsOfLayout, layout) ? positionsOfLayout[layout] : assertUnreachable(layout as never);
}

/**
 * With the name Camber and no layout, the label is Camber.SINGLE; a missing name leaves .SINGLE.
 */
type Property = { readingsRequired?: Layout | null; name?: string | null; location: string };

/** One entry for each position at which an adjustable property is set. */
export const mapAdjustableProperties = ({ readingsRequired, name, location }: Property): TreeEntry[] =>
  positionsOf(readingsRequired).map((position) => ({
    label: readingsRequired && speakForThemselves.has(readingsRequired) ? position : `${name ?? ''}.${position}`,
    value: `${location}.${position}`,
  }));

type Path = { readingsRequired?: Layout | null; path: string };

export const mapReadingPositions = ({ readingsRequired, path }: Path): TreeEntry[] =>
  positionsOf(readingsRequired).map((position) => ({ label: position, value: `${path}.${position}` }));
