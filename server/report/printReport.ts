/*
 * Turns a finished HTML page into the bytes of a landscape PDF by sending commands to a browser
 * page from withPage. Scripts are switched off first, then the page is filled, its long tables are
 * split by repeatGroups, and that result is printed.
 */
import { escapeHtml } from '../html.ts';
import { withPage } from './browser.ts';
import { repeatGroups } from './repeatGroups.ts';

/** Inches. */
const inch = (millimetres: number) => millimetres / 25.4;

const footer = (text: string) => `
  <div style="width:100%;margin:0 13mm;display:flex;justify-content:space-between;font:7pt 'Helvetica Neue',Arial,sans-serif;color:#5a6373">
    <span>${escapeHtml(text)}</span><span class="pageNumber"></span>
  </div>`;

/** The page on paper. What is written in it can neither run nor load anything. */
export const printReport = (page: string, title: string): Promise<Uint8Array> =>
  withPage(async (print) => {
    const { send } = print;
    await send('Emulation.setScriptExecutionDisabled', { value: true });
    await send('Page.enable');
    const { frameTree } = await send('Page.getFrameTree');
    await send('Page.setDocumentContent', { frameId: frameTree.frame.id, html: page });
    await repeatGroups(print);
    // 297 mm less two margins of 13 leave 271 mm, at 96 px an inch about 1024 px: the width at
    // which repeatGroups measures, so change them together.
    const { data } = await send('Page.printToPDF', {
      landscape: true,
      paperWidth: inch(210),
      paperHeight: inch(297),
      marginTop: inch(12),
      marginBottom: inch(15),
      marginLeft: inch(13),
      marginRight: inch(13),
      printBackground: true,
      displayHeaderFooter: true,
      headerTemplate: '<span></span>',
      footerTemplate: footer(title),
      generateTaggedPDF: true,
      generateDocumentOutline: true,
    });
    return Buffer.from(data, 'base64');
  });
