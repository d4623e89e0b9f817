/** What stands around the caret, by which its place is found again in another version of the text. */
export interface Caret {
  before: string;
  after: string;
}

/** Nothing without a caret in this text. */
export function caretIn(area: Element | null | undefined): Caret | undefined {
  const { focusNode, focusOffset = 0 } = getSelection() ?? {};
  if (!area || !focusNode || !area.contains(focusNode)) return undefined;
  const range = document.createRange();
  range.selectNodeContents(area);
  range.setEnd(focusNode, focusOffset);
  const before = range.toString();
  return { before, after: (area.textContent ?? '').slice(before.length) };
}

/** Where it was, if the text behind or before it is still the same. At the end it stays there. */
export function placeCaret(area: Element, { after, before }: Caret) {
  const text = area.textContent ?? '';
  const isKept = text.endsWith(after);
  if (!isKept && !text.startsWith(before)) return;
  let place = isKept ? text.length - after.length : before.length;
  const texts = document.createTreeWalker(area, NodeFilter.SHOW_TEXT);
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    const length = node.textContent?.length ?? 0;
    if (place <= length) return getSelection()?.collapse(node, place);
    place -= length;
  }
}
