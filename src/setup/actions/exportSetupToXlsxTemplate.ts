import { fetcher } from '../../api/fetcher.ts';
import { GetCarSetupForSessionExportDocument } from '../../api/generated/operations/GetCarSetupForSessionExport.ts';
import type { GetCarSetupForSessionExportQuery } from '../../api/generated/types.ts';
import { getSpecByNameFromChassisSpec } from '../../domain/chassis-spec-search.ts';
import { pathReader } from '../../domain/paths.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import type { CellValue } from '../../runsheet/export/Sheet.ts';
import { Workbook } from '../../runsheet/export/Workbook.ts';

export type ExportedSetup = NonNullable<GetCarSetupForSessionExportQuery['carSetup']>;

const TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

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
  const ids = [spec._id, spec.rootSpecificationID];
  const instance = instances?.find((one) => one?.readingLocation === location && ids.includes(one.specificationID));
  if (!instance) return Number.NaN;
  const isCustom = chassisSpec?.customSpecs?.some((one) => one?._id === spec._id);
  const property = isCustom && spec.adjustableProperties?.find((one) => one?.name === propertyName);
  if (!property) return Number.NEGATIVE_INFINITY;
  const measurement = instance.measurements?.find((one) => one?.idx === property.index);
  return measurement ? pathReader(member ?? '')(measurement) : Number.POSITIVE_INFINITY;
}

/** What a placeholder stands for: "${front.spring.kSpring;0.001}" is the value at the path times the factor. */
export function placeholderValue(setup: ExportedSetup, placeholder: string): CellValue {
  const [first, second] = placeholder.split(';');
  const path = first.replace('${', '').replace('}', '');
  const keys = path.split('.');
  const value = keys[0] === 'partInstance' ? getPartInstanceMeasurementValue(setup, keys) : pathReader(path)(setup);
  if (value === null || value === undefined || typeof value === 'object') return undefined;
  if (second === undefined) return value as CellValue;
  return typeof value === 'string' ? Number.NaN : Number(value) * Number.parseFloat(second.replace('{', ''));
}

/** A workbook has no numbers for them. */
const asCell = (value: CellValue) => (typeof value === 'number' && !Number.isFinite(value) ? String(value) : value);

/**
 * Fills a person's workbook with the setup's values, in SI units. The placeholders of its sheet "export" are answered on
 * the sheet "Setup", which is made if the workbook has none; those of a sheet "template" on itself.
 */
export function fillSetupTemplate(template: Uint8Array, setup: ExportedSetup): Uint8Array {
  const workbook = new Workbook(template);
  const find = (name: string) => workbook.sheets.find((sheet) => sheet.name === name);
  const source = find('export') ?? find('template');
  if (!source) return template;
  // Names of sheets differ in more than capitals.
  const own = workbook.sheets.find(({ name }) => name.toLowerCase() === 'setup');
  const target = source.name === 'export' ? (own ?? workbook.add('Setup')) : source;
  for (const { row, column, text } of source.texts()) {
    const value = text.includes('${') ? placeholderValue(setup, text) : undefined;
    if (value !== undefined) target.set(row, column, asCell(value));
  }
  return workbook.toBytes();
}

/** Fills a workbook of the person's own with a setup, and downloads it. */
export async function exportSetupToXlsxTemplate(id: string, template: Uint8Array) {
  const { carSetup } = await fetcher(GetCarSetupForSessionExportDocument, { id })();
  if (!carSetup) throw new Error('Setup not found.');
  downloadFile(`${carSetup.title || 'export'}.xlsx`, fillSetupTemplate(template, carSetup) as BlobPart, TYPE);
}
