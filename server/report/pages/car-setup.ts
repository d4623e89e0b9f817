/*
 * Prints the chosen setup values of the runs as tables. The runs are loaded first, then the setups
 * that the formatter reads from, and comparisonTables turns both into cells addressed by field,
 * run and place. The marks for changes are worked out here from the labels as they are printed,
 * which relies on the runs standing from first to last. Wide tables are then cut into portions
 * that fit on paper.
 */
import { comparisonTables, runFormatter } from '../../../src/analysis/comparison/comparison-tables.ts';
import { getContrastYIQ } from '../../../src/domain/colours.ts';
import { unknownTracking } from '../../../src/domain/limits.ts';
import { loadRuns } from '../loadRuns.ts';
import { breakable, html, trusted } from '../markup.ts';
import { readSetups } from '../readSetups.ts';
import { only, type Report } from '../report.ts';

/**
 * The configuration names sizes and alignments by class, while the tables carry inline styles, so
 * each name that can be chosen needs its entry here.
 */
const sizes = { 'text-xs': '6.5pt', 'text-sm': '7.5pt', 'text-base': '8.5pt', 'text-lg': '9.5pt' };
const alignments = { 'text-left': 'left', 'text-center': 'center', 'text-right': 'right' };

/** So many runs stand beside each other on one sheet of paper. */
const COLUMNS = 10;

/** On paper nobody can look for the reason. */
const shownOf = (label: string) => (unknownTracking.some((text) => text === label) ? '-' : label);

/** The setups of the runs, with a mark at each value that differs from the same car's last setup before. */
export async function carSetupPage(report: Report) {
  const { onlyRunSheetIds, tableConfig: config } = report.config.pageConfigs.carSetup;
  if (!config?.fields.length) return [];
  const runs = await loadRuns(
    report,
    only(report.runs, onlyRunSheetIds).map(({ _id }) => _id),
  );
  const format = runFormatter(config, await readSetups(report, config, runs));
  const { fields, fontSize, horizontal } = config;
  const tables = comparisonTables({ config, runs, format, order: 'first-to-last' });

  // Only six hex digits get into the style; the letters then take a contrasting colour. Anything
  // else gives an empty text, which adds no style.
  const colour = (background: string | undefined) =>
    background && /^#[\da-f]{6}$/i.test(background)
      ? `background:${background};color:${getContrastYIQ(background, 'hard')}`
      : '';

  // The runs inside a table carry an ID but their car is looked up here, from the loaded run
  // sheets.
  const carOf = new Map(runs.map(({ runSheet }) => [runSheet._id, runSheet.contestantID]));
  return tables.flatMap(({ runs, cells }) => {
    /** A run without a setup still has values of its own. */
    const textOf = (field: number, run: number, place: number) => {
      // An undefined result means there is nothing to compare, whereas a "-" in a run with a setup
      // is a value like any other.
      const text = shownOf(cells[field][run][place].label);
      return text === '-' && !runs[run].setupID ? undefined : text;
    };
    const hasChanged = (field: number, run: number, place: number) => {
      const text = textOf(field, run, place);
      const isBefore = ({ id }: (typeof runs)[number], one: number) =>
        one < run && carOf.get(id) === carOf.get(runs[run].id) && textOf(field, one, place) !== undefined;
      // The nearest earlier run of the same car that has something to compare. If a car shows 5,
      // then a run without a setup, then 6, the 6 is held against the 5 and marked.
      const before = runs.findLastIndex(isBefore);
      return text !== undefined && before >= 0 && textOf(field, before, place) !== text;
    };
    const cell = (field: number, run: number) => {
      const { background, textAlign } = fields[field];
      const style = [`text-align:${alignments[textAlign]}`, colour(background)].filter(Boolean).join(';');
      const values = cells[field][run].map(({ label, highlight }, place) => {
        // A "change" from the comparison is dropped, because hasChanged decides on that. Any other
        // highlight stays and takes precedence over the mark for a change.
        const limit = highlight === 'change' ? undefined : highlight;
        const mark = limit ?? (hasChanged(field, run, place) ? 'change' : '');
        return html`<span class="${mark}">${breakable(shownOf(label))}</span>`;
      });
      return html`<td style="${style}">${values}</td>`;
    };
    const heading = (field: number) =>
      html`<th style="${colour(fields[field].background)}">${fields[field].label}</th>`;
    // Made into markup because it is a whole attribute: a plain string would go through
    // escapeHtml, which is meant for text.
    const letters = trusted(`style="font-size:${sizes[fontSize]}"`);
    if (horizontal) {
      const rows = runs.map(
        ({ name }, run) => html`<tr><th>${name}</th>${fields.map((_, field) => cell(field, run))}</tr>`,
      );
      return [
        html`<table class="setups" ${letters}><thead><tr><th></th>${fields.map((_, field) => heading(field))}</tr></thead><tbody>${rows}</tbody></table>`,
      ];
    }
    const count = Math.ceil(runs.length / COLUMNS);
    // Spreads the runs evenly instead of leaving a short last table: 23 runs need 3 tables of at
    // most 8, so they hold 8, 8 and 7, not 10, 10 and 3. Without runs the count is 0 and no table
    // is made.
    const size = Math.ceil(runs.length / count);
    return Array.from({ length: count }, (_, portion) => {
      const start = portion * size;
      const shown = runs.slice(start, start + size);
      // Positions in a portion start at 0 again, so start is added to reach the right cells. With
      // 8 runs to a table, the first of the second table is run 8, and it is still compared with
      // runs of the first.
      const rows = fields.map(
        (_, field) => html`<tr>${heading(field)}${shown.map((_, run) => cell(field, start + run))}</tr>`,
      );
      return html`<table class="setups" ${letters}><thead><tr><th></th>${shown.map(({ name }) => html`<th>${name}</th>`)}</tr></thead><tbody>${rows}</tbody></table>`;
    });
  });
}
