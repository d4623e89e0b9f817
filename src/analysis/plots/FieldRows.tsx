import type { ReactNode } from 'react';
import { type ArrayPath, type Control, useFieldArray } from 'react-hook-form';
import { Button, IconButton } from '../../ui/Button.tsx';
import { Plus, Trash2 } from '../../ui/icons.ts';
import { FieldLine } from './FieldLine.tsx';
import type { PlotTabConfig } from './plot-tab-config.ts';

type RowList = Extract<
  ArrayPath<PlotTabConfig>,
  'yChannel' | 'constantLines' | 'customFilters' | 'markerSizeConfig.data'
>;

type Props = {
  control: Control<PlotTabConfig>;
  name: RowList;
  /** "y channel" */
  item: string;
  /** What the button under the rows says, and the row that it adds */
  add: string;
  newRow: () => object;
  /** Widths of the fields, as of a grid's columns */
  columns: string;
  children: (index: number) => ReactNode;
};

/** A list in the settings of a plot: fields side by side, a row for each entry. */
export function FieldRows({ control, name, item, add, newRow, columns, children }: Props) {
  const { fields, append, remove } = useFieldArray({ control, name, keyName: 'key' });
  return (
    <>
      <ol className="flex flex-col gap-2 empty:hidden">
        {fields.map(({ key }, index) => (
          <li key={key}>
            <FieldLine columns={`${columns} auto`}>
              {children(index)}
              <IconButton
                icon={Trash2}
                label={`Remove ${item} ${index + 1}`}
                isBesideField
                toolTip="Remove"
                onClick={() => remove(index)}
              />
            </FieldLine>
          </li>
        ))}
      </ol>
      <Button icon={Plus} className="self-start" onClick={() => append(newRow() as never)}>
        {add}
      </Button>
    </>
  );
}
