/** As people edit it */
export const dataText = (data: unknown) => JSON.stringify(data ?? null, null, 4);

const placeIn = (text: string, position: number) => {
  const lines = text.slice(0, position).split('\n');
  return `line ${lines.length}, character ${lines[lines.length - 1].length + 1}`;
};

const faultIn = (text: string): string | undefined => {
  try {
    JSON.parse(text);
  } catch (error) {
    return (error as Error).message;
  }
};

/** Of a sign in the wrong place the browser doesn't tell which one it is: the first that makes the text before it wrong. */
function placeOfToken(text: string) {
  let [before, after] = [0, text.length];
  while (after - before > 1) {
    const middle = (before + after) >> 1;
    if (faultIn(text.slice(0, middle))?.startsWith('Unexpected token')) after = middle;
    else before = middle;
  }
  return before;
}

/** Where a text stops being JSON; nothing for one that is. */
export function jsonFault(text: string): string | undefined {
  const message = faultIn(text);
  if (!message) return undefined;
  const [, told] = /at position (\d+)/.exec(message) ?? [];
  const position = told ? Number(told) : message.startsWith('Unexpected token') ? placeOfToken(text) : text.length;
  const [what] = message.split(/ in JSON| at position| \(|, "|, \.\.\./);
  return `This is no JSON from ${placeIn(text, position)} on: ${what}`;
}
