import { fetcher } from '../../api/fetcher.ts';
import { GetCarSetupForSessionExportDocument } from '../../api/generated/operations/GetCarSetupForSessionExport.ts';
import type { GetCarSetupForSessionExportQuery } from '../../api/generated/types.ts';
import { getSpecByNameFromChassisSpec } from '../../domain/chassis-spec-search.ts';
import { pathReader } from '../../domain/paths.ts';
import { findPart } from '../../domain/setup-parts.ts';
import { fillPlaceholders, WORKBOOK_TYPE } from '../../domain/workbook/fillPlaceholders.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';

export type ExportedSetup = NonNullable<GetCarSetupForSessionExportQuery['carSetup']>;

/**
 * The value at "partInstance.<specification>.<reading location>.<property>.<member of the measurement>". What is missing
 * tells by its number: the part itself NaN, the property -Infinity, its measurement Infinity.
 */
export function getPartInstanceMeasurementValue(
  { chassisSpec, chassisAssembly }: Pick<ExportedSetup, 'chassisSpec' | 'chassisAssembly'>,
  [, specName, location, propertyName, member]: readonly string[],
): unknown {
  const spec = getSpecByNameFromChassisSpec(specName, chassisSpec);
  if (!spec?._id) return Number.NaN;
  const instances = chassisAssembly && 'partInstances' in chassisAssembly ? chassisAssembly.partInstances : null;
  const instance = findPart(instances, { specificationID: spec._id, readingLocation: location }, chassisSpec);
  if (!instance) return Number.NaN;
  const isCustom = chassisSpec?.customSpecs?.some((one) => one?._id === spec._id);
  const property = isCustom && spec.adjustableProperties?.find((one) => one?.name === propertyName);
  if (!property) return Number.NEGATIVE_INFINITY;
  const measurement = instance.measurements?.find((one) => one?.idx === property.index);
  return measurement ? pathReader(member ?? '')(measurement) : Number.POSITIVE_INFINITY;
}

/** The value at a path of the setup, or at one of its parts. */
export function setupValueAt(setup: ExportedSetup, path: string): unknown {
  const keys = path.split('.');
  return keys[0] === 'partInstance' ? getPartInstanceMeasurementValue(setup, keys) : pathReader(path)(setup);
}

/** Fills a workbook of the person's own with a setup, and downloads it. */
export async function exportSetupToXlsxTemplate(id: string, template: Uint8Array) {
  const { carSetup } = await fetcher(GetCarSetupForSessionExportDocument, { id })();
  if (!carSetup) throw new Error('Setup not found.');
  const filled = fillPlaceholders(template, (path) => setupValueAt(carSetup, path));
  downloadFile(`${carSetup.title || 'export'}.xlsx`, filled as BlobPart, WORKBOOK_TYPE);
}
