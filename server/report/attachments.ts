import { readFile } from 'node:fs/promises';

/** How many pages a PDF has that can be joined to a report; nothing for one that is damaged or locked. */
export async function countPages(path: string): Promise<number | undefined> {
  const { PDFDocument } = await import('@cantoo/pdf-lib');
  try {
    const file = await PDFDocument.load(await readFile(path));
    // A damaged file shows only when its pages are taken.
    const target = await PDFDocument.create();
    return (await target.copyPages(file, file.getPageIndices())).length;
  } catch {
    return undefined;
  }
}

// Points, as PDF counts them.
const EDGE = { right: 37, bottom: 20 };
const SIZE = 7;

/** Puts the pages of other PDFs behind those of a report, and goes on with its numbers. */
export async function withAttachments(report: Uint8Array, paths: readonly string[]): Promise<Uint8Array> {
  if (!paths.length) return report;
  const { PDFDocument, StandardFonts, rgb } = await import('@cantoo/pdf-lib');
  const pdf = await PDFDocument.load(report);
  const font = await pdf.embedFont(StandardFonts.Helvetica);
  for (const path of paths) {
    const file = await PDFDocument.load(await readFile(path));
    for (const page of await pdf.copyPages(file, file.getPageIndices())) {
      pdf.addPage(page);
      if (page.getRotation().angle) continue;
      const number = `${pdf.getPageCount()}`;
      const x = page.getWidth() - EDGE.right - font.widthOfTextAtSize(number, SIZE);
      page.drawText(number, { x, y: EDGE.bottom, size: SIZE, font, color: rgb(0.35, 0.39, 0.45) });
    }
  }
  return pdf.save();
}
