import { memo } from 'react';
import { cn } from '../../../ui/cn.ts';
import { MarkdownEditor } from '../../../ui/notes/MarkdownEditor.tsx';
import { MarkdownView } from '../../../ui/notes/MarkdownView.tsx';
import type { TableActions } from './useTableNoteState.ts';

interface TableNoteCellProps {
  row: string;
  column: string;
  text: string;
  colour: string | null;
  isCentred: boolean;
  /** "Row 2, column 1" */
  name: string;
  isInUse: boolean;
  use: (cell: { row: string; column: string }) => void;
  actions: TableActions;
}

/** One cell of a table note. Only the one in use has an editor, since each takes some milliseconds to build. */
export const TableNoteCell = memo(function TableNoteCell({
  row,
  column,
  text,
  colour,
  isCentred,
  name,
  isInUse,
  use,
  actions,
}: TableNoteCellProps) {
  if (!isInUse)
    return (
      // biome-ignore lint/a11y/useSemanticElements: it holds headings and lists, and becomes an editor when it is reached
      <div
        role="textbox"
        tabIndex={0}
        aria-label={name}
        aria-multiline
        onFocus={() => use({ row, column })}
        className={cn('min-h-9 cursor-text border border-transparent p-2', colour && 'border-3 p-1.5')}
        style={colour ? { borderColor: colour } : undefined}
      >
        <MarkdownView markdown={text} className={cn(isCentred && 'text-center')} />
      </div>
    );
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has a look of its own
    <div role="group" aria-label={name}>
      <MarkdownEditor
        tableMode
        autoFocus
        markdown={text}
        className="h-auto min-h-9"
        onChange={(next, isOwnRewrite) => isOwnRewrite || actions.typeCell(row, column, next)}
        onBlur={actions.save}
        cellBackgroundColor={colour}
        onCellBackgroundColorChange={(colour) => actions.colourCell(row, column, colour)}
        cellTextCentered={isCentred}
        onCellTextCenteredChange={(isCentred) => actions.centreCell(row, column, isCentred)}
      />
    </div>
  );
});
