import { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import type {
  AxisScale,
  ConstantLine,
  PlotChannel,
  PlotConfig,
  PlotDataConfig,
} from '../../domain/plot/plot-config.ts';
import { randomId } from '../../domain/randomId.ts';
import type { CustomFilter } from './custom-filter.ts';

type Row<Of> = Of & { id: string };

/** The settings of a plot, as its tab keeps them: from a saved layout they may lack anything. */
export type PlotTabConfig = PlotConfig &
  Omit<PlotDataConfig, 'markerSizeConfig' | 'timeBase' | 'yChannel'> & {
    /** What one point stands for: a run, a lap, or a sample of a simulation */
    timeBase?: 'Run' | 'Lap' | 'Sim' | null;
    /** With samples: the type of simulation result, and the group of the run tree in which results are chosen */
    dataScope?: EnumSimResultSimType | null;
    dataGroup?: string | null;
    yChannel: Row<PlotChannel>[];
    markerSizeConfig?: {
      referenceChannel?: string | null;
      data?: Row<{ value: number; markerSize?: number | null }>[] | null;
    } | null;
    xScale?: AxisScale | null;
    yScale?: AxisScale | null;
    constantLines?: Row<ConstantLine>[] | null;
    /** After those of the page */
    customFilters?: CustomFilter[] | null;
  };

export const newPlotYChannel = (): Row<PlotChannel> => ({
  id: randomId(),
  name: '',
  gain: 1,
  offset: 0,
  lineStyle: 'solid',
  markerSymbol: 'circle',
});

export const newConstantLine = (): Row<ConstantLine> => ({
  id: randomId(),
  color: '#FFFF00',
  value: [0],
  limit: 'LINE',
});

export const newPlotCustomFilter = (): CustomFilter => ({
  id: randomId(),
  enabled: true,
  filterName: '',
  operator: '==',
  filterInput: 0,
});

export const newMarkerSizeRow = () => ({ id: randomId(), value: 0, markerSize: 10 });

const simResultTypes = Object.values(EnumSimResultSimType);
export const simResultTypeOptions = simResultTypes.map((type) => ({ label: type, value: type }));
