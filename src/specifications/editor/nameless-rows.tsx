import { type FieldValues, get, useFormState } from 'react-hook-form';
import { FieldMessage } from '../../ui/fieldLook.tsx';

/** The lists of the editor's form whose rows are known by their names. */
const lists = { sockets: 'socket', regulationSets: 'regulation set', powerUnits: 'power unit' };

type Row = { name?: string | null } | null;

/** What is wrong with the rows that were added without a name. Whoever has stored such rows before may keep them. */
export function findNamelessRows(values: FieldValues, opened: FieldValues) {
  const errors: Record<string, string> = {};
  for (const [list, what] of Object.entries(lists)) {
    const isNameless = (row: Row) => !row?.name?.trim();
    if (opened[list]?.some(isNameless)) continue;
    values[list]?.forEach((row: Row, place: number) => {
      if (isNameless(row)) errors[`${list}.${place}.name`] = `A ${what} needs a name`;
    });
  }
  return errors;
}

/** Says so on every tab. */
export function NamelessRows() {
  const { errors } = useFormState();
  const rows: { name?: { message?: string } }[] = Object.keys(lists).flatMap((list) => get(errors, list) ?? []);
  const message = rows.find((row) => row?.name)?.name?.message;
  return message && <FieldMessage>{message}</FieldMessage>;
}
