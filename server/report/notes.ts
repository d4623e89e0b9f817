/*
 * Turns stored notes into markup for the report. pageNotes picks the event's notes for one page,
 * orders them and passes each to noteContent, which reads the text as a table or as Markdown;
 * noteRow then sets the result beside its title. Missing content travels as undefined, so an empty
 * note drops out together with its title, and a page without notes gives undefined instead of an
 * empty frame.
 */
import { getContrastYIQ } from '../../src/domain/colours.ts';
import { parseTableNote, type TableNote } from '../../src/reports/note-editor/table/table-note.ts';
import { inOrder } from '../list.ts';
import type { Fields } from '../store.ts';
import { markdown } from './markdown.ts';
import { breakable, type Content, html, type Markup, trusted } from './markup.ts';
import type { Report } from './report.ts';

/** px */
const BORDER = 1;

function tableNote({ columnWeights, rows, ...look }: TableNote, cell: (text: string) => Markup): Markup {
  const { borderWidth = BORDER, cellBackgrounds, cellTextCentered, hasHeaderRow } = look;
  // Weights are shares of their sum, not percentages: weights of 1 and 3 give columns of 25.00%
  // and 75.00%.
  const all = columnWeights.reduce((sum, weight) => sum + weight, 0);
  const widths = columnWeights.map((weight) => html`<col style="width:${((100 * weight) / all).toFixed(2)}%">`);
  const lines = rows.map((cells, row) => {
    const tag = trusted(hasHeaderRow && !row ? 'th' : 'td');
    const shown = cells.map((text, column) => {
      // The value goes into a style attribute, so only six hex digits after a # are let through
      // below. Any other value leaves the cell without a background and without the letter colour
      // chosen to suit it.
      const colour = cellBackgrounds?.[row][column];
      const style = [
        `border-width:${borderWidth}px`,
        colour && /^#[\da-f]{6}$/i.test(colour) && `background:${colour};color:${getContrastYIQ(colour, 'hard')}`,
        cellTextCentered?.[row][column] && 'text-align:center',
      ];
      return html`<${tag} style="${style.filter(Boolean).join(';')}">${cell(text)}</${tag}>`;
    });
    return html`<tr>${shown}</tr>`;
  });
  // Without a header row, head is undefined, which the template leaves out along with its thead,
  // and every line goes into the body.
  const [head, ...rest] = hasHeaderRow ? lines : [undefined, ...lines];
  return html`<table class="note-table"><colgroup>${widths}</colgroup>${head && html`<thead>${head}</thead>`}<tbody>${rest}</tbody></table>`;
}

/** A note or debrief as its editor shows it; nothing for an empty one. */
export function noteContent(
  { picture }: Pick<Report, 'picture'>,
  text: string | undefined,
  mode: unknown,
): Markup | undefined {
  const show = (text: string) => breakable(markdown(text, picture));
  const table = mode === 'table' ? parseTableNote(text ?? '') : undefined;
  // One cell with text keeps the whole table, its blank cells included.
  if (table) return table.rows.flat().some((cell) => cell.trim()) ? tableNote(table, show) : undefined;
  // Text in table mode that gave no table is left out here, not printed raw.
  return mode !== 'table' && text?.trim() ? html`<div class="note-text">${show(text)}</div>` : undefined;
}

/** A text beside its title. */
export const noteRow = (title: Content, content: Content) =>
  html`<div class="note">${title && html`<h3><span>${title}</span></h3>`}<div class="content">${content}</div></div>`;

/** The notes of one page of the report, by their numbers and without those that are left out. */
export function pageNotes(report: Report, page: string, excluded: readonly string[], heading?: string | null) {
  // The first record of the event is the one that counts. Without it, or without this page in it,
  // the list below is empty.
  const [record] = report.store.where('ReportNote', 'eventID', report.event._id);
  const notes: Fields[] = (record?.[page]?.notes ?? []).filter((note: Fields) => note && !excluded.includes(note._id));
  // Those without a number stay behind the others, in the order in which they were written.
  const numbered = notes.filter(({ index }) => index != null);
  const shown = [...inOrder(numbered, 'index'), ...notes.filter(({ index }) => index == null)];
  const rows = shown.flatMap(({ title, text, mode }) => {
    const content = noteContent(report, text, mode);
    return content ? [noteRow(title, content)] : [];
  });
  return rows.length
    ? html`<div class="notes">${heading && html`<h3 class="over">${heading}</h3>`}${rows}</div>`
    : undefined;
}
