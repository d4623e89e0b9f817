/*
 * Lists the formats that a timing file can have, each with its title and reader.
 */
import type { ImportedCar } from './imported-cars.ts';
import { parseTimingCsv } from './parseTimingCsv.ts';

interface TimingImportFormat {
  title: string;
  importFcn: (text: string) => ImportedCar[];
}

export const timingImportFormats: readonly TimingImportFormat[] = [{ title: 'CHRONALIS', importFcn: parseTimingCsv }];
