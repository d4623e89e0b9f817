/*
 * Shows free text fields of a run sheet, either one alone or two next to each other. The block
 * names the field that its text is bound to, and without a name no text area is drawn. The single
 * comment can also do without the foldable frame.
 */
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { RunSheetBlockContainer } from './RunSheetBlockContainer.tsx';
import type { BlockOf } from './run-sheet-style.ts';

/** Two people may write at once: both texts stay. */
export function CommentBlockView({ block }: { block: BlockOf<'CommentBlock'> }) {
  // Only null or undefined brings the default title. An empty title stays empty: the always open
  // form then has no heading, and the field's name becomes the accessible label.
  const title = block.title ?? 'Comment Block';
  const text = block.field && (
    <RunSheetField
      name={block.field}
      type="textarea"
      rows={block.rows ?? undefined}
      allowMultiUserEdit
      textAlign="left"
      aria-label={title || block.field}
      className="min-h-full grow"
    />
  );
  // This form bypasses the container, so it has no fold button and ignores `defaultOpenState`.
  if (block.isAlwaysOpen) {
    return (
      <div className="flex grow flex-col bg-surface p-2">
        {title && <h4 className="pb-1 text-xs font-semibold text-strong">{title}</h4>}
        {text}
      </div>
    );
  }
  return (
    <RunSheetBlockContainer title={title} defaultOpenState={block.defaultOpenState}>
      <div className="flex min-h-full flex-col px-2 pb-2">{text}</div>
    </RunSheetBlockContainer>
  );
}

/**
 * Unlike the single comment, these two fields don't set `allowMultiUserEdit`.
 */
export const DoubleCommentBlockView = ({ block }: { block: BlockOf<'DoubleCommentBlock'> }) => (
  <RunSheetBlockContainer title="Comments / Problems" defaultOpenState={block.defaultOpenState}>
    <div className="grid min-h-full grid-cols-2 gap-2 px-2 pb-2">
      <Comment field={block.field1} label={block.label1} rows={block.rows} />
      <Comment field={block.field2} label={block.label2} rows={block.rows} />
    </div>
  </RunSheetBlockContainer>
);

type CommentProps = Record<'field' | 'label', string | null> & { rows: number | null };

/**
 * `||` turns 0 as well as null into three rows.
 */
const Comment = ({ field, label, rows }: CommentProps) =>
  field && (
    <div className="flex min-w-0 flex-col">
      <span className="text-2xs text-muted">{label}</span>
      <RunSheetField
        name={field}
        type="textarea"
        rows={rows || 3}
        textAlign="left"
        aria-label={label || field}
        className="grow"
      />
    </div>
  );
