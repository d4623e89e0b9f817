/** What the older form holds. A choice that was not made is the empty text. */
export interface MultiCreateValues {
  nameX: string;
  nameY: string;
  /** A list (1,3,7), a range (20:100) or how many there are. */
  partNumberRange: string;
  /** With how many digits numbers are written. */
  leadingZeros: number | '';
  /** x and y stand for the two names, n for the number; everything else for itself. */
  format: string;
  /** A list. */
  manufacturerSerialNumber: string;
  manufacturerPartID: string;
  manufacturerID: string;
  userEnumPartTypeID: string;
  partStatus: { userEnumPartStatusID: string };
  teamIDs: string[];
  specificationID: string;
}

interface NumberedPart {
  number: number;
  partNumber: string;
}

/** A slip of the finger must not make names of a billion zeros. */
const MOST_DIGITS = 100;

const countOf = (count: number) => (count > 0 && Number.isSafeInteger(count) ? count : 0);

/** How many parts there are, and the number of each: that is worked out only when it is asked for. */
export function numberedParts({ partNumberRange: text, leadingZeros }: MultiCreateValues) {
  const padded = (number: number) => String(number).padStart(Math.min(Number(leadingZeros), MOST_DIGITS), '0');
  const parts = (count: number, partAt: (place: number) => NumberedPart) => ({ count, partAt, padded });
  if (text.includes(',')) {
    const entries = text.split(',').map((partNumber, place) => ({ partNumber, number: Number(partNumber) || place }));
    const filled = entries.filter(({ partNumber }) => partNumber);
    return parts(filled.length, (place) => filled[place]);
  }
  if (text.includes(':')) {
    const [start, end] = text.split(':');
    const first = Number.parseInt(start, 10) || 0;
    const last = end === '' ? first + 1 : Number.parseInt(end, 10);
    return parts(countOf(last - first + 1), (place) => ({ number: first + place, partNumber: padded(first + place) }));
  }
  // The part numbers count from 0, the references from 1.
  return parts(countOf(Math.ceil(Number(text))), (place) => ({ number: place + 1, partNumber: padded(place) }));
}

const serialsOf = (text: string) => text.split(',').filter((serial) => serial && serial !== ' ');

/** The records to create, in order. */
export function buildMultiCreateParts(values: MultiCreateValues) {
  const { nameX, nameY, format, partNumberRange, manufacturerSerialNumber, ...shared } = values;
  const { leadingZeros, partStatus, teamIDs, ...ids } = shared;
  const { count, partAt, padded } = numberedParts(values);
  const serials = serialsOf(manufacturerSerialNumber);
  const chosen = Object.fromEntries(Object.entries(ids).filter(([, value]) => value));
  return Array.from({ length: count }, (_, place) => {
    const { number, partNumber } = partAt(place);
    const texts: Record<string, string> = { x: nameX, y: nameY, n: padded(number) };
    const serial = serials[partNumberRange.includes(':') ? 0 : place];
    return {
      ...chosen,
      ...(partStatus.userEnumPartStatusID && { partStatus }),
      ...(teamIDs.length > 0 && { teamIDs }),
      reference: format.replaceAll(/[xyn]/g, (letter) => texts[letter]),
      partNumber,
      ...(serial && { manufacturerSerialNumber: serial }),
    };
  });
}

/** What the serial numbers don't fit, line by line. It keeps nobody from creating the parts. */
export function checkManufacturerSerials(partNumberRange: string, manufacturerSerialNumber: string, count: number) {
  if (partNumberRange.includes(':'))
    return {
      show: true,
      lines: ['First manufacturer serial number (if entered) will be used for all parts to be created'],
    };
  const serials = serialsOf(manufacturerSerialNumber).length;
  if (serials === count) return { show: false, lines: [] };
  return {
    show: true,
    lines: [
      "The amount of parts to create and amount of manufacturer serial numbers doesn't match",
      `Parts: ${count} | Manufacturer serials: ${serials}`,
    ],
  };
}
