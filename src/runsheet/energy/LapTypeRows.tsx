import type { ReactNode } from 'react';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import { type ConsumptionKind, consumptionOptions, type LayoutTableProps, type TrackLayout } from './consumptions.ts';

interface LapTypeRowsProps extends LayoutTableProps {
  cell: (layout: TrackLayout, kind: ConsumptionKind, lapType: EnumLapType) => ReactNode;
  /** Behind the values of a layout. */
  actions?: (layout: TrackLayout) => ReactNode;
}

/**
 * A value for each lap type, by layout and kind. Each carries its badge, so that a line breaks where the block is narrow
 * and nothing has to be scrolled into sight. There the layout's name stands above its values.
 */
export const LapTypeRows = ({ lapTypeConfig, layouts, kinds, cell, actions }: LapTypeRowsProps) => (
  <div className="grid grid-cols-[auto_auto_minmax(0,max-content)_auto] items-end gap-y-1 @max-2xl:block">
    {layouts.map((layout) =>
      kinds.map((kind, place) => (
        <div key={layout._id + kind} className="contents @max-2xl:flex @max-2xl:flex-wrap @max-2xl:pb-1">
          <span className="max-w-40 truncate pr-2 leading-6 empty:pr-0" title={layout.name ?? undefined}>
            {place === 0 && layout.name}
          </span>
          <span className="pr-2 leading-6 text-muted empty:pr-0">
            {kinds.length > 1 && consumptionOptions[kind].label}
          </span>
          <div className="flex flex-wrap gap-1 @max-2xl:order-1 @max-2xl:basis-full">
            {[...lapTypeConfig].map(([lapType, entry]) => (
              <div key={lapType} className="flex flex-col items-center gap-0.5">
                <LapTypeIcon lapType={lapType} lapConfig={entry} showToolTip />
                {cell(layout, kind, lapType)}
              </div>
            ))}
          </div>
          <span className="flex">{place === 0 && actions?.(layout)}</span>
        </div>
      )),
    )}
  </div>
);
