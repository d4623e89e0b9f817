import { notNullish } from '../../domain/guards.ts';
import type { LayoutBlock, LayoutTab } from '../flex/layout-field.ts';

/** Where a sheet shows a field, or all fields of a group. */
export interface FieldPlace {
  fieldKey: string;
  /** Its tab, unless it stands above the blocks. */
  blockID?: string;
  tab?: number;
}

/** The header has them in every layout. */
const inHeader: readonly FieldPlace[] = [{ fieldKey: 'setupInfo' }, { fieldKey: 'info.NIssue' }];

function keysOf({ type, groups, massConfig }: LayoutTab): (string | null | undefined)[] {
  if (type === 'MASS') return [massConfig?.massOption];
  if (type === 'MILEAGE') return ['manualStartMileage', 'manualEndMileage'];
  const rows = groups?.flatMap((group) => group?.rows ?? []);
  return rows?.flatMap((row) => row?.items ?? []).map((item) => item?.fieldKey) ?? [];
}

export const placesOf = (blocks: readonly (LayoutBlock | null)[]): FieldPlace[] => [
  ...inHeader,
  ...blocks.filter(notNullish).flatMap(({ _id, tabs }) =>
    (tabs ?? []).filter(notNullish).flatMap((one, tab) =>
      keysOf(one)
        .filter(notNullish)
        .filter(Boolean)
        .map((fieldKey) => ({ fieldKey, blockID: _id ?? '', tab })),
    ),
  ),
];

/** All values of a component stand at the choice of its specification: adjusters, positions, rates. */
const rootOf = (fieldKey: string) => fieldKey.replaceAll(/\[(\w+)\]/g, '.$1').replace(/\.specification$/, '');

/** The field that shows a value of the setup, or what the value belongs to. */
export function findFieldPlace(places: readonly FieldPlace[], key: string): FieldPlace | undefined {
  const length = ({ fieldKey }: FieldPlace) => rootOf(fieldKey).length;
  return places
    .filter(({ fieldKey }) => `${key}.`.startsWith(`${rootOf(fieldKey)}.`))
    .reduce<FieldPlace | undefined>((best, place) => (best && length(best) >= length(place) ? best : place), undefined);
}
