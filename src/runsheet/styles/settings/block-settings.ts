/*
 * Describes block settings as data: each entry names a path in its block, a label and an input,
 * which is either a word such as 'number' or a component. Lists of rows get their component from
 * rowList, savedRows or openRows, which are handed the columns and the values of a new row.
 * Settings that several kinds share are spread in from the constants above the table. The mapped
 * type ties it together: a kind without an entry, or a path its block does not have, is a type
 * error.
 */
import type { FieldPath } from 'react-hook-form';
import type { EnumCommentBlockField } from '../../../api/generated/enumerations/EnumCommentBlockField.ts';
import { EnumGenericRunSheetStyleBlockLapCountBlockFieldOrderField } from '../../../api/generated/enumerations/EnumGenericRunSheetStyleBlockLapCountBlockFieldOrderField.ts';
import { ownOptions } from '../../../ui/form/ownOptions.ts';
import type { BlockKind, BlockOf } from '../../blocks/run-sheet-style.ts';
import { commentBlockFields } from '../comment-fields.ts';
import { BlockColourField } from './BlockColourField.tsx';
import { KeyGainPairs } from './KeyGainPairs.tsx';
import { lapColumns, lapKpis } from './lap-table-rows.ts';
import { openRows, rowList, savedRows } from './RowsDialogs.tsx';
import { byLabel, optionsNamed, type Setting, wholeNumber } from './setting.ts';
import { tyreTableRows } from './tyre-rows.ts';

/**
 * Limits a setting's name to the paths that exist in this kind of block, nested ones included, so
 * 'staggerSettings.unit' passes for the tyre table but would be refused for the brakes.
 */
type SettingOf<Kind extends BlockKind> = Setting<FieldPath<BlockOf<Kind>>>;

/**
 * Kept apart from the colour setting because the lap table takes these two but has a colour
 * setting of its own. Without `as const` the names would widen to string and no longer fit the
 * paths of each block.
 */
const frame = [
  { name: 'defaultOpenState', label: 'Block is opened by default', as: 'checkbox' },
  { name: 'isShownWhenFolded', label: 'Block is shown when runSheet is folded', as: 'checkbox' },
] as const;

/**
 * BlockColourField is given the path of the whole colorMap. The lap table spreads `frame` instead
 * and edits colorMap.backgroundColor with a plain colour input, so the two never stand in one
 * dialog for the same value.
 */
const common = [{ name: 'colorMap', label: 'Custom Colour', as: BlockColourField }, ...frame] as const;

/**
 * Needed beside wholeNumber where a number must be given, since that rule lets an empty field
 * pass. Stagger decimals spread both and must be filled in; the decimal places of pressure and
 * temperature have wholeNumber(0) alone and may stay empty.
 */
const required = { required: true };

/** What can be set for each kind of block, in this order. The energy block has a dialog of its own. */
export const blockSettings: { readonly [Kind in Exclude<BlockKind, 'FuelBlock'>]: readonly SettingOf<Kind>[] } = {
  BlankingBlock: common,
  BrakesBlock: [
    { name: 'showPreRunBrakeTemps', label: 'Display pre run brake temps', as: 'checkbox' },
    { name: 'showPostRunBrakeTemps', label: 'Display post run brake temps', as: 'checkbox' },
    {
      name: 'temperatureUnit',
      label: 'Temperature Unit',
      as: 'choice',
      options: optionsNamed({ CELSIUS: 'Celsius', FAHRENHEIT: 'Fahrenheit' }),
    },
    ...common,
  ],
  CommentBlock: [
    {
      name: 'field',
      label: 'Field',
      as: 'choice',
      options: optionsNamed(commentBlockFields),
      // Picking another field also supplies the title that belongs to it, so the heading does not
      // go on naming the old field. For runDescription this gives the same title that the template
      // of a new comment block starts with. The title remains a setting of its own below.
      alsoSets: (field) => ({ title: commentBlockFields[field as EnumCommentBlockField] }),
    },
    { name: 'title', label: 'Title', as: 'text' },
    { name: 'rows', label: 'Rows', as: 'number', rules: wholeNumber(1) },
    { name: 'isAlwaysOpen', label: 'Block is always open', as: 'checkbox' },
    ...common,
  ],
  DoubleCommentBlock: common,
  IssueBlock: common,
  JobListBlock: common,
  LapTableBlock: [
    { name: 'manualLapInputByDefault', label: 'Manual lap input by default', as: 'checkbox' },
    { name: 'showLapTypeColors', label: 'Show lap type colors', as: 'checkbox' },
    { name: 'lapColumns', label: 'Configure Table Layout', as: savedRows('Lap Table Configurator', lapColumns) },
    { name: 'lapKPIs', label: 'Configure KPI Layout', as: savedRows('KPI Layout', lapKpis) },
    { name: 'colorMap.backgroundColor', label: 'Block background colour', as: 'colour' },
    ...frame,
  ],
  LapTimeThresholdsBlock: common,
  LapTypeCountBlock: [
    {
      name: 'lapCountBlockFieldOrder',
      label: 'Lap Type Count',
      as: rowList({
        item: 'row',
        columns: [
          {
            name: 'field',
            label: 'Lap type',
            as: 'choice',
            // A function, not a fixed list, because the labels come from the style being edited.
            // `||` makes an empty label fall back to the value just as a missing one does. Sorting
            // has to follow the labelling: a value that the style calls 'Flat out' is listed under
            // F, whatever the value itself begins with. The sort works in place, but on the new
            // array from map.
            options: (lapFlags) =>
              Object.keys(EnumGenericRunSheetStyleBlockLapCountBlockFieldOrderField)
                .map((value) => ({ value, label: lapFlags[value as keyof typeof lapFlags] || value }))
                .sort(byLabel),
          },
        ],
        newRow: { field: 'GREEN' },
      }),
    },
    ...common,
  ],
  MiniJobListBlock: common,
  PostRunMeasurementBlock: common,
  RunKPITableBlock: [
    ...common,
    {
      name: 'runKPIRows',
      label: 'Run KPI Table Configurator',
      as: rowList({
        item: 'row',
        columns: [
          { name: 'label', label: 'Row Label', as: 'text', rules: required, width: '10rem' },
          { name: 'unit', label: 'Unit', as: 'text', width: '5rem' },
          { name: 'decimals', label: 'Decimals', as: 'number', rules: wholeNumber(0), width: '4.5rem' },
          { name: 'keys', label: 'Key/Gain', as: KeyGainPairs },
        ],
        newRow: { label: '', keys: [], unit: '', decimals: null, gain: [] },
      }),
    },
  ],
  SetupChangesBlock: common,
  SetupSheetBlock: common,
  TyreTableBlock: [
    {
      name: 'pressureUnit',
      label: 'Tyre Pressure Unit',
      as: 'choice',
      options: ownOptions(['BAR', 'PSI']),
      rules: required,
    },
    {
      name: 'standardTyrePressureBox.decimalPlaces',
      label: 'Tyre Pressure Decimal places',
      as: 'number',
      rules: wholeNumber(0),
    },
    {
      name: 'temperatureUnit',
      label: 'Tyre Temperature Unit',
      as: 'choice',
      options: ownOptions(['CELSIUS', 'FAHRENHEIT']),
      rules: required,
    },
    {
      name: 'standardTyreTempBox.decimalPlaces',
      label: 'Tyre Temperature Boxes Decimal places',
      as: 'number',
      rules: wholeNumber(0),
    },
    {
      name: 'mileageUnit',
      label: 'Tyre Mileage Unit',
      as: 'choice',
      options: ownOptions(['KILOMETRES', 'MILES']),
      rules: required,
    },
    {
      name: 'treadDepthUnit',
      label: 'Tyre Tread Depth Unit',
      as: 'choice',
      options: ownOptions(['THOU', 'MILLIMETRES']),
      rules: required,
    },
    {
      name: 'tyreTreadDepthMeasurements',
      label: 'Number of tread depth measurements',
      as: 'number',
      rules: wholeNumber(0),
    },
    {
      name: 'staggerSettings.unit',
      label: 'Stagger Unit',
      as: 'choice',
      options: ownOptions(['INCHES', 'MILLIMETRES']),
      rules: required,
    },
    {
      name: 'staggerSettings.decimals',
      label: 'Stagger decimals',
      as: 'number',
      rules: { ...required, ...wholeNumber(0) },
    },
    { name: 'tyreTableRows', label: 'Configure Table Layout', as: openRows('Tyre Table Configurator', tyreTableRows) },
    ...common,
  ],
  WeatherBoxBlock: [
    { name: 'showAmbientAndTrackCondition', label: 'show ambient and track condition', as: 'checkbox' },
    { name: 'showOfficial', label: 'show official weather', as: 'checkbox' },
    {
      name: 'unitSystem',
      label: 'Unit System To Use',
      as: 'choice',
      options: optionsNamed({ METRIC: 'Metric (°C | mBar)', IMPERIAL: 'Imperial (°F | in/hg)' }),
    },
    ...common,
  ],
};
