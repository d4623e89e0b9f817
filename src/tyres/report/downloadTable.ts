import { downloadFile } from '../../frame/base/downloadFile.ts';
import { pagesOfColumns } from './pagesOfColumns.ts';
import { pdfSafeText } from './pdfSafeText.ts';

interface PrintedTable {
  title: string;
  head: readonly string[];
  body: readonly (readonly string[])[];
  fileName: string;
  orientation: 'landscape' | 'portrait';
  /** pt */
  fontSize?: number;
  /** Index of the column that tells the rows apart. */
  names: number;
  /** Its texts stand in the middle. */
  areNamesCentred?: boolean;
}

/** mm */
const MARGIN = 5;
const TABLE_MARGIN = 14;
const TABLE_TOP = 15;
/** mm on each side of a cell's text */
const PADDING = 1.8;
const centre = { halign: 'center' } as const;

/** Writes a table under its title as a PDF, on as many pages as its rows and columns need. */
export async function downloadTable({
  title,
  head,
  body,
  fileName,
  orientation,
  fontSize = 10,
  names,
  areNamesCentred,
}: PrintedTable) {
  const [{ jsPDF }, { autoTable }] = await Promise.all([import('jspdf'), import('jspdf-autotable')]);
  const page = new jsPDF({ orientation });
  const pageWidth = page.internal.pageSize.getWidth();
  const text = pdfSafeText(title);
  // A long name makes the title smaller, so that nothing of it is lost.
  const room = (pageWidth - 2 * MARGIN) / page.getTextWidth(text);
  page.setFontSize(page.getFontSize() * Math.min(1, room));
  page.text(text, MARGIN, 10);

  const [labels, ...rows] = [head, ...body].map((row) => row.map(pdfSafeText));
  // As the labels are printed, which are bold.
  page.setFont('helvetica', 'bold').setFontSize(fontSize);
  const widthOf = (text: string) => Math.max(...text.split(/\s+/).map((word) => page.getTextWidth(word))) + 2 * PADDING;
  const widths = labels.map((label, column) =>
    rows.reduce((width, row) => Math.max(width, widthOf(row[column])), widthOf(label)),
  );
  page.setFont('helvetica', 'normal');
  for (const [index, columns] of pagesOfColumns(widths, pageWidth - 2 * TABLE_MARGIN, names).entries()) {
    if (index) page.addPage();
    const place = columns.indexOf(names);
    const styles = areNamesCentred ? centre : {};
    autoTable(page, {
      startY: TABLE_TOP,
      margin: { horizontal: TABLE_MARGIN },
      // A column's own style reaches only its body.
      head: [columns.map((column, at) => ({ content: labels[column], styles: at === place ? styles : {} }))],
      body: rows.map((row) => columns.map((column) => row[column])),
      styles: { fontSize },
      columnStyles: { [place]: styles },
    });
  }
  downloadFile(fileName, page.output('arraybuffer'), 'application/pdf');
}
