import type { CreateTyreRecordInput } from '../../api/generated/types.ts';
import { convertStringToNumber, parseNumericValue, roundDecimal } from '../../domain/numbers.ts';
import { lengthToSI } from '../../domain/si.ts';
import { mapWearMarkers } from '../wear-markers.ts';

/** A tyre of the file, as it would be created. */
export interface ImportRow {
  /** Is it to be created? */
  add: boolean;
  /** LF, RF, LR or RR */
  position: string;
  setNumber: number;
  tyre: CreateTyreRecordInput & { name: string };
  wearMarkers: ReturnType<typeof mapWearMarkers>;
}

interface UnreadableLine {
  /** Counted from 1, as an editor does. */
  line: number;
  reason: string;
}

interface Owner {
  startNumber?: string | null;
  eventName?: string | null;
}

const HEADER_LINES = 4;
const FIELDS = 17;
const shiftCodes = ['', 'A', 'B', 'C'];

/** As a person would type it, or as a spreadsheet writes it: "2083,5" or "2,85E+05". An empty field is no zero. */
function numberOf(text: string, toSI = (value: number) => value) {
  const exact = parseNumericValue(text.replace(',', '.'));
  const value = Number.isNaN(exact) ? convertStringToNumber(text) : exact;
  return value !== null && Number.isFinite(value) ? toSI(value) : null;
}

/**
 * Month and year, then the shift and the day, whatever stands between them: "0324" and "215" are the second shift of
 * 15 March 2024.
 */
function productionOf(monthAndYear: string, shiftAndDay: string) {
  const [, month, year] = /^(\d{1,2})(\d\d)$/.exec(monthAndYear) ?? [];
  const [, shift, day] = /^(\d).*(\d\d)$/.exec(shiftAndDay) ?? [];
  if (!month || !shift) return undefined;
  const date = new Date(Date.UTC(2000 + Number(year), Number(month) - 1, Number(day), 6 * Number(shift)));
  // 31 February would be a day in March, and the fifth shift one of the next day.
  const isReal = date.getUTCMonth() === Number(month) - 1 && date.getUTCDate() === Number(day);
  return isReal
    ? { manufacturingDate: date.toISOString(), additionalSortProperty: shiftCodes[Number(shift)] }
    : undefined;
}

function readLine(fields: string[], { startNumber, eventName }: Owner): ImportRow | string {
  // Spreadsheets fill lines up with empty fields. Any other one more may be the decimals of a number before it.
  const count = Math.max(Math.min(fields.length, FIELDS), fields.findLastIndex((text) => text.trim()) + 1);
  if (count !== FIELDS) return `It has ${count} fields in place of ${FIELDS}`;
  const [set, position, , compound, barcodeRim, , barcodeManufacturer, monthAndYear, shiftAndDay, mold] = fields;
  if (!/^\d+$/.test(set)) return `"${set}" is no set number`;
  const production = productionOf(monthAndYear, shiftAndDay);
  if (!production) return `"${monthAndYear}" and "${shiftAndDay}" are no production date and shift`;

  const depths = fields
    .slice(12, FIELDS)
    .map((text) => numberOf(text, (thou) => roundDecimal(lengthToSI(thou, 'THOU'), 9)));
  // Across the tread from the left: on the right side of the car the inner shoulder comes first.
  const [O1, OM2, M3, MI4, I5] = position === 'LF' || position === 'LR' ? depths : depths.reverse();
  return {
    add: true,
    position,
    setNumber: Number(set),
    tyre: {
      name: `Set ${set.padStart(2, '0')} ${position} - #${startNumber ?? ''} - ${eventName ?? ''}`,
      compound,
      barcodeRim,
      barcodeManufacturer,
      mold,
      CTyre: numberOf(fields[10], (millimetres) => millimetres / 1000),
      kTyre: numberOf(fields[11]),
      ...production,
    },
    wearMarkers: mapWearMarkers({ O1, OM2, M3, MI4, I5 }),
  };
}

/** The tyres of a file of this maker, in its order, and the lines that hold none. */
export function parseGoodyearTyreFile(text: string, owner: Owner) {
  const lines = text.split(text.includes('\r\n') ? '\r\n' : '\n');
  const separator = ['|', ','].find((mark) => lines[0].includes(mark)) ?? ';';
  const rows: ImportRow[] = [];
  const unreadable: UnreadableLine[] = [];
  for (const [at, line] of lines.entries()) {
    const fields = line.split(separator);
    if (at < HEADER_LINES || !fields[0]) continue;
    const row = readLine(fields, owner);
    if (typeof row === 'string') unreadable.push({ line: at + 1, reason: row });
    else rows.push(row);
  }
  return { rows, unreadable };
}
