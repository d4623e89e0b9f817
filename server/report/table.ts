import { breakable, type Content, html, Markup } from './markup.ts';

export interface Column<Row> {
  head: string;
  /** Stands small in the head. */
  unit?: string;
  /** Figures stand at the right; whole sentences get the room that is left, and names enough for a line. */
  kind?: 'figure' | 'sentence' | 'name';
  show: (row: Row) => Content;
}

interface RowGroup<Row> {
  /** Stands over its rows, such as the session of some runs. */
  heading?: Content;
  rows: readonly Row[];
}

/** So many rows stay together on one page. */
export const SHORT = 12;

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
      html`<tbody>${heading && html`<tr class="group"><th colspan="${columns.length}">${breakable(heading)}</th></tr>`}${rows.map(
        (row) =>
          html`<tr>${columns.map(({ kind, show }) => html`<td class="${kind}">${breakable(show(row))}</td>`)}</tr>`,
      )}</tbody>`,
  );
  const isShort = shown.reduce((count, { rows }) => count + rows.length, 0) <= SHORT;
  return html`<table class="data ${look} ${isShort && 'short'}"><thead><tr>${heads}</tr></thead>${bodies}</table>`;
}

export const empty = html`<p class="empty">Nothing recorded</p>`;

/** Stands over times: the program shows some of them on the clock of whoever looks. */
export const trackTimes = html`<p class="legend empty">Times of the track</p>`;

// Whoever prepares a report sees what is missing; whoever gets it on paper doesn't have to.
const leftOut = html`<p class="empty">Nothing recorded, so the PDF leaves this out</p>`;

/** A page of the report. */
export function section(title: string, contents: readonly Content[]) {
  const filled = contents.filter((content) => content && content !== empty);
  const isLeftOut = filled.every((content) => content instanceof EmptyBlock);
  return html`<section class="${isLeftOut && 'nothing'}"><h2>${title}</h2>${filled.length ? filled : leftOut}</section>`;
}

class EmptyBlock extends Markup {}

/** A block under a heading of its own. */
export const block = (title: Content, content: Content): Markup =>
  content === empty
    ? new EmptyBlock(html`<div class="block nothing"><h3>${title}</h3>${leftOut}</div>`.text)
    : html`<div class="block"><h3>${title}</h3>${content}</div>`;
