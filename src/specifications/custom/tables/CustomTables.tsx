/*
 * Lists the custom tables held in a field of the surrounding form, and lets one add, fill from a
 * file, view and delete them. Each change hands a whole new array to the field's `onChange`;
 * nothing here sends a request. Text from a chosen file goes through `readCustomTable` into flat
 * cells and a width, and the dialog cuts these back into rows with `rowsOf`. Which table is
 * viewed, and whether its dialog is open, is local state that never enters the form.
 */
import { useState } from 'react';
import { Section } from '../../../records/Section.tsx';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { InfoModal } from '../../../ui/dialog/InfoModal.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../../ui/grid/PlainTable.tsx';
import { WideTable } from '../../../ui/grid/WideTable.tsx';
import { Eye, Plus, Trash2, Upload } from '../../../ui/icons.ts';
import { useStatefulField } from '../../../ui/stateful-form/StatefulForm.tsx';
import { ImportFromFileButton } from '../../../ui/upload/ImportFromFileButton.tsx';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';
import { type CustomTable, readCustomTable, rowsOf } from './readCustomTable.ts';

/**
 * Two cells make a row, so it shows as 1 2, 3 4 and 5 6. The same object is appended at each
 * click, so it must not be changed in place; `load` copies an entry before it replaces the cells.
 */
const newTable: CustomTable = { name: 'newTable', table: { data: [1, 2, 3, 4, 5, 6], width: 2 } };

/** Tables of figures that come from files. They are stored with the specification around them. */
export function CustomTables() {
  const { isReadOnly } = useChassisSpecContext();
  const { value, onChange } = useStatefulField('customTables');
  // The field may have no value yet, which counts as an empty list.
  const tables: readonly CustomTable[] = value ?? [];
  // Holds the table as it was when its eye was clicked, not its place in the list. It stays set
  // after the dialog closes, since `open` alone decides on visibility.
  const [shown, setShown] = useState<CustomTable>();
  const [open, setOpen] = useState(false);

  // Goes by place because names can repeat: every added table starts with the same one. With three
  // tables and place 1, only the second is copied with new cells, keeps its name, and the others
  // stay the same objects.
  const load = (place: number, text: string) =>
    onChange(tables.map((one, at) => (at === place ? { ...one, table: readCustomTable(text) } : one)));
  return (
    <Section title="Custom Tables">
      <div className="flex flex-col gap-2">
        {tables.length > 0 && (
          <Table_default hideShadow>
            <TableHeader>
              <TableHeaderItem className="normal-case">Name</TableHeaderItem>
              <TableHeaderItem className="normal-case">Actions</TableHeaderItem>
            </TableHeader>
            <TableBody>
              {tables.map((table, place) => (
                <TableRow key={place}>
                  <TableDataCell>{table.name}</TableDataCell>
                  <TableDataCell className="w-32 whitespace-nowrap">
                    <ImportFromFileButton
                      icon={Upload}
                      toolTip="Load table data from csv"
                      onReaderLoad={({ target }) => load(place, String(target?.result ?? ''))}
                    />
                    <IconButton
                      icon={Eye}
                      label="show table"
                      onClick={() => {
                        setShown(table);
                        setOpen(true);
                      }}
                    />
                    <IconButton
                      icon={Trash2}
                      label="Delete Table"
                      className="enabled:hover:text-error"
                      onClick={() => onChange(tables.filter((_, at) => at !== place))}
                    />
                  </TableDataCell>
                </TableRow>
              ))}
            </TableBody>
          </Table_default>
        )}
        {!isReadOnly && (
          <Button condensed icon={Plus} className="self-start" onClick={() => onChange([...tables, newTable])}>
            Add Custom Table
          </Button>
        )}
      </div>
      {isReadOnly && !tables.length && <span className="text-muted">None</span>}
      <InfoModal open={open} setOpen={setOpen} modalGrowHorizontal>
        {shown && <Content {...shown} />}
      </InfoModal>
    </Section>
  );
}

/**
 * A missing table is read as an empty one and gives no rows. An empty cell is null and shows as a
 * dash, while a 0 still shows as 0: cells 1, null, 3, 4 at width 2 become "1 –" and "3 4".
 */
const Content = ({ name, table }: CustomTable) => (
  <div className="flex flex-col gap-1 text-left">
    <p>Name: {name}</p>
    <p>Width: {table?.width}</p>
    <p>Content:</p>
    <WideTable className="max-h-[50vh] overflow-auto select-text data-wide:max-h-[50vh] data-wide:bg-raised">
      <table className="border border-line">
        <tbody className="divide-y divide-line-soft">
          {rowsOf(table ?? {}).map((row, place) => (
            <tr key={place}>
              {row.map((cell, column) => (
                <td key={column} className="px-2 py-0.5 text-right">
                  {cell ?? '–'}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </WideTable>
  </div>
);
