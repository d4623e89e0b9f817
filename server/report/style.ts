/*
 * Builds the style sheet of a report as one string and keeps it for later calls. The program's
 * design variables come first, then the style of its notes, then the report's own rules, which
 * refer to those variables. The two files are read from the source folder on the first call, so
 * that folder has to be there at run time.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { SHORT } from './table.ts';

/**
 * A relative path, resolved against the working directory of the process and not against this
 * module; the server must be started from the folder that holds src.
 */
const UI = 'src/ui';

/**
 * Lives as long as the process. A change to either CSS file shows in reports only after a restart.
 */
let style: string | undefined;

/** The program's own colours and sizes, and how it shows notes: a report looks like what people have written in it. */
export function reportStyle(): string {
  if (style) return style;
  const tokens = readFileSync(join(UI, 'tokens.css'), 'utf8');
  // Takes what stands between the braces of the static theme block, up to the first closing brace,
  // so a nested block inside it would cut the list short. If the block isn't found, theme is empty
  // and the variables are simply undefined in the report: nothing throws, but colours and fonts
  // fall back.
  const [, theme = ''] = /@theme static \{([^}]*)\}/.exec(tokens) ?? [];
  // Picks out the custom properties one by one, each up to its semicolon, and drops the text
  // between them. A last declaration without a semicolon isn't matched. The theme block itself is
  // Tailwind syntax that a browser ignores, hence the plain :root rule they are put into.
  const variables = theme.match(/--[\w-]+:[^;]+;/g)?.join('') ?? '';
  // The order matters: at equal specificity the later rule wins, so the report's own rules can
  // override those of the notes.
  style = `:root{${variables}}\n${readFileSync(join(UI, 'notes/notes.css'), 'utf8')}\n${own}`;
  return style;
}

/**
 * The class names are a contract with the markup: table.ts writes data, dense, compact, short,
 * group and the kinds of column, and marks what has no content as nothing, which shows on screen
 * but is hidden in print. Page breaks follow a few rules: the table head repeats on each page,
 * rows and short tables stay whole, and headings stay with what follows. SHORT + 1 asks for a
 * thirteenth row within one table body, so note tables of up to twelve rows aren't split. Text
 * here is a template literal, so a backtick would end it.
 */
const own = `
*, ::before, ::after { box-sizing: border-box }
html { -webkit-print-color-adjust: exact; print-color-adjust: exact }
body { margin: 0; background: #fff; color: var(--color-text); font: 9.5pt/1.45 var(--font-sans); font-variant-numeric: tabular-nums; overflow-wrap: anywhere }
h1, h2, h3, p, dl, dd, figure { margin: 0; font-weight: inherit; font-size: inherit }
small { font-size: .85em; color: var(--color-muted); font-weight: 400 }
img, svg { max-width: 100% }

header { border-top: 1.2mm solid var(--color-accent); padding-top: 6mm; margin-bottom: 9mm }
header .title { display: flex; justify-content: space-between; align-items: flex-start; gap: 12mm }
header .series { color: var(--color-muted); font-size: 10pt }
header h1 { color: var(--color-strong); font-size: 24pt; line-height: 1.15; font-weight: 600; margin: 1mm 0 }
header .event { color: var(--color-strong); font-size: 13pt }
header .logo { max-height: 22mm; max-width: 70mm; object-fit: contain }
header .facts { display: flex; flex-wrap: wrap; gap: 4mm 12mm; margin-top: 7mm }
header .facts > div { max-width: 100mm }
dt { color: var(--color-muted); font-size: 7.5pt }
dd { color: var(--color-strong); font-weight: 500 }
.car { display: inline-block; width: 2.4mm; height: 2.4mm; border-radius: .5mm; margin-right: 1.2mm }

section { margin-top: 10mm }
h2 { color: var(--color-strong); font-size: 15pt; line-height: 1.25; font-weight: 600; border-bottom: .35mm solid var(--color-strong); padding-bottom: 1.2mm; margin-bottom: 4mm; break-after: avoid }
h3 { color: var(--color-strong); font-size: 10.5pt; font-weight: 600; break-after: avoid }
.block, .notes { margin-top: 6mm }
.notes > .note:first-child { border-top: 0; padding-top: 0 }
mark { background: var(--color-changed); color: inherit; padding: 0 .6mm }
.block > h3, h3.over { margin-bottom: 2mm }
h2 + .block, h2 + .notes { margin-top: 0 }
.empty { color: var(--color-muted) }

/* Neither a grid nor a heading that floats itself: Chromium would leave it alone at the foot of a page. */
.note { display: flow-root; padding: 3mm 0; border-top: .2mm solid var(--color-line) }
.note > h3 > span { float: left; width: 46mm; overflow-wrap: break-word }
.note > h3 + .content { margin-left: 52mm }
.note .note-text { max-width: 175mm; font-size: 9.5pt; --text-xl: 13pt; --text-lg: 11.5pt; --text-md: 10.5pt; --text-xs: 8.5pt }
.note-text > :last-child { margin-bottom: 0 }
.note-text :is(h1, h2, h3, h4, h5, h6) { border: 0; padding: 0; break-after: avoid }
.note-text table, .note-table { border-collapse: collapse }
.note-text :is(td, th) { overflow-wrap: break-word }
.note-text p { orphans: 2; widows: 2 }
.note:has(img) { break-inside: avoid }
.note-text pre { white-space: pre-wrap; overflow: visible }
.note-text img { display: block; max-height: 120mm; margin: 1mm 0; break-inside: avoid }
.note-table { width: 100% }
.content table:not(:has(tbody tr:nth-child(${SHORT + 1}))) { break-inside: avoid }
.note-table :is(td, th) { border: 0 solid var(--color-line); padding: 1.2mm 2mm; vertical-align: top; text-align: left; overflow-wrap: anywhere }
.note-table th { font-weight: 600; background: var(--color-surface) }
.note-table :is(p, ul, ol) { margin: 0 }
.note-table :is(ul, ol) { padding-left: 5mm }

table.data { width: 100%; border-collapse: collapse; font-size: 8.5pt; line-height: 1.35 }
thead { display: table-header-group; break-inside: avoid }
tr, .short { break-inside: avoid }
.data :is(th, td) { text-align: left; vertical-align: top; padding: 1.1mm 1.6mm; overflow-wrap: break-word }
.long { overflow-wrap: anywhere }
.data :is(th, td):first-child { padding-left: 0 }
.data :is(th, td):last-child { padding-right: 0 }
.data thead th { color: var(--color-muted); font-size: 7.5pt; font-weight: 500; vertical-align: bottom; border-bottom: .35mm solid var(--color-line) }
.data td { border-bottom: .2mm solid var(--color-line-soft) }
.data .sentence { white-space: pre-line }
.data .figure { text-align: right; white-space: nowrap }
.data .figure + :not(.figure) { padding-left: 4mm }
.data thead .figure { white-space: normal }
.data .group th { font-size: inherit; color: var(--color-strong); font-weight: 600; padding-top: 3mm; border-bottom: .2mm solid var(--color-line) }
.data .group { break-after: avoid }
.data td.groups { padding: 0; border: 0 }
tr:has(> .groups) { break-inside: auto }
table.compact { width: auto }
.compact :is(th, td):not(:last-child) { min-width: 24mm }
.compact .figure { padding-left: 6mm }
.dense { font-size: 7pt; font-stretch: 80% }
.dense thead th { font-size: 6.5pt }
.dense small { font-size: inherit }
.dense :is(th, td) { padding-inline: .9mm }
.dense .figure + :not(.figure) { padding-left: 2.4mm }
.dense .sentence { min-width: 17mm }
.name { min-width: 32mm }

.legend { display: flex; flex-wrap: wrap; gap: 0 5mm; font-size: 8pt; margin-bottom: 1mm; break-after: avoid }
.legend i { display: inline-block; width: 6mm; margin-right: 1.5mm; vertical-align: middle }
.legend i.band { height: 3mm }
.half { display: grid; grid-template-columns: 1fr 1fr; gap: 4mm 6mm }
.half .block { break-inside: avoid; margin-top: 0; display: flex; flex-direction: column }
.half figure { margin-top: auto }
h3.day { font-size: 12pt; margin: 4mm 0 2mm }
.plot { display: block; width: 100%; height: auto }
figure { break-inside: avoid }
section:not(.nothing) ~ section:has(figure, .setups) { break-before: page }
.bop tbody { break-inside: avoid }
.bop td:first-child { padding-left: 1.6mm }
img.document { display: block; max-height: 165mm; border: .2mm solid var(--color-line) }
.data.bop :is(td, thead th) { text-align: center }
.data.bop td:first-child { text-align: left }

.setups + .setups { break-inside: avoid }
.setups { border-collapse: collapse; line-height: 1.3; margin-bottom: 5mm; font-stretch: 88% }
.setups :is(th, td) { border: .2mm solid var(--color-line); padding: .7mm 1.4mm; text-align: left; vertical-align: top; overflow-wrap: break-word }
.setups th { font-weight: 600; color: var(--color-strong) }
.setups thead th { background: var(--color-surface); vertical-align: bottom }
.setups span + span { margin-left: 1.5mm }
.setups .change { background: var(--color-changed) }
.setups .warning { color: var(--color-warning) }
.setups .critical { color: var(--color-error) }

.notice { background: var(--color-warning-soft); color: var(--color-warning); padding: 2mm 3mm; margin-bottom: 6mm }
@media print {
  .nothing { display: none }
  section:not(.nothing) ~ section:has(figure, .setups) { margin-top: 0 }
}
@media screen {
  body { max-width: 271mm; margin: 0 auto; padding: 10mm 6mm }
}
`;
