/*
 * Defines the rows of the tyre table's layout: which fields can be shown, under what names, and
 * the two limits with their colours. Each limit is typed through TyreLimitField, which finds the
 * unit from the field chosen in the same row.
 */
import type { EnumTyreTableField } from '../../../api/generated/enumerations/EnumTyreTableField.ts';
import type { TyreTableRow } from '../../tyres/tyre-rows.ts';
import type { Rows } from './RowList.tsx';
import { byLabel, optionsNamed, type Setting } from './setting.ts';
import { TyreLimitField } from './TyreLimitField.tsx';

/**
 * Being a Record over the enumeration, it fails to compile when a field has no name here. The
 * order does not matter, as the options are sorted by label.
 */
const tyreTableFieldDisplayName: Record<EnumTyreTableField, string> = {
  H_TYRE_TREAD: 'Tread Heights',
  H_TYRE_WEAR: 'Tyre Wear Markers',
  PRE_RUN_MILEAGE: 'Pre Run Mileage',
  P_TYRE: 'Tyre Pressure',
  P_TYRE_BUILD: 'Tyre Pressure Build',
  P_TYRE_MINIMUM: 'Minimum Pressures',
  P_TYRE_POST_RUN: 'Post Run Pressures',
  P_TYRE_POST_RUN_BLEED: 'Post Run Bleed Pressures',
  P_TYRE_PRE_RUN_BLEED: 'Pre Run Bleed Pressures',
  P_TYRE_REFERENCE: 'Reference Pressures',
  P_TYRE_SET_DOWN: 'Set Down Pressures',
  P_TYRE_START_RUN: 'Start Run Pressures',
  P_TYRE_TARGET: 'Target Pressures',
  TYRE_SELECTOR: 'Tyre Selector',
  TYRE_SET_SELECTOR: 'Tyre Set Selector',
  T_AIR_REFERENCE: 'Reference Ambient Temperature',
  T_TRACK_REFERENCE: 'Reference Track Temperature',
  T_TYRE: 'Start Temperatures',
  T_TYRE_PARC_FERME_EXPECTED: 'Expected Parc Ferme Temperatures',
  T_TYRE_POST_RUN: 'Post Run Temperatures',
  T_TYRE_POST_RUN_BLEED: 'Post Run Bleed Temperatures',
  T_TYRE_REFERENCE: 'Reference Temperatures',
  T_TYRE_SET_DOWN: 'Set Down Temperatures',
  T_TYRE_SURFACE: 'Surface Temperatures',
  TYRE_STAGGER: 'Tyre Stagger',
};

/**
 * These are the fields whose names begin with TYRE, a first part for which
 * typedUnitForTyreTableField has no unit.
 */
const isLimited = ({ field }: Record<string, unknown>) =>
  !['TYRE_SELECTOR', 'TYRE_SET_SELECTOR', 'TYRE_STAGGER'].includes(String(field));

/**
 * The path must end in `.limit` after one word: TyreLimitField cuts off `.lowerLimit.limit` to
 * reach the row and read its field.
 */
const limit = (name: 'lowerLimit' | 'upperLimit', label: string): Setting[] => [
  { name: `${name}.limit`, label, as: TyreLimitField, width: '6.5rem', isFor: isLimited },
  { name: `${name}.backgroundColor`, label: 'Background', as: 'colour', width: '4.5rem', isFor: isLimited },
  { name: `${name}.textColor`, label: 'Text', as: 'colour', width: '4.5rem', isFor: isLimited },
];

const noLimit = { limit: null, backgroundColor: '', textColor: '' };

export const tyreTableRows: Rows<TyreTableRow> = {
  item: 'row',
  columns: [
    { name: 'field', label: 'Field', as: 'choice', options: optionsNamed(tyreTableFieldDisplayName).sort(byLabel) },
    { name: 'label', label: 'Label', as: 'text' },
    { name: 'backgroundColor', label: 'Background Colour', as: 'colour', width: '4.5rem' },
    { name: 'highlightChanges', label: 'Highlight Changes', as: 'checkbox', width: '4rem' },
    ...limit('lowerLimit', 'Lower Limit'),
    ...limit('upperLimit', 'Upper Limit'),
  ],
  newRow: {
    field: 'P_TYRE',
    label: '',
    backgroundColor: '',
    highlightChanges: false,
    lowerLimit: noLimit,
    upperLimit: noLimit,
  },
  // Equal limits warn too, so 2 and 2 are reported, unlike in the lap KPIs. An empty limit becomes
  // 0 through Number and ends the chain with false.
  warning: ({ lowerLimit, upperLimit }) =>
    !!Number(lowerLimit?.limit) &&
    !!Number(upperLimit?.limit) &&
    Number(lowerLimit?.limit) >= Number(upperLimit?.limit) &&
    'Lower Limit must be less than Upper Limit and vice versa',
};
