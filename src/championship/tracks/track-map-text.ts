// The text of a track map: a header, the rows of its coordinates, and a trailer of pairs.
//
//   x,y,time,distance
//   0,0,0,0
//   12.5,3.1,0.2,12.9
//   Sectors=1200,2900
//   Label=100,40,T1,Left
//   DefaultRotation=30

export type TrackMapType = 'xy' | 'latlong';

export interface TrackMapRow {
  /** of a GPS map the longitude, in degrees */
  x: number;
  /** of a GPS map the latitude, in degrees */
  y: number;
  /** s */
  time: number;
  /** along the lap, from its start */
  distance: number;
}

const alignments = [
  'Centered',
  'Left',
  'Right',
  'Top',
  'Bottom',
  'BottomRight',
  'BottomLeft',
  'TopRight',
  'TopLeft',
] as const;

export interface MapLabel {
  x: number;
  y: number;
  name: string;
  alignment: (typeof alignments)[number];
}

export interface KeyValue {
  key: string;
  value: string;
}

export interface TrackMapText {
  type: TrackMapType;
  rows: TrackMapRow[];
  sectorPositions: number[];
  labels: MapLabel[];
  otherKvData: KeyValue[];
  /** degrees */
  defaultRotation?: number;
}

/** Reads the text, or says what is wrong with it, line by line. */
export function readTrackMapText(text: string): TrackMapText | { errors: string[] } {
  const lines = text.split(/\r?\n/);
  // The first line with an equals sign ends the coordinates. A row of coordinates below it is read
  // as a pair and reported as an error.
  const firstPair = lines.findIndex((line) => line.includes('='));
  const end = firstPair < 0 ? lines.length : firstPair;

  const trailer = readTrailer(lines, end);
  // Errors of the trailer are returned before the header is looked at, so faulty rows show up only
  // once the pairs are right.
  if (trailer.errors.length) return { errors: trailer.errors };

  const start = lines.findIndex((line) => line.trim());
  // The header counts only if it stands above the first pair. Lower case lets typeOf accept names
  // such as Lat or X,Y.
  const header = (start < end ? (lines[start] ?? '') : '').trim().toLowerCase();
  const type = typeOf(header);
  if (!type) {
    const expected = 'First line needs to contain column names indicating lat long or x y';
    return { errors: [`Could not determine coordinate format from data. ${expected}, but is: ${header}`] };
  }

  const { rows, errors } = readRows(lines.slice(start + 1, end), type);
  if (!errors.length && !rows.length) errors.push(`Found no coordinates below the column names in line: ${start + 1}`);
  // One faulty row refuses the whole text, so a caller never gets a map with gaps.
  return errors.length ? { errors } : { type, rows, ...trailer.values };
}

/**
 * The header decides the type and nothing else: readRows takes the cells by position, whatever
 * order the names have. Only x,y without a space between them is recognised as a flat map.
 */
function typeOf(header: string): TrackMapType | undefined {
  if (/lat|lon/.test(header)) return 'latlong';
  return header.includes('x,y') ? 'xy' : undefined;
}

function readRows(lines: readonly string[], type: TrackMapType) {
  const rows: TrackMapRow[] = [];
  const errors: string[] = [];
  for (const [index, line] of lines.entries()) {
    if (!line.trim()) continue;
    const cells = line.split(',');
    const [x, y, time, distance] = cells.map(Number);
    // The count is checked first, because a row with fewer cells would hand undefined values to
    // faultOf.
    const fault = cells.length === 4 ? faultOf({ x, y, time, distance }, type) : `There are ${cells.length} cells`;
    if (fault)
      errors.push(
        `Line: ${index + 1} is faulty. Expected array of 4 numbers: x,y,time,distance, but got: ${line}. Err message: ${fault}`,
      );
    else rows.push({ x, y, time, distance });
  }
  return { rows, errors };
}

function faultOf({ x, y, time, distance }: TrackMapRow, type: TrackMapType): string | undefined {
  // One sum tests all four cells: a NaN or an infinite value in any of them makes the sum not
  // finite.
  if (!Number.isFinite(x + y + time + distance)) return 'Not every cell is a number';
  if (type === 'latlong' && Math.abs(x) > 180) return 'The longitude, in the first cell, goes from -180 to 180';
  if (type === 'latlong' && Math.abs(y) > 90) return 'The latitude, in the second cell, goes from -90 to 90';
  if (time < 0) return 'The time is negative';
  if (distance < 0) return 'The distance is negative';
}

/**
 * Goes through all the pairs and gathers the errors instead of stopping at the first. Labels add
 * up over several lines, while a later Sectors line replaces an earlier one.
 */
function readTrailer(lines: readonly string[], start: number) {
  const errors: string[] = [];
  const values: Omit<TrackMapText, 'type' | 'rows'> = { sectorPositions: [], labels: [], otherKvData: [] };
  // The index counts from the top of the whole text, so index + 1 in the errors is the real number
  // of the line.
  for (let index = start; index < lines.length; index++) {
    const line = lines[index];
    if (!line.trim()) continue;
    const [key, value] = line.split('=');
    // This runs before the value is checked, so readLabel has to cope with a line that has no
    // equals sign and hence no value.
    const label = key === 'Label' ? readLabel(value) : undefined;
    if (!key || !value)
      errors.push(`Error in line: ${index + 1}. Found line with no or empty key value data: "${line}"`);
    else if (key === 'Sectors') values.sectorPositions = value.split(',').map(Number);
    else if (label) values.labels.push(label);
    else if (key === 'Label')
      errors.push(`Error in line: ${index + 1}. Expected a label: x,y,name,alignment, but got: "${value}"`);
    else values.otherKvData.push({ key, value });
  }
  // The rotation also stays among the other pairs. Of several, the first counts.
  const rotation = values.otherKvData.find(({ key }) => key === 'DefaultRotation')?.value;
  // Number turns blanks into 0, so without the trim a value of spaces would pass as a rotation of
  // 0. A value that is no number leaves the rotation undefined and raises no error.
  if (rotation?.trim() && Number.isFinite(Number(rotation))) values.defaultRotation = Number(rotation);
  return { errors, values };
}

function readLabel(value = ''): MapLabel | undefined {
  const [x, y, name, alignment] = value.split(',').map((part) => part.trim());
  // The comparison is exact: Left is known, left is not. Taking the entry of the list instead of
  // the text gives it the narrow type.
  const known = alignments.find((one) => one === alignment);
  // An empty part would become 0 as a number, so it is ruled out as text first. The text 0 is
  // truthy and stays allowed.
  const isPlaced = !!x && !!y && Number.isFinite(Number(x)) && Number.isFinite(Number(y));
  return isPlaced && name && known ? { x: Number(x), y: Number(y), name, alignment: known } : undefined;
}

/** The text with another rotation, which takes the place of its own. */
export const withRotation = (text: string, degrees: number) =>
  [...text.split('\n').filter((line) => !line.includes('DefaultRotation')), `DefaultRotation=${degrees}`].join('\n');
