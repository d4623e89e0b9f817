import { textOfValue, widthOfValue } from '../widthOfValue.ts';
import { type CellText, isCut, type Span } from './findCut.ts';

type Field = HTMLInputElement | HTMLSelectElement;

/** One sees of words that they go on, but not of "P3", "PR" or "1:42.3". */
const hasWords = (text: string) => /\p{Ll}{3}/u.test(text);

const range = document.createRange();
function spanOf(text: Text, from = 0, to = text.length): Span {
  range.setStart(text, from);
  range.setEnd(text, to);
  return range.getBoundingClientRect();
}

/** Whether an edge goes through a number among words, so that "Run 12" reads "Run 1". */
const cutsNumber = (text: Text, sight: Span) =>
  [...text.data.matchAll(/\S*\d\S*/g)].some(({ index, 0: { length } }) =>
    isCut(spanOf(text, index, index + length), sight),
  );

function spanOfValue(field: Field): Span {
  const { paddingLeft, paddingRight, textAlign } = getComputedStyle(field);
  const box = field.getBoundingClientRect();
  const left = box.left + Number.parseFloat(paddingLeft);
  const right = box.right - Number.parseFloat(paddingRight);
  const width = Math.min(widthOfValue(field), right - left);
  if (/right|end/.test(textAlign)) return { left: right - width, right };
  const start = textAlign === 'center' ? (left + right - width) / 2 : left;
  return { left: start, right: start + width };
}

/** The texts of a cell, also those in its fields, and what holds them. */
export function textsOfCell(cell: HTMLElement, { left, right }: Span, sight: Span) {
  const texts: (CellText & { holder: HTMLElement })[] = [];
  const add = (holder: HTMLElement, span: Span, isFigure: boolean) => {
    // What is shortened ends with its own "…".
    const box = holder.getBoundingClientRect();
    const shown = { left: Math.max(left, box.left, span.left), right: Math.min(right, box.right, span.right) };
    if (shown.right > shown.left) texts.push({ ...shown, isFigure, holder });
  };
  const nodes = document.createTreeWalker(cell, NodeFilter.SHOW_TEXT);
  while (nodes.nextNode()) {
    const text = nodes.currentNode as Text;
    if (text.parentElement && text.data.trim())
      add(text.parentElement, spanOf(text), !hasWords(text.data) || cutsNumber(text, sight));
  }
  for (const field of cell.querySelectorAll<Field>('input:not([type=checkbox], [type=radio]), select'))
    add(field, spanOfValue(field), !hasWords(textOfValue(field)));
  return texts;
}
