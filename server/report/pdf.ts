/*
 * Writes the sections of a report into a landscape PDF and returns its bytes. Text and tables
 * share one position, y, which each moves down for whatever follows.
 */
import { jsPDF } from 'jspdf';
import { autoTable } from 'jspdf-autotable';
import type { Section } from './sections.ts';

const MARGIN = 14;
/** Millimetres per line of text. */
const LINE = 5;

export function reportPdf(title: string, subtitle: string, sections: Section[]): Buffer {
  const pdf = new jsPDF({ orientation: 'landscape' });
  const { width, height } = pdf.internal.pageSize;
  let y = MARGIN + 4;
  const write = (text: string, size: number) => {
    pdf.setFontSize(size);
    for (const line of pdf.splitTextToSize(text, width - 2 * MARGIN) as string[]) {
      // Checked for each line, so a long text can continue on a new page.
      if (y > height - MARGIN) {
        pdf.addPage();
        y = MARGIN + 4;
      }
      pdf.text(line, MARGIN, y);
      // Sizes up to 11 advance by 5 mm, size 18 by about 8.2.
      y += LINE * Math.max(1, size / 11);
    }
  };
  write(title, 18);
  write(subtitle, 10);
  for (const { title, texts, tables } of sections) {
    y += LINE;
    write(title, 14);
    for (const { title, head, rows } of tables) {
      if (title) write(title, 11);
      autoTable(pdf, { startY: y, head: [head], body: rows, margin: MARGIN, styles: { fontSize: 7 }, theme: 'grid' });
      // A table may end on a later page, so its end has to be read back before anything else is
      // written.
      y = (pdf as unknown as { lastAutoTable: { finalY: number } }).lastAutoTable.finalY + LINE;
    }
    for (const text of texts) write(text, 10);
  }
  return Buffer.from(pdf.output('arraybuffer'));
}
