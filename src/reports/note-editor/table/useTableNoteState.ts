import { useMemo, useRef, useState } from 'react';
import { randomId } from '../../../domain/randomId.ts';
import {
  defaultTableNote,
  parseTableNote,
  serializeTableNote,
  type TableNote,
  withBackground,
  withCentred,
  withColumn,
  withoutColumn,
  withoutRow,
  withRow,
  withText,
  withWeight,
} from './table-note.ts';

interface TableText {
  text: string;
  /** Told of each change at once. */
  onChange: (text: string) => void;
  /** Called when what was changed is to be stored. */
  onSave: () => void;
}

/** Rows and columns keep their names while others come and go, so that the cell in use stays itself. */
interface Names {
  rows: string[];
  columns: string[];
}

/** The table of a note and what can be done to it. What is typed is stored when its field is left, the rest at once. */
export function useTableNoteState({ text, onChange, onSave }: TableText) {
  const table = useMemo(() => parseTableNote(text) ?? defaultTableNote, [text]);
  const [names, setNames] = useState<Names>(() => ({
    rows: table.rows.map(randomId),
    columns: table.columnWeights.map(randomId),
  }));
  const latest = useRef({ table, names });
  latest.current = { table, names };

  const actions = useMemo(() => {
    const change = (next: TableNote, isTyped = false) => {
      latest.current.table = next;
      onChange(serializeTableNote(next));
      if (!isTyped) onSave();
    };
    const rename = (change: (names: Names) => Partial<Names>) => {
      latest.current.names = { ...latest.current.names, ...change(latest.current.names) };
      setNames(latest.current.names);
    };
    const now = () => latest.current.table;
    /** Where a cell stands by now. */
    const at = (row: string, column: string) => {
      const { rows, columns } = latest.current.names;
      return [rows.indexOf(row), columns.indexOf(column)] as const;
    };
    return {
      typeCell: (row: string, column: string, text: string) => change(withText(now(), at(row, column), text), true),
      colourCell: (row: string, column: string, colour: string | null) =>
        change(withBackground(now(), at(row, column), colour)),
      centreCell: (row: string, column: string, isCentred: boolean) =>
        change(withCentred(now(), at(row, column), isCentred)),
      typeWeight: (column: number, weight: number) => change(withWeight(now(), column, weight), true),
      addRow(place: number) {
        rename(({ rows }) => ({ rows: rows.toSpliced(place, 0, randomId()) }));
        change(withRow(now(), place));
      },
      addColumn(place: number) {
        rename(({ columns }) => ({ columns: columns.toSpliced(place, 0, randomId()) }));
        change(withColumn(now(), place));
      },
      deleteRow(place: number) {
        if (now().rows.length < 2) return;
        rename(({ rows }) => ({ rows: rows.toSpliced(place, 1) }));
        change(withoutRow(now(), place));
      },
      deleteColumn(place: number) {
        if (now().columnWeights.length < 2) return;
        rename(({ columns }) => ({ columns: columns.toSpliced(place, 1) }));
        change(withoutColumn(now(), place));
      },
      save: onSave,
    };
  }, [onChange, onSave]);
  return { table, names, actions };
}

export type TableActions = ReturnType<typeof useTableNoteState>['actions'];
