/*
 * Edits the list of columns in a table panel's settings, showing each entry as one row of a form.
 * The component keeps no state: it reads the list from `config`, and every edit builds a new list
 * and hands it to `setConfig`. SimulationTableConfigRow draws the fields of an entry and reports
 * partial changes, which are merged into that entry here. Inserting, moving and removing are done
 * here too, by index.
 */
import { randomId } from '../../domain/randomId.ts';
import { IconButton } from '../../ui/Button.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../ui/grid/PlainTable.tsx';
import { ArrowDown, ArrowUp, Plus, Trash2 } from '../../ui/icons.ts';
import type { PanelSettingsProps } from '../../workspace/panel-settings.ts';
import { type SimulationTableColumn, SimulationTableConfigRow } from './SimulationTableConfigRow.tsx';

type Config = { columns?: SimulationTableColumn[] } | undefined;

/**
 * Each call makes a fresh id, which serves as the React key, so the inputs stay with their entry
 * when rows move. The empty simType is the one that the row shows as "Not Configured".
 */
const newColumn = (): SimulationTableColumn => ({
  id: randomId(),
  simType: '',
  name: '',
  gain: 1,
  offset: 0,
  decimals: 2,
});

/** Which figures of which simulations a table has rows for. The dialog around it writes them. */
export function SimulationTableConfig({ config, setConfig }: PanelSettingsProps<Config>) {
  const columns = config?.columns ?? [];
  // Spreading keeps the other settings of the panel. An undefined config spreads to nothing, so
  // the first edit works without one.
  const change = (next: SimulationTableColumn[]) => setConfig({ ...config, columns: next });
  // toSpliced copies, so the array inside the current config isn't mutated. An index equal to the
  // length appends, which the button below the table uses.
  const insert = (index: number) => change(columns.toSpliced(index, 0, newColumn()));
  // A target outside the list does nothing, so the first row can't go up nor the last one down.
  // The entry is taken out before it is put back: moving 0 to 1 in [a, b, c] gives [b, c] and then
  // [b, a, c]. `columns[from]` still reads the old list.
  const move = (from: number, to: number) =>
    to >= 0 && to < columns.length && change(columns.toSpliced(from, 1).toSpliced(to, 0, columns[from]));
  return (
    <div className="flex flex-col items-start gap-1">
      <Table_default hideShadow>
        <TableHeader>
          {['Actions', 'Sim Type', 'Row Name', 'Gain', 'Offset', 'Decimals'].map((head) => (
            <TableHeaderItem key={head}>{head}</TableHeaderItem>
          ))}
        </TableHeader>
        <TableBody>
          {columns.map((column, index) => (
            <TableRow key={column.id ?? index}>
              <TableDataCell className="whitespace-nowrap">
                <IconButton
                  icon={Plus}
                  label={`Insert a row before row ${index + 1}`}
                  isBesideField
                  onClick={() => insert(index)}
                />
                <IconButton
                  icon={ArrowUp}
                  label={`Move row ${index + 1} up`}
                  isBesideField
                  onClick={() => move(index, index - 1)}
                />
                <IconButton
                  icon={ArrowDown}
                  label={`Move row ${index + 1} down`}
                  isBesideField
                  onClick={() => move(index, index + 1)}
                />
                <IconButton
                  icon={Trash2}
                  label={`Remove row ${index + 1}`}
                  isBesideField
                  onClick={() => change(columns.toSpliced(index, 1))}
                />
              </TableDataCell>
              <SimulationTableConfigRow
                column={column}
                onChange={(fields) => change(columns.with(index, { ...column, ...fields }))}
              />
            </TableRow>
          ))}
        </TableBody>
      </Table_default>
      <IconButton icon={Plus} label="Add a row" onClick={() => insert(columns.length)} />
    </div>
  );
}
