import { downloadFile } from '../../frame/base/downloadFile.ts';
import { pdfSafeText } from './pdfSafeText.ts';

interface PrintedTable {
  title: string;
  head: readonly string[];
  body: readonly (readonly string[])[];
  fileName: string;
  orientation: 'landscape' | 'portrait';
  /** pt */
  fontSize?: number;
  /** Index of a column whose texts stand in the middle. */
  centred?: number;
}

/** mm */
const MARGIN = 5;
const centre = { halign: 'center' } as const;

/** Writes a table under its title as a PDF, on as many pages as it needs. */
export async function downloadTable({ title, head, body, fileName, orientation, fontSize, centred }: PrintedTable) {
  const [{ jsPDF }, { autoTable }] = await Promise.all([import('jspdf'), import('jspdf-autotable')]);
  const page = new jsPDF({ orientation });
  const text = pdfSafeText(title);
  // A long name makes the title smaller, so that nothing of it is lost.
  const room = (page.internal.pageSize.getWidth() - 2 * MARGIN) / page.getTextWidth(text);
  page.setFontSize(page.getFontSize() * Math.min(1, room));
  page.text(text, MARGIN, 10);
  autoTable(page, {
    startY: 15,
    // A column's own style reaches only its body.
    head: [head.map((label, column) => ({ content: pdfSafeText(label), styles: column === centred ? centre : {} }))],
    body: body.map((row) => row.map(pdfSafeText)),
    styles: fontSize ? { fontSize } : {},
    columnStyles: centred === undefined ? {} : { [centred]: centre },
  });
  downloadFile(fileName, page.output('arraybuffer'), 'application/pdf');
}
