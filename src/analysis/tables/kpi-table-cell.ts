import { getContrastYIQ } from '../../domain/colours.ts';
import { notNullish } from '../../domain/guards.ts';
import { lapReader } from '../../domain/lap-values.ts';
import { roundDecimal } from '../../domain/numbers.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { type KpiTableField, type KpiTableLimit, numberOf } from './kpi-table-config.ts';

/** What a field says, read once for thousands of cells */
const readerOf = onceFor(({ channel, decimals, gain, offset }: KpiTableField) => {
  const read = lapReader(channel);
  const [factor, shift, places] = [numberOf(gain) ?? 1, numberOf(offset) ?? 0, numberOf(decimals) ?? 2];
  return (lap: unknown) => {
    const value = read(lap);
    return notNullish(value) ? roundDecimal(Number(value) * factor + shift, places) : '';
  };
});

/** The value of a lap as the table shows it; the empty text where the lap has none. */
export const kpiTableCellValue = (lap: unknown, field: KpiTableField): number | '' => readerOf(field)(lap);

const colours = ({ bg, text }: KpiTableLimit) => ({
  backgroundColor: bg || '',
  color: text || (bg ? getContrastYIQ(bg) : ''),
});

/** The colours of a value beyond a limit of its field */
export function kpiTableCellStyle({ channel: { limits }, value }: { channel: KpiTableField; value: number | '' }) {
  if (!limits || !value) return undefined;
  const [min, max] = [numberOf(limits.min?.value), numberOf(limits.max?.value)];
  if (limits.min && min !== undefined && value < min) return colours(limits.min);
  if (limits.max && max !== undefined && value > max) return colours(limits.max);
}
