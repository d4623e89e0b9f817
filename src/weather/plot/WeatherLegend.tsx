import { xor } from 'es-toolkit';
import { memo } from 'react';
import { cn } from '../../ui/cn.ts';
import type { WeatherTrace } from './weather-traces.ts';

type WeatherLegendProps = {
  traces: readonly WeatherTrace[];
  /** By their looks */
  hidden: readonly string[];
  setHidden: (looks: string[]) => void;
};

/** Tells two documents apart that begin at the same time. */
export const lookOf = ({ marker, name }: WeatherTrace) => `${name} ${marker.color}`;

/** Stands above the plot: with several documents it is long, and would hide the traces that it names. */
export const WeatherLegend = memo(({ hidden, setHidden, traces }: WeatherLegendProps) => (
  <ul aria-label="Legend" className="flex max-h-1/3 shrink-0 flex-wrap gap-x-3 overflow-y-auto pt-1 pr-4 pl-19 text-xs">
    {traces.map((trace, index) => {
      const { line, marker, mode, name } = trace;
      const isHidden = hidden.includes(lookOf(trace));
      return (
        <li key={index}>
          <button
            type="button"
            aria-pressed={!isHidden}
            onClick={() => setHidden(xor(hidden, [lookOf(trace)]))}
            className={cn('flex items-center gap-1 hover:text-strong', isHidden && 'opacity-40')}
          >
            <svg aria-hidden viewBox="0 0 32 8" className="h-2 w-8" stroke={marker.color} fill={marker.color}>
              {mode === 'markers' ? (
                <circle cx={16} cy={4} r={2.5} />
              ) : (
                <line x1={0} x2={32} y1={4} y2={4} strokeWidth={2} strokeDasharray={line?.dash} />
              )}
            </svg>
            {name}
          </button>
        </li>
      );
    })}
  </ul>
));
