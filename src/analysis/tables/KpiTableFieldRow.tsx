/*
 * Draws the editable cells of one channel and turns each edit into a new config for the whole
 * table. The edits of a limit climb in steps: the limit cells merge a value into their limit, the
 * row merges that limit into the field, and the field then replaces its predecessor in the list.
 * The buttons change the list itself by inserting, moving or deleting at the row's index.
 */
import { IconButton } from '../../ui/Button.tsx';
import { ColorPicker } from '../../ui/ColorPicker.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';
import { ArrowDown, ArrowUp, CirclePlus, Trash2 } from '../../ui/icons.ts';
import {
  type KpiTableField,
  type KpiTableLimit,
  type KpiTableTabConfig,
  newKpiTableField,
  numberOf,
} from './kpi-table-config.ts';

/**
 * Shared by the text and number inputs, so that they look alike across the row.
 */
const small = { size: 'sm', spacing: 'tight' } as const;

type Props = {
  field: KpiTableField;
  /**
   * The place of `field` in `config.fields`. Edits go by this index, not by the id, so it must
   * match the list in `config`.
   */
  index: number;
  config: KpiTableTabConfig;
  setConfig: (config: KpiTableTabConfig) => void;
};

/** One channel of the KPI data table. */
export function KpiTableFieldRow({ field, index, config, setConfig }: Props) {
  const fields = config.fields ?? [];
  // Keeps the other settings of the table, such as its orientation.
  const setFields = (next: KpiTableField[]) => setConfig({ ...config, fields: next });
  // Copies the list and replaces one entry; `with` throws if the index lies outside the list.
  const change = (values: Partial<KpiTableField>) => setFields(fields.with(index, { ...field, ...values }));
  // `place` counts in the list without the row. With A, B, C, moving A from 0 to 1 first leaves B,
  // C and then gives B, A, C. The disabled buttons at both ends keep `place` within the list.
  const moveTo = (place: number) => setFields(fields.toSpliced(index, 1).toSpliced(place, 0, field));
  return (
    <tr>
      <td className="whitespace-nowrap">
        <IconButton
          icon={CirclePlus}
          label="Insert a row"
          isBesideField
          onClick={() => setFields(fields.toSpliced(index, 0, newKpiTableField()))}
        />
        <IconButton
          icon={ArrowUp}
          label="Move the row up"
          isBesideField
          disabled={index === 0}
          onClick={() => moveTo(index - 1)}
        />
        <IconButton
          icon={ArrowDown}
          label="Move the row down"
          isBesideField
          disabled={index === fields.length - 1}
          onClick={() => moveTo(index + 1)}
        />
        <IconButton
          icon={Trash2}
          label="Delete the row"
          isBesideField
          onClick={() => setFields(fields.toSpliced(index, 1))}
        />
      </td>
      {(['label', 'channel'] as const).map((name) => (
        <td key={name} className="px-1">
          <PlainInput
            {...small}
            className={name === 'label' ? 'w-32' : 'w-52'}
            aria-label={name}
            placeholder={`${name}...`}
            value={field[name] ?? ''}
            onChange={(text) => change({ [name]: text })}
          />
        </td>
      ))}
      {(['gain', 'offset', 'decimals'] as const).map((name) => (
        <td key={name} className="px-1">
          <PlainValueInput
            {...small}
            className="w-14"
            aria-label={name}
            placeholder={`${name}...`}
            step={name === 'decimals' ? 1 : undefined}
            value={numberOf(field[name]) ?? null}
            onChange={(value: number | null) => change({ [name]: value })}
          />
        </td>
      ))}
      {(['min', 'max'] as const).map((end) => (
        <KpiTableLimitCells
          key={end}
          name={`limits.${end}`}
          limit={field.limits?.[end] ?? {}}
          onChange={(limit) => change({ limits: { ...field.limits, [end]: limit } })}
        />
      ))}
    </tr>
  );
}

/**
 * `onChange` gets the whole limit, not just the part that changed.
 */
type LimitProps = { name: string; limit: KpiTableLimit; onChange: (limit: KpiTableLimit) => void };

/**
 * Three cells for one end of the range. Spreading `limit` first keeps the other two parts, and a
 * colour that is taken away is stored as null. Numbers held as text go through `numberOf`, so "5"
 * appears as 5 and an empty text as an empty input.
 */
const KpiTableLimitCells = ({ name, limit, onChange }: LimitProps) => (
  <>
    <td className="px-1">
      <PlainValueInput
        {...small}
        className="w-20"
        aria-label={`${name}.value`}
        placeholder={`${name}.value...`}
        value={numberOf(limit.value) ?? null}
        onChange={(value: number | null) => onChange({ ...limit, value })}
      />
    </td>
    {(['text', 'bg'] as const).map((colour) => (
      <td key={colour} className="px-1">
        <ColorPicker
          currentColor={limit[colour]}
          canBeNullOrUndefined
          className="flex"
          miniTooltipText={`${name}.${colour}`}
          updateFunction={(chosen) => onChange({ ...limit, [colour]: chosen?.hex ?? null })}
        />
      </td>
    ))}
  </>
);
