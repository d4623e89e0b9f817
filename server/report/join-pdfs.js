// Plain JavaScript, since a worker loads it as it stands. It puts the pages of some PDFs into one.
import { parentPort, workerData } from 'node:worker_threads';

const { report, files, mostUnpacked } = workerData;

/** What limits a worker's memory leaves out buffers, so they are counted where the library asks for them. */
let left = mostUnpacked;
globalThis.Uint8Array = new Proxy(Uint8Array, {
  construct(type, values, made) {
    if (typeof values[0] === 'number') left -= values[0];
    // An error would be taken for a damaged object, and the rest still be read.
    if (left < 0) process.exit();
    return Reflect.construct(type, values, made);
  },
});

const { PDFDocument, ParseSpeeds, StandardFonts, rgb } = await import('@cantoo/pdf-lib');

// Points, as PDF counts them.
const EDGE = { right: 37, bottom: 20 };
const SIZE = 7;

const load = (content) => PDFDocument.load(content, { parseSpeed: ParseSpeeds.Fastest });
const pdf = report ? await load(report) : await PDFDocument.create();
const font = report && files.length && (await pdf.embedFont(StandardFonts.Helvetica));
if (report) {
  // The browser that has printed it names itself.
  pdf.setCreator('VELMORA');
  pdf.setProducer('VELMORA');
}
for (const content of files) {
  const file = await load(content);
  for (const page of await pdf.copyPages(file, file.getPageIndices())) {
    pdf.addPage(page);
    // The numbers of a report go on.
    if (!font || page.getRotation().angle) continue;
    const number = `${pdf.getPageCount()}`;
    const x = page.getWidth() - EDGE.right - font.widthOfTextAtSize(number, SIZE);
    page.drawText(number, { x, y: EDGE.bottom, size: SIZE, font, color: rgb(0.35, 0.39, 0.45) });
  }
}
const count = pdf.getPageCount();
parentPort.postMessage({ count, content: await pdf.save({ objectsPerTick: Number.POSITIVE_INFINITY }) });
