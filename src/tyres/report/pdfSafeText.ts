import { SCRAP_MARKER } from '../fields/tyre-names.ts';

/** What the standard font of a PDF can print: Latin letters, and a "?" for each character that it lacks. */
export const pdfSafeText = (text: string) =>
  text
    .replaceAll(SCRAP_MARKER, 'Scrapped')
    .replaceAll('–', '-')
    .replaceAll(/[\u{100}-\u{10ffff}]/gu, '?')
    .trim();
