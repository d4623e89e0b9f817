/** Other words of people for what a field says behind its value. */
const words: Record<string, string> = {
  "'": 'min',
  c: 'degc',
  f: 'degf',
  gram: 'g',
  hpa: 'mbar',
  hr: 'h',
  hrs: 'h',
  k: 'degk',
  kgs: 'kg',
  kmh: 'km/h',
  kph: 'km/h',
  lbs: 'lb',
  liter: 'l',
  litre: 'l',
  litres: 'l',
  mb: 'mbar',
  mile: 'mi',
  miles: 'mi',
  mins: 'min',
  minutes: 'min',
  mls: 'mi',
  'mls/h': 'mph',
  'mi/h': 'mph',
  percent: '%',
  sec: 's',
  seconds: 's',
  secs: 's',
};

/** "N·mm" may be typed "Nmm", "5°" as "5 deg", and "KG" or "lbs" are what they seem to be. */
function plain(unit: string): string {
  const text = unit
    .toLowerCase()
    .replace(/[\s.·*^_-]/g, '')
    .replaceAll('°', 'deg')
    .replaceAll('²', '2')
    .replaceAll('³', '3')
    .replace(/[µμ]/g, 'u');
  return Object.hasOwn(words, text) ? words[text] : text;
}

export const isSameUnit = (typed: string, own: string) => plain(typed) === plain(own);
