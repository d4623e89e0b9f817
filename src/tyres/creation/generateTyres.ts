import type { CreateTyreRecordInput } from '../../api/generated/types.ts';
import { assertUnreachable } from '../../domain/guards.ts';
import { parseSetNumbers } from './parseSetNumbers.ts';

/** Which tyres are made for each set number. Positions are listed as they are offered. */
export const tyrePositions = {
  set: [],
  axle: ['LEFT', 'RIGHT', 'SINGLE'],
  sides: ['FRONT', 'REAR', 'BOTH'],
  one: ['F', 'FL', 'FR', 'R', 'RL', 'RR', 'B'],
} as const;

export type CreationMode = keyof typeof tyrePositions;
export type TyrePosition = (typeof tyrePositions)[CreationMode][number];
export interface CreationType {
  name: CreationMode;
  /** A set has none. */
  position?: TyrePosition;
}

/** Tyres that are named by a pattern and created at once. */
export interface TyreBatchEntry {
  /** x, s, i, p and n, in either case, stand for what the other fields hold; everything else for itself. */
  nameFormat: string;
  /** 1, a list (1,3,7) or a range (1:10). */
  setNumbers: string;
  /** Without one, or with 0, two digits. */
  setNumberPadding?: number | null;
  chassisString: string;
  infoString: string;
  setComment: string;
  type: CreationType;
}

type Axle = NonNullable<CreateTyreRecordInput['axle']>;

interface NamedTyre {
  name: string;
  axle: Axle;
}

interface NamedTyreSet {
  name: string;
  number: number;
  tyreFL: NamedTyre;
  tyreFR: NamedTyre;
  tyreRL: NamedTyre;
  tyreRR: NamedTyre;
}

/** Only full sets fill `tyreSets`; all others are `singleTyres`. */
export interface TyreBatchResult {
  singleTyres: NamedTyre[];
  tyreSets: NamedTyreSet[];
}

type Place = readonly [text: string, axle: Axle];
const FL: Place = ['FL', 'FRONT'];
const FR: Place = ['FR', 'FRONT'];
const RL: Place = ['RL', 'REAR'];
const RR: Place = ['RR', 'REAR'];

const places: Record<CreationMode, Partial<Record<TyrePosition | '', readonly Place[]>>> = {
  set: { '': [FL, FR, RL, RR] },
  axle: {
    LEFT: [FL, RL],
    RIGHT: [FR, RR],
    SINGLE: [
      ['F', 'FRONT'],
      ['R', 'REAR'],
    ],
  },
  sides: {
    FRONT: [FL, FR],
    REAR: [RL, RR],
    BOTH: [
      ['L', 'BOTH'],
      ['R', 'BOTH'],
    ],
  },
  one: { F: [['F', 'FRONT']], FL: [FL], FR: [FR], R: [['R', 'REAR']], RL: [RL], RR: [RR], B: [['B', 'BOTH']] },
};

/** A template file may name any type. */
function placesOf({ name, position }: CreationType): readonly Place[] {
  const ofMode = Object.hasOwn(places, name) ? places[name] : assertUnreachable(name as never);
  const at = name === 'set' ? '' : (position ?? '');
  return (Object.hasOwn(ofMode, at) && ofMode[at]) || assertUnreachable(position as never);
}

/** A code that was scanned into the wrong field must not make names of a billion zeros. */
const MOST_DIGITS = 20;

/** How many digits a set number has in names. The numbers of a range get as many as its end, so that they sort well. */
function digitsOf({ setNumbers, setNumberPadding }: TyreBatchEntry) {
  const digits = Math.min(setNumberPadding || 2, MOST_DIGITS);
  const end = setNumbers.split(':')[1]?.trim() ?? '';
  return end.length > 2 && digits < 3 ? end.length : digits;
}

/** The names and axles of all tyres that an entry asks for. An entry that can't be read asks for none. */
export function generateTyres(entry: TyreBatchEntry): TyreBatchResult {
  const { nameFormat, type } = entry;
  const result: TyreBatchResult = { singleTyres: [], tyreSets: [] };
  const parsed = parseSetNumbers(entry.setNumbers);
  if (!parsed.ok) return result;
  const made = placesOf(type);
  if (needsPosition(type.name) && !/p/i.test(nameFormat)) return result;

  const digits = digitsOf(entry);
  const nameOf = (number: number, position: string) => {
    const texts: Record<string, string> = {
      x: entry.chassisString,
      i: entry.infoString,
      n: entry.setComment,
      s: `${number}`.padStart(digits, '0'),
      p: position,
    };
    return nameFormat.replaceAll(/[xinsp]/gi, (letter) => texts[letter.toLowerCase()]);
  };
  // A name may not be blank, whatever its position and number.
  if (!/[sp]/i.test(nameFormat) && !nameOf(0, '').trim()) return result;

  for (const number of parsed.numbers) {
    const tyres = made.map(([position, axle]) => ({ name: nameOf(number, position), axle }));
    if (type.name !== 'set') result.singleTyres.push(...tyres);
    else {
      const [tyreFL, tyreFR, tyreRL, tyreRR] = tyres;
      result.tyreSets.push({ name: nameOf(number, '').trim(), number, tyreFL, tyreFR, tyreRL, tyreRR });
    }
  }
  return result;
}

/** The tyres of one set number would otherwise share their name. */
export const needsPosition = (mode: CreationMode) => mode === 'set' || mode === 'sides';
