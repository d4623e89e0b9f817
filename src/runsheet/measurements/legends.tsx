/*
 * Draws the two pictures that show where the brake and skid measurements are taken. Both are built
 * from fixed coordinates inside `Legend`, which sets the frame and the default strokes, while
 * `Text` and `Distance` add the labels and the measured widths. The skid's numbers come from
 * `pointsOf`, the list that the input fields use as well.
 */
import type { ReactNode } from 'react';
import { pointsOf } from './presets.ts';

/**
 * The size sets the view box as well as width and height, so one unit in the drawings is one
 * pixel.
 */
const Legend = ({ size, children }: { size: [width: number, height: number]; children: ReactNode }) => (
  <svg
    role="img"
    aria-label="legend for the measurements"
    viewBox={`0 0 ${size.join(' ')}`}
    width={size[0]}
    height={size[1]}
    className="shrink-0 fill-none stroke-muted text-2xs"
  >
    {children}
  </svg>
);

interface TextProps {
  /**
   * The middle of the text, because of the `textAnchor`.
   */
  x: number;
  /**
   * The baseline of the text, not its centre.
   */
  y: number;
  children: ReactNode;
}

/**
 * Shapes in a legend inherit an outline without a filling; letters need the reverse, so both are
 * set again here.
 */
const Text = ({ x, y, children }: TextProps) => (
  <text x={x} y={y} textAnchor="middle" className="fill-text stroke-none">
    {children}
  </text>
);

/** A distance between two upright edges. */
const Distance = ({ from, to, y }: { from: number; to: number; y: number }) => (
  <path d={`M${from} ${y - 5}v10M${to} ${y - 5}v10M${from} ${y}H${to}`} className="stroke-accent" />
);

/** A ventilated disc between its two pads, cut through and seen along the track. */
export const BrakeLegend = () => (
  <Legend size={[250, 285]}>
    <Text x={125} y={14}>
      Disc
    </Text>
    <Distance from={90} to={160} y={26} />
    {[90, 145].map((x) => (
      <rect key={x} x={x} y={40} width={15} height={205} className="fill-strip" />
    ))}
    {[60, 100, 140, 180, 220].map((y) => (
      <path key={y} d={`M105 ${y}h40`} />
    ))}
    <Distance from={90} to={105} y={258} />
    <Text x={98} y={278}>
      Wall
    </Text>
    {[
      { x: 52, label: 'L' },
      { x: 164, label: 'R' },
    ].map(({ x, label }) => (
      <g key={label}>
        <rect x={x} y={60} width={34} height={110} className="fill-hover" />
        <Distance from={x} to={x + 34} y={74} />
        <Distance from={x} to={x + 34} y={156} />
        <Text x={x + 17} y={119}>
          {label}
        </Text>
      </g>
    ))}
    <Text x={26} y={78}>
      Top
    </Text>
    <Text x={26} y={160}>
      Bottom
    </Text>
  </Legend>
);

/** The skid from below the windscreen: two positions in a row, counted from the front. */
export const SkidLegend = () => (
  <Legend size={[170, 600]}>
    <Text x={85} y={14}>
      Front
    </Text>
    <path d="M45 60L65 24H105L125 60V576H45Z" className="fill-hover" />
    <path d="M45 318H125" strokeDasharray="4 4" />
    {[...pointsOf.Front, ...pointsOf.Rear].map((point, place) => {
      // Even places go left and odd ones right, with 62 between rows. From place 8 on, 10 more
      // keep the circles off the dashed line at 318: place 8 gets 82 + 62 * 4 + 10 = 340, so its
      // circle of radius 12 begins at 328, where without the 10 it would touch the line.
      const [x, y] = [place % 2 ? 105 : 65, 82 + 62 * Math.floor(place / 2) + (place > 7 ? 10 : 0)];
      return (
        <g key={point}>
          <circle cx={x} cy={y} r={12} className="fill-page stroke-accent" />
          <Text x={x} y={y + 4}>
            {point}
          </Text>
        </g>
      );
    })}
    <Text x={85} y={594}>
      Rear
    </Text>
  </Legend>
);
