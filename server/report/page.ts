/*
 * Builds the complete HTML document as one string, with its styles inside. reportPage writes the
 * head and lets sectionHtml turn each section into markup, which in turn uses cells for the rows
 * of its tables. Plain strings are joined here, without the html template, so each text has to
 * pass escapeHtml at the place where it is put in.
 */
import { escapeHtml } from '../html.ts';
import type { Section } from './sections.ts';

/** The report as a page that needs nothing else: it is shown in a frame and saved as one file. */
export function reportPage(title: string, subtitle: string, logo: string | undefined, sections: Section[]): string {
  const picture = logo ? `<img src="${escapeHtml(logo)}" alt="">` : '';
  return `<!doctype html>
<html lang="en"><meta charset="utf-8"><title>${escapeHtml(title)}</title>
<style>
  body { font: 13px/1.5 system-ui, sans-serif; color: #1a1d21; background: #fff; margin: 32px auto; max-width: 1100px; padding: 0 24px }
  header { display: flex; justify-content: space-between; border-bottom: 2px solid #1a1d21; margin-bottom: 24px }
  header img { max-height: 64px }
  h1 { font-size: 24px; margin: 0 } h2 { font-size: 18px; margin: 32px 0 8px } h3 { font-size: 14px; margin: 16px 0 4px }
  p { white-space: pre-wrap; margin: 8px 0 }
  table { border-collapse: collapse; width: 100%; font-variant-numeric: tabular-nums }
  th, td { text-align: left; vertical-align: top; padding: 4px 8px; border-bottom: 1px solid #d9dde2 }
  th { font-size: 11px; color: #59616b }
  @media print { section { break-inside: avoid-page } }
</style>
<header><div><h1>${escapeHtml(title)}</h1><p>${escapeHtml(subtitle)}</p></div>${picture}</header>
${sections.map(sectionHtml).join('\n')}
</html>`;
}

const cells = (tag: string, values: string[]) =>
  values.map((value) => `<${tag}>${escapeHtml(value)}</${tag}>`).join('');

/**
 * Tables come before paragraphs, and a table without a title gets no heading.
 */
function sectionHtml({ title, texts, tables }: Section): string {
  const shown = tables.map(({ title, head, rows }) => {
    const heading = title ? `<h3>${escapeHtml(title)}</h3>` : '';
    const body = rows.map((row) => `<tr>${cells('td', row)}</tr>`).join('');
    return `${heading}<table><thead><tr>${cells('th', head)}</tr></thead><tbody>${body}</tbody></table>`;
  });
  const paragraphs = texts.map((text) => `<p>${escapeHtml(text)}</p>`);
  // Tables without rows do not count. Two of them and no text give "Nothing recorded" without
  // their headings, while a single text is enough to bring the empty tables back with their heads.
  const isEmpty = !texts.length && !tables.some(({ rows }) => rows.length);
  return `<section><h2>${escapeHtml(title)}</h2>${isEmpty ? '<p>Nothing recorded</p>' : [...shown, ...paragraphs].join('')}</section>`;
}
