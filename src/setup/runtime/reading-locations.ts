/** The places of the car at which the setup itself holds values, by their name in part instances. */
const places: Record<string, string> = {
  FRONT: 'front',
  FRONT_LEFT: 'frontLeft',
  FRONT_RIGHT: 'frontRight',
  LEFT: 'left',
  REAR: 'rear',
  REAR_LEFT: 'rearLeft',
  REAR_RIGHT: 'rearRight',
  RIGHT: 'right',
  SINGLE: 'single',
};

/** The control arms of a corner: FRONT_LEFT_LCA_FWD is frontLeft.LcaFwd. */
for (const corner of ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'])
  for (const arm of ['Lca', 'Uca'])
    for (const end of ['Fwd', 'Rwd'])
      places[`${corner}_${arm}_${end}`.toUpperCase()] = `${places[corner]}.${arm}${end}`;

const readingLocations = new Map(Object.entries(places).map(([location, path]) => [path, location]));

/** "frontLeft" of FRONT_LEFT; nothing for a place that no setup path names. */
export const locationEnumToCamelCase = (location: string | null | undefined): string | undefined =>
  Object.hasOwn(places, location ?? '') ? places[location ?? ''] : undefined;

/** FRONT_LEFT of "frontLeft". */
export const cornerToReadingLocation = (place: string): string | undefined => readingLocations.get(place);

/** Where changes of parts stand in a list of changes. */
const order = ['single', 'front', 'frontLeft', 'frontRight', 'rear', 'rearLeft', 'rearRight', 'left', 'right'];

export function placeInChanges(key: string): number {
  const at = order.indexOf(key.split('.', 1)[0]);
  return at < 0 ? order.length : at;
}
