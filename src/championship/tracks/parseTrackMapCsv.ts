/*
 * Turns the text of a track map into an SVG path, with the rows behind it in the same frame.
 * Errors of the reader go back to the caller unchanged. Otherwise the rows are flipped or
 * projected, rid of repeated positions, checked against their own distances, turned by the default
 * rotation and shifted to the corner of their box. The box has to be taken after the turn, because
 * turning changes it.
 */
import { simplify } from './simplify.ts';
import {
  type KeyValue,
  type MapLabel,
  readTrackMapText,
  type TrackMapRow,
  type TrackMapText,
  type TrackMapType,
} from './track-map-text.ts';
import { toUtm, utmZone } from './utm.ts';

export interface TrackMapParseResult {
  type: TrackMapType;
  /** Of a GPS map: its rows as read. */
  latLonTrackCoordiantes?: { lat: number; lon: number; time: number; distance: number }[];
  /** In the frame of the drawing, whose corner at the upper left is 0, 0. */
  trackCoordinates: TrackMapRow[];
  svg: { svgPath: string; width: number; height: number };
  sectorPositions: number[];
  labels: MapLabel[];
  otherKvData: KeyValue[];
  warnings: string[];
  /** degrees, clockwise */
  defaultRotation?: number;
}

interface Point {
  x: number;
  y: number;
}

/** Turns the text of a track map into a drawing. A text that is none is refused with its errors. */
export function parseTrackMapCsv(text: string): TrackMapParseResult | { errors: string[] } {
  const map = readTrackMapText(text);
  if ('errors' in map) return map;
  const { type, rows, sectorPositions, otherKvData, defaultRotation } = map;
  const points = withoutStandstill(project(map));
  const warnings = checkDistances(points);

  const turn = turnBy(defaultRotation ?? 0);
  const turned = points.map(turn);
  const { left, top, width, height } = boxAround(turned);
  const shift = <P extends Point>(point: P): P => ({ ...point, x: point.x - left, y: point.y - top });
  const trackCoordinates = turned.map(shift);

  return {
    type,
    ...(type === 'latlong' && {
      latLonTrackCoordiantes: rows.map(({ x, y, time, distance }) => ({ lat: y, lon: x, time, distance })),
    }),
    trackCoordinates,
    svg: { svgPath: pathOf(simplify(trackCoordinates, 0.5)), width, height },
    sectorPositions,
    labels: map.labels.map((label) => shift(turn({ ...label, y: -label.y }))),
    otherKvData,
    warnings,
    defaultRotation,
  };
}

/** On the screen y grows downwards, on a map upwards. */
function project({ type, rows }: TrackMapText): TrackMapRow[] {
  if (type === 'xy') return rows.map((row) => ({ ...row, y: -row.y }));
  // The zone of the first row holds for the whole lap. With a zone for each row, a lap from 5.99
  // to 6.01 degrees would go from zone 31 to 32 and its eastings would jump.
  const zone = utmZone(rows[0].x);
  return rows.map((row) => {
    const { easting, northing } = toUtm(row.y, row.x, zone);
    return { ...row, x: easting, y: -northing };
  });
}

const distanceBetween = (a: Point, b: Point) => Math.hypot(b.x - a.x, b.y - a.y);

/**
 * Of neighbours at the same place only the last stays. The final point has no next one and is
 * kept, so rows never shrink to none.
 */
const withoutStandstill = (points: TrackMapRow[]) =>
  points.filter((point, index) => index === points.length - 1 || distanceBetween(point, points[index + 1]) > 0);

/** What the distances of the file say against those between its points. */
function checkDistances(points: TrackMapRow[]): string[] {
  const warnings: string[] = [];
  let length = 0;
  for (let i = 0; i < points.length - 1; i++) {
    const { x, y, distance } = points[i];
    const step = points[i + 1].distance - distance;
    const calculated = distanceBetween(points[i], points[i + 1]);
    length += calculated;
    // Rounding comes first and a difference of 1 passes: 12.9 against 11.6 gives 13 - 12 = 1, but
    // against 11.4 it gives 2 and a warning.
    const difference = Math.abs(Math.round(step) - Math.round(calculated));
    if (difference > 1)
      warnings.push(
        `Line: ${i + 3}, calculated distance between coordinates differs from distance given in csv, Coord: ${JSON.stringify({ i, x, y })}, difference too large: ${difference} ---- ${step} vs ${calculated}`,
      );
  }
  const total = points[points.length - 1].distance;
  // A length of 960 against a total of 1000 gives 0.04 and a warning, 980 gives 0.02 and none. If
  // both are 0 the ratio is NaN, which warns of nothing.
  if (1 - Math.min(total, length) / Math.max(total, length) > 0.03)
    warnings.push(`Total length from csv: ${total} and calculated length: ${length} differ too much`);
  return warnings;
}

/**
 * Needs y to grow downwards: at 90 degrees the point 1, 0 goes to 0, 1, which is clockwise on the
 * screen. At 0 the point itself is returned.
 */
function turnBy(degrees: number) {
  const radians = (degrees / 360) * 2 * Math.PI;
  const [cos, sin] = [Math.cos(radians), Math.sin(radians)];
  return <P extends Point>(point: P): P =>
    radians ? { ...point, x: point.x * cos - point.y * sin, y: point.y * cos + point.x * sin } : point;
}

function boxAround(points: readonly Point[]) {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const { x, y } of points) {
    left = Math.min(left, x);
    top = Math.min(top, y);
    right = Math.max(right, x);
    bottom = Math.max(bottom, y);
  }
  return { left, top, width: right - left, height: bottom - top };
}

const pathOf = (points: readonly Point[]) =>
  [`M${points[0].x} ${points[0].y}`, ...points.map(({ x, y }) => `L${x} ${y}`), 'Z'].join(' ');
