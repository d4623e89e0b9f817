import { downloadTable } from './downloadTable.ts';

interface LoadedTyre {
  name?: string | null;
  barcodeManufacturer?: string | null;
  barcodeRim?: string | null;
}

/** What has to be on the truck, for the person who loads it: each tyre with its barcodes. */
export const writeLoadingList = (caption: string, tyres: readonly LoadedTyre[], fileName: string) =>
  downloadTable({
    title: `Tyre Loading List for ${caption}`,
    head: ['Name', 'Tyre Barcode', 'Rim Barcode'],
    body: tyres.map(({ name, barcodeManufacturer, barcodeRim }) => [
      name ?? '',
      barcodeManufacturer ?? '',
      barcodeRim ?? '',
    ]),
    fileName,
    orientation: 'portrait',
    names: 0,
    areNamesCentred: true,
  });
