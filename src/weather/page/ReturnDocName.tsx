/*
 * Draws one line for a weather document: an icon for its type, one for its source, and a label
 * with its time. The icons are hidden from screen readers, so the same text that fills the tooltip
 * is repeated for them out of sight.
 */
import type { EnumWeatherType } from '../../api/generated/enumerations/EnumWeatherType.ts';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { Clipboard, Cloud, History, Laptop, type LucideIcon, Thermometer } from '../../ui/icons.ts';
import { type ListedWeather, returnDocLabel } from './returnDocLabel.ts';

/**
 * Keyed by the enumeration, so a further weather type doesn't compile until it has an icon here.
 */
const typeIcons: Record<EnumWeatherType, LucideIcon> = {
  MEASUREMENT: Thermometer,
  PREDICTION: Laptop,
  HISTORICAL: History,
};

type ReturnDocNameProps = {
  doc: Pick<ListedWeather, 'type' | 'source' | 'time' | 'weatherStationID'>;
  timeZone: string;
};

/** A weather document in a list: its kind and its origin as icons, and when it was made */
export function ReturnDocName({ doc, timeZone }: ReturnDocNameProps) {
  const { source, type, weatherStationID } = doc;
  // A document without a type gets no type icon. The source icon has no such gap: whatever isn't
  // MANUAL, a missing source included, gets the cloud.
  const TypeIcon = type && typeIcons[type];
  const SourceIcon = source === 'MANUAL' ? Clipboard : Cloud;
  const origin = `${type ?? ''} | ${source ?? ''} ${weatherStationID ? ` | ${weatherStationID}` : ''}`;
  return (
    <CustomTooltipWrapper content={origin} className="flex min-w-0 items-center gap-1.5">
      {TypeIcon && <TypeIcon aria-hidden size={14} className="shrink-0 text-muted" />}
      <SourceIcon aria-hidden size={14} className="shrink-0 text-muted" />
      <span className="sr-only">{origin}</span>
      <span className="truncate">{returnDocLabel(doc, timeZone)}</span>
    </CustomTooltipWrapper>
  );
}
