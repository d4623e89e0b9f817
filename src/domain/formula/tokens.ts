/**
 * Cuts a formula into the tokens that the parser reads. readTokens alternates between skipping
 * blanks and comments and matching one token at that exact place, and closes the list with an
 * "end" token. Texts arrive without quotes and with their escapes resolved, while numbers stay as
 * written. What fits no token, or a comment without an end, throws a FormulaSyntaxError.
 */
export type Token = {
  kind: 'number' | 'text' | 'name' | 'sign' | 'end';
  text: string;
  /** the first of its line, so that the statement before it may have ended */
  startsLine: boolean;
};

export class FormulaSyntaxError extends Error {
  override name = 'FormulaSyntaxError';
}

/**
 * Matches even nothing at all, so test() succeeds and lastIndex tells where the blanks end.
 */
const blank = /(?:\s|\/\/[^\n\r]*)*/y;

/**
 * In the order of the groups in the pattern below, which must change together with it.
 */
const kinds = ['number', 'text', 'name', 'sign'] as const;
// ++ and -- are read whole, or a++b would pass for a + (+b).
const token = new RegExp(
  [
    /((?:\d+(?:\.\d*)?|\.\d+)(?:[eE][-+]?\d+)?(?![\p{L}\p{N}_.]))/u,
    /("(?:[^"\\\n\r]|\\[^\n\r])*"|'(?:[^'\\\n\r]|\\[^\n\r])*')/u,
    /([\p{L}_][\p{L}\p{N}_]*)/u,
    /(===|!==|==|!=|<=|>=|&&|\|\||\+\+|--|[-+*/]=|[-+*/%<>!=?:.,;()[\]{}])/u,
  ]
    .map((pattern) => pattern.source)
    .join('|'),
  'uy',
);

const escapes: Record<string, string> = { n: '\n', r: '\r', t: '\t' };
const unquote = (text: string) =>
  text
    .slice(1, -1)
    .replace(/\\(?:u([\da-fA-F]{4})|(.))/g, (_, code, char) =>
      code ? String.fromCharCode(Number.parseInt(code, 16)) : (escapes[char] ?? char),
    );

/** Where the next token begins. */
function skipBlanks(formula: string, from: number): number {
  let at = from;
  for (;;) {
    blank.lastIndex = at;
    blank.test(formula);
    at = blank.lastIndex;
    if (!formula.startsWith('/*', at)) return at;
    const end = formula.indexOf('*/', at + 2);
    if (end < 0) throw new FormulaSyntaxError('A comment has no end');
    at = end + 2;
  }
}

export function readTokens(formula: string): Token[] {
  const tokens: Token[] = [];
  let end = 0;
  for (;;) {
    const at = skipBlanks(formula, end);
    // A line break inside a comment counts as well.
    const startsLine = at > end && /[\n\r]/.test(formula.slice(end, at));
    if (at >= formula.length) {
      tokens.push({ kind: 'end', text: '', startsLine });
      return tokens;
    }
    token.lastIndex = at;
    const found = token.exec(formula);
    if (!found) throw new FormulaSyntaxError(`Unexpected ${formula.slice(at, at + 10)}`);
    // The matching group equals the whole match: for 2.5 that is group 1, so kinds[0], a number.
    const kind = kinds[found.indexOf(found[0], 1) - 1];
    tokens.push({ kind, text: kind === 'text' ? unquote(found[0]) : found[0], startsLine });
    end = token.lastIndex;
  }
}
