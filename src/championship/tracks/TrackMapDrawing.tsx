/*
 * Draws a parsed map as SVG, its line as one path and each label as text at its own place, all in
 * the map's units.
 */
import type { TrackMapParseResult } from './parseTrackMapCsv.ts';

/** In map units, on every side. */
const margin = 400;

/**
 * A map of 1000 by 600 gets the view box "-400 -400 1800 1400", which leaves room for labels at
 * the edge.
 */
export const TrackMapDrawing = ({ svg: { svgPath, width, height }, labels }: TrackMapParseResult) => (
  <svg
    role="img"
    aria-label="Track map"
    viewBox={`${-margin} ${-margin} ${width + 2 * margin} ${height + 2 * margin}`}
    className="h-[60vh] w-full border border-line-soft bg-surface"
  >
    <path d={svgPath} strokeWidth={15} className="fill-none stroke-muted" />
    {labels.map(({ x, y, name }, index) => (
      <text key={index} x={x} y={y} fontSize={40} className="fill-success">
        {name}
      </text>
    ))}
  </svg>
);
