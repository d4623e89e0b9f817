/** All places of a text at which a piece of a pattern can end that begins at `from`. */
type Piece = (from: number, text: string) => ReadonlySet<number>;

const nowhere: ReadonlySet<number> = new Set();
const only = (place: number): ReadonlySet<number> => new Set([place]);

/** One character, or a condition between two of them, which the language itself knows how to read. */
function character(source: string): Piece {
  const pattern = new RegExp(`^${source}$`);
  return (from, text) => (from < text.length && pattern.test(text[from]) ? only(from + 1) : nowhere);
}
function condition(source: string): Piece {
  const pattern = new RegExp(source, 'y');
  return (from, text) => {
    pattern.lastIndex = from;
    return pattern.test(text) ? only(from) : nowhere;
  };
}

const endsOf = (piece: Piece, starts: ReadonlySet<number>, text: string) =>
  new Set([...starts].flatMap((from) => [...piece(from, text)]));

const sequence =
  (pieces: readonly Piece[]): Piece =>
  (from, text) =>
    pieces.reduce<ReadonlySet<number>>((starts, piece) => endsOf(piece, starts, text), only(from));

const either =
  (pieces: readonly Piece[]): Piece =>
  (from, text) =>
    new Set(pieces.flatMap((piece) => [...piece(from, text)]));

/** After more rounds than the text has characters, only empty ones are left, which change nothing. */
const repeated =
  (piece: Piece, least: number, most: number): Piece =>
  (from, text) => {
    const enough = text.length + 2;
    let ends = only(from);
    for (let round = 0; round < Math.min(least, enough) && ends.size; round++) ends = endsOf(piece, ends, text);
    const all = new Set(ends);
    for (let round = least; round < Math.min(most, least + enough) && ends.size; round++) {
      ends = new Set([...endsOf(piece, ends, text)].filter((end) => !all.has(end)));
      for (const end of ends) all.add(end);
    }
    return all;
  };

const ahead =
  (piece: Piece, isWanted: boolean): Piece =>
  (from, text) =>
    piece(from, text).size > 0 === isWanted ? only(from) : nowhere;

/** Looks at each place of a text only once: a pattern never takes longer than its length times that of the text. */
function remembered(piece: Piece): Piece {
  let of = '';
  let known = new Map<number, ReadonlySet<number>>();
  return (from, text) => {
    if (of !== text) {
      of = text;
      known = new Map();
    }
    const ends = known.get(from) ?? piece(from, text);
    known.set(from, ends);
    return ends;
  };
}

const tokens =
  /\(\?(?:[:=!]|<\w+>)|[()|^$.]|(?:[*+?]|\{\d+(?:,\d*)?\})\??|\[(?:\\.|[^\]\\])*\]|\\(?:x[\dA-F]{2}|u[\dA-F]{4}|(?!k)[a-z\W])|[^\\]/giy;

/** Throws what can't be read. Patterns that refer back to what they have found are not among the readable ones. */
function read(source: string): Piece {
  new RegExp(source);
  const rest = source.match(tokens) ?? [];
  if (rest.join('') !== source) throw new Error('This pattern is not supported');
  rest.reverse();

  const readChoices = (): Piece => {
    const choices: Piece[][] = [[]];
    while (rest.length && rest.at(-1) !== ')') {
      const token = rest.pop() as string;
      if (token === '|') choices.push([]);
      else choices.at(-1)?.push(remembered(readRepeated(readOne(token))));
    }
    return remembered(either(choices.map(sequence)));
  };
  const readOne = (token: string): Piece => {
    if (token.startsWith('(')) {
      const inner = readChoices();
      rest.pop();
      return token === '(?=' || token === '(?!' ? ahead(inner, token === '(?=') : inner;
    }
    if (/^(?:[\^$]|\\b)$/i.test(token)) return condition(token);
    return character(token);
  };
  const readRepeated = (piece: Piece): Piece => {
    const [, sign, least, comma, most] = /^([*+?]|\{(\d+)(,?)(\d*)\})\??$/.exec(rest.at(-1) ?? '') ?? [];
    if (!sign) return piece;
    rest.pop();
    if (least)
      return repeated(piece, Number(least), most ? Number(most) : comma ? Number.POSITIVE_INFINITY : Number(least));
    return repeated(piece, sign === '+' ? 1 : 0, sign === '?' ? 1 : Number.POSITIVE_INFINITY);
  };
  return readChoices();
}

/**
 * Tests whole texts against a regular expression that a person has written. It never hangs, whatever that says, and one
 * that can't be read means its own text. As in any such pattern, "a|b" is what begins with a or ends with b.
 */
export function typedPattern(source: string): (text: string) => boolean {
  try {
    const pattern = read(`^${source}$`);
    return (text) =>
      Array.from({ length: text.length + 1 }, (_, from) => from).some((from) => pattern(from, text).size);
  } catch {
    return (text) => text === source;
  }
}
