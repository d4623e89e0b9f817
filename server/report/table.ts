import { type Content, html, type Markup } from './markup.ts';

export interface Column<Row> {
  head: string;
  /** Stands small in the head. */
  unit?: string;
  /** Figures stand at the right; whole sentences get the room that is left. */
  kind?: 'figure' | 'sentence';
  show: (row: Row) => Content;
}

export interface RowGroup<Row> {
  /** Stands over its rows, such as the session of some runs. */
  heading?: Content;
  rows: readonly Row[];
}

/** A table whose head stands on each of its pages: with narrow letters for many columns, and only as wide as it must be. */
export function table<Row>(
  columns: readonly Column<Row>[],
  groups: readonly RowGroup<Row>[],
  look?: 'dense' | 'compact',
): Markup {
  const shown = groups.filter(({ rows }) => rows.length);
  if (!columns.length || !shown.length) return empty;
  const heads = columns.map(
    ({ head, unit, kind }) => html`<th class="${kind}">${head}${unit && html` <small>${unit}</small>`}</th>`,
  );
  const bodies = shown.map(
    ({ heading, rows }) =>
      html`<tbody>${heading && html`<tr class="group"><th colspan="${columns.length}">${heading}</th></tr>`}${rows.map(
        (row) => html`<tr>${columns.map(({ kind, show }) => html`<td class="${kind}">${show(row)}</td>`)}</tr>`,
      )}</tbody>`,
  );
  return html`<table class="data ${look}"><thead><tr>${heads}</tr></thead>${bodies}</table>`;
}

export const empty = html`<p class="empty">Nothing recorded</p>`;

/** A block under a heading of its own. */
export const block = (title: Content, content: Content) => html`<div class="block"><h3>${title}</h3>${content}</div>`;
