/** What people write for the same unit, which is the first of each line. A sign may stand for more than one. */
const words = [
  '% percent pct',
  "ft foot feet '",
  'in inch inches "',
  'm metre meter meters mtr',
  'mm millimetre millimeter millimeters',
  'cm centimetre centimeter centimeters',
  'km kms kilometre kilometer kilometers',
  'um micron microns',
  'mi mls mile miles',
  'thou mil mils',
  'kg kgs kilo kilos',
  'g gr gram',
  'lb lbs lbf pound pounds',
  'lbft ftlb ftlbs ftlbf lbsft',
  'lbin inlb inlbs inlbf lbsin',
  'l ltr litre litres liter liters',
  'gal gals gallon',
  'ml cc',
  'bar bars',
  'mbar mb hpa',
  'psi psig',
  'inhg hg "hg',
  'km/h kmh kph kmph',
  'mph mi/h',
  'm/s mps',
  'hp bhp',
  'degc c',
  'degf f',
  'degk k',
  'deg degree degrees',
  'd day',
  'h hr hrs hour',
  "min mins minute minutes '",
  's sec secs second "',
  'ms msec',
  'click clicks',
].map((line) => line.split(' '));

/** Without the marks that nobody sees, which come along from other programs. */
export const visibleText = (text: string) => text.replace(/\p{Cf}/gu, '');

/** "N·mm" may be typed "Nmm", "5°" as "5 deg", and "KG" or "m^3" are what they seem to be. */
const plain = (unit: string) =>
  unit
    .replace(/[º˚]/g, '°')
    .normalize('NFKC')
    .toLowerCase()
    .replaceAll('°', 'deg')
    .replace(/[\s.·*^_-]/g, '')
    .replace(/[′’]/g, "'")
    .replace(/''|[”“]/g, '"')
    .replaceAll('μ', 'u');

/** Of a temperature, "°" alone says enough. A sign of our own ("'" for minutes) says nothing of the words for it. */
const isSameWord = (typed: string, own: string) =>
  typed === own ||
  (typed === 'deg' && /^deg[cfk]$/.test(own)) ||
  (/[\w%]/.test(own) && words.some((line) => line.includes(typed) && line.includes(own)));

export function isSameUnit(typed: string, own: string): boolean {
  const [typedParts, ownParts] = [typed, own].map((unit) => plain(unit).split('/'));
  const isSameQuotient =
    typedParts.length === ownParts.length && typedParts.every((part, at) => isSameWord(part, ownParts[at]));
  return isSameQuotient || isSameWord(typedParts.join('/'), ownParts.join('/'));
}
