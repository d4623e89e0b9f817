/** As people edit it */
export const dataText = (data: unknown) => JSON.stringify(data ?? null, null, 4);

const placeIn = (text: string, position: number) => {
  const lines = text.slice(0, position).split('\n');
  return `line ${lines.length}, character ${lines[lines.length - 1].length + 1}`;
};

/** Where a text stops being JSON; nothing for one that is. */
export function jsonFault(text: string): string | undefined {
  try {
    JSON.parse(text);
  } catch (error) {
    const message = (error as Error).message;
    const [, position = text.length] = /at position (\d+)/.exec(message) ?? [];
    return `This is no JSON from ${placeIn(text, Number(position))} on: ${message.split(/ in JSON| \(|, "|, \.\.\./)[0]}`;
  }
}
