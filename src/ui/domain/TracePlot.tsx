import { isEqual } from 'es-toolkit';
import Plotly from 'plotly.js-basic-dist-min';
import { memo, type ReactNode, useEffect, useMemo, useRef } from 'react';
import type { PlotConfig } from '../../domain/plot/plot-config.ts';
import { useThemeContext } from '../../frame/base/theme.tsx';
import { plotConfig } from '../plot-theme.ts';
import { useUnlessEqual } from '../useUnlessEqual.ts';
import { drawableTraces } from './drawable-traces.ts';
import { cancelDrawing, drawInTurn } from './drawInTurn.ts';
import { tracePlotLayout } from './trace-plot-layout.ts';

export type XRange = readonly [string | number, string | number];

type TracePlotProps = {
  /** Traces of the plot library; times as wall-clock text, since plots know no zones */
  plotData: readonly object[];
  config: PlotConfig;
  annotations?: readonly object[];
  /** An explicit range, used only when both ends are set */
  x0?: number | string | Date | null;
  x1?: number | string | Date | null;
  /** After each redraw */
  onUpdate?: () => void;
  /** The x range that a person has zoomed or panned to; nothing when the plot shows all again */
  onZoom?: (range: XRange | undefined) => void;
  noDataMessage?: ReactNode;
};

type Drawn = HTMLElement & {
  on?: (event: string, listener: (change: object) => void) => void;
  layout?: { xaxis?: { range?: XRange; autorange?: boolean } };
};

/** The one plot of all screens. It fills its container and draws only when one of its properties changes. */
export const TracePlot = memo(function TracePlot({ noDataMessage, ...plot }: TracePlotProps) {
  if (plot.plotData.length > 0) return <Drawing {...plot} />;
  return (
    <div className="flex size-full items-center justify-center text-center text-muted">
      {noDataMessage ?? (
        <p className="italic">
          No data received. <br />
          Please check event and run selection.
        </p>
      )}
    </div>
  );
});

function Drawing({ annotations, config, onUpdate, onZoom, plotData, x0, x1 }: Omit<TracePlotProps, 'noDataMessage'>) {
  const { isDarkMode } = useThemeContext();
  const box = useRef<Drawn>(null);
  const listeners = useRef({ onUpdate, onZoom });
  useEffect(() => {
    listeners.current = { onUpdate, onZoom };
  });

  const traces = useUnlessEqual(useMemo(() => drawableTraces(plotData, config.options), [plotData, config.options]));
  const layout = useUnlessEqual(
    useMemo(
      () => tracePlotLayout({ annotations, config, isDarkMode, plotData, x0, x1 }),
      [annotations, config, isDarkMode, plotData, x0, x1],
    ),
  );

  const drawing = useRef<Promise<unknown>>(undefined);
  const isShown = useRef(false);
  useEffect(() => {
    const element = box.current;
    if (!element) return;
    const draw = () => {
      const isFirst = !element.on;
      // Told again, the plot library would set itself up anew.
      drawing.current = Plotly.react(element, traces, layout, isFirst ? plotConfig : undefined);
      if (isFirst) {
        element.on?.('plotly_afterplot', () => listeners.current.onUpdate?.());
        element.on?.('plotly_relayout', (change) => {
          if (!Object.keys(change).some((name) => name.startsWith('xaxis.'))) return;
          const { autorange, range } = element.layout?.xaxis ?? {};
          listeners.current.onZoom?.(autorange ? undefined : range);
        });
      }
    };
    // Where somebody has zoomed, the range is in sight already: the plots that follow are drawn before it.
    const isInSight = isEqual(element.layout?.xaxis?.range, (layout.xaxis as { range?: XRange }).range);
    if (isInSight) queueMicrotask(() => isShown.current && drawInTurn(element, draw));
    else drawInTurn(element, draw);
  }, [traces, layout]);

  useEffect(() => {
    const element = box.current;
    isShown.current = true;
    return () => {
      isShown.current = false;
      // The plot library fails when its element is taken away while it draws.
      const release = () => {
        if (element && !isShown.current) Plotly.purge(element);
      };
      if (element) cancelDrawing(element);
      drawing.current?.then(release, release);
    };
  }, []);

  return (
    <figure
      ref={box}
      aria-label={nameOf(config)}
      // Its colours are drawn for the screen, where the ground may be dark; paper is white.
      className="size-full overflow-hidden print:[&_text]:fill-black! print:[&_text]:text-shadow-none!"
    />
  );
}

const titleOf = (axis: PlotConfig['xAxis']) => [axis?.title, axis?.label].find((text) => typeof text === 'string');
const nameOf = ({ xAxis, yAxis }: PlotConfig) =>
  [titleOf(yAxis), titleOf(xAxis)].filter(Boolean).join(' over ') || 'Plot';
