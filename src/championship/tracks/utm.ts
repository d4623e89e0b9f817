// Transverse Mercator by Krüger's series on the WGS84 ellipsoid; its error stays far below a millimetre.
const radius = 6378137;
const flattening = 1 / 298.257223563;
const scale = 0.9996;
const n = flattening / (2 - flattening);
const meridian = (radius / (1 + n)) * (1 + n ** 2 / 4 + n ** 4 / 64);
const eccentricity = (2 * Math.sqrt(n)) / (1 + n);
const series = [
  n / 2 - (2 * n ** 2) / 3 + (5 * n ** 3) / 16,
  (13 * n ** 2) / 48 - (3 * n ** 3) / 5,
  (61 * n ** 3) / 240,
];

/** The strip of the earth, six degrees wide, that is drawn on one flat map. */
export const utmZone = (longitude: number) => Math.floor((longitude + 180) / 6) + 1;

/** Degrees to metres on the map of a zone, which the point may also lie beside. */
export function toUtm(latitude: number, longitude: number, zone: number) {
  const sine = Math.sin((latitude * Math.PI) / 180);
  const fromCentre = ((longitude - (zone * 6 - 183)) * Math.PI) / 180;
  const t = Math.sinh(Math.atanh(sine) - eccentricity * Math.atanh(eccentricity * sine));
  const north = Math.atan2(t, Math.cos(fromCentre));
  const east = Math.atanh(Math.sin(fromCentre) / Math.sqrt(1 + t * t));
  let [x, y] = [east, north];
  for (const [index, factor] of series.entries()) {
    const order = 2 * (index + 1);
    x += factor * Math.cos(order * north) * Math.sinh(order * east);
    y += factor * Math.sin(order * north) * Math.cosh(order * east);
  }
  const falseNorthing = latitude < 0 ? 10_000_000 : 0;
  return { easting: 500_000 + scale * meridian * x, northing: falseNorthing + scale * meridian * y };
}
