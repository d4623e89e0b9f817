/**
 * How a text file is written. Spreadsheets on Windows save lists in an alphabet of their own: read as UTF-8, the "ä" of
 * "Dämpfer" would be lost for good.
 */
export async function encodingOf(file: Blob): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return 'utf-16le';
  try {
    new TextDecoder('utf-8', { fatal: true }).decode(bytes);
    return 'utf-8';
  } catch {
    return 'windows-1252';
  }
}

export const readText = async (file: Blob) => new TextDecoder(await encodingOf(file)).decode(await file.arrayBuffer());
