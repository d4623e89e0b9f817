/*
 * Draws the input cells for one entry of the table settings. It returns a fragment of cells, so
 * the caller has to supply the surrounding table row. Nothing is stored here: each input reports
 * just the field it changed through `onChange`, and SimulationTableConfig merges that into the
 * entry.
 */
import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';
import { TableDataCell } from '../../ui/grid/PlainTable.tsx';
import { NativeSelect } from '../../ui/StyledSelectSmall.tsx';

export type SimulationTableColumn = {
  /**
   * Entries may lack an id; the list then falls back to the index as the React key.
   */
  id?: string;
  /**
   * The empty string is the value of the "Not Configured" option.
   */
  simType: EnumSimResultSimType | '';
  name: string;
  gain: number | null;
  offset: number | null;
  decimals: number | null;
};

const small = { size: 'sm', spacing: 'tight' } as const;
/**
 * The keys are field names of the column and the values are the labels for screen readers. Their
 * order is the order of the cells, so it must match the Gain, Offset and Decimals headers in
 * SimulationTableConfig.
 */
const figures = { gain: 'Gain', offset: 'Offset', decimals: 'Decimals' } as const;

type Props = { column: SimulationTableColumn; onChange: (fields: Partial<SimulationTableColumn>) => void };

export const SimulationTableConfigRow = ({ column, onChange }: Props) => (
  <>
    <TableDataCell>
      <NativeSelect
        aria-label="Sim Type"
        className="w-36"
        value={column.simType}
        onChange={({ target }) => onChange({ simType: target.value as SimulationTableColumn['simType'] })}
      >
        <option value="">Not Configured</option>
        <option value="STEADY_STATE_STRAIGHT_LINE">Straight Line</option>
        <option value="STEADY_STATE_LATERAL">Apex</option>
      </NativeSelect>
    </TableDataCell>
    <TableDataCell>
      <PlainInput
        {...small}
        aria-label="Row Name"
        placeholder="Please Enter Name..."
        value={column.name}
        onChange={(name) => onChange({ name })}
      />
    </TableDataCell>
    {(Object.keys(figures) as (keyof typeof figures)[]).map((name) => (
      <TableDataCell key={name}>
        <PlainValueInput<number | null>
          {...small}
          aria-label={figures[name]}
          className="w-20"
          value={column[name]}
          onChange={(value) => onChange({ [name]: value })}
        />
      </TableDataCell>
    ))}
  </>
);
