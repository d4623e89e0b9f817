/**
 * Finds figures of which a part is in sight and the rest isn't, so that "220" reads "22": the element that hides it, and
 * the texts. It runs in the page, so it can use nothing of this file.
 */
export function findCutFigures() {
  // What lets the pointer through may cover a figure, too.
  const style = document.createElement('style');
  style.textContent = '* { pointer-events: auto !important }';
  document.head.append(style);

  const layerOf = (element) => element.closest('body > *');
  /** What is painted over an element at a point. A menu or dialog may be: it goes again. */
  function coverAt(element, x, y) {
    for (const other of document.elementsFromPoint(x, y)) {
      if (other.contains(element) || element.contains(other)) return;
      if (layerOf(other) !== layerOf(element)) return;
      const { backgroundColor, opacity } = getComputedStyle(other);
      const [, , , alpha = 1] = backgroundColor.match(/[\d.]+/g) ?? [];
      if (alpha * opacity > 0.5) return other;
    }
  }

  /** What hides a part of a figure that stands there, while another part is in sight. */
  function causeOf(element, { left, right, top, bottom }, text) {
    const y = (top + bottom) / 2;
    let [from, to, cause] = [left, right];
    for (let box = element; box && box !== document.documentElement; box = box.parentElement) {
      const { overflowX, overflowY, textOverflow, fontSize } = getComputedStyle(box);
      if (overflowX === 'visible' && overflowY === 'visible') continue;
      const edge = box.getBoundingClientRect();
      // Scrolled away, folded up, or only for screen readers.
      if (y < edge.top || y > edge.top + box.clientTop + box.clientHeight || edge.width < 2) return;
      const start = edge.left + box.clientLeft;
      const isShortened = textOverflow === 'ellipsis' && box.scrollWidth > box.clientWidth;
      const end = start + box.clientWidth - (isShortened ? Number.parseFloat(fontSize) * 0.8 : 0);
      if (from < start - 1 || to > end + 1) {
        // A long text that is shortened says so, but "Run 1" and "Run 2" both read "Run ...".
        if (isShortened && text.length < 30) return box;
        if (!isShortened) cause = box;
      }
      [from, to] = [Math.max(from, start), Math.min(to, end)];
      if (to - from < 2) return;
    }
    if (y < 0 || y > innerHeight || from >= innerWidth || to <= 0) return;
    const covers = [from + 1, (from + to) / 2, to - 1].map((x) => coverAt(element, x, y));
    return covers.every(Boolean) ? undefined : (covers.find(Boolean) ?? cause);
  }

  const found = new Map();
  function add(cause, text) {
    // Rows are alike.
    const id = (cause.dataset.testid ?? cause.id).replace(/-?\d+|.*_r_.*/g, '');
    const name = `<${cause.localName}${id && ` ${id}`} class="${String(cause.className).slice(0, 40)}">`;
    found.set(name, (found.get(name) ?? new Set()).add(text));
  }
  const isInSight = (element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
    !/^rgba.* 0\)$/.test(getComputedStyle(element).webkitTextFillColor);

  const range = document.createRange();
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const { data, parentElement: element } = texts.currentNode;
    if (!/\d/.test(data) || element.closest('select') || !isInSight(element)) continue;
    // "12.5", "P2", "1/2/2027", but of "GT/2027/Sereno" only the year
    for (const { index, 0: figure } of data.matchAll(/[^\s/]*\d[^\s/]*(\/\d[^\s/]*)*/g)) {
      range.setStart(texts.currentNode, index);
      range.setEnd(texts.currentNode, index + figure.length);
      const cause = causeOf(element, range.getBoundingClientRect(), data);
      if (cause) add(cause, data.trim());
    }
  }

  const pen = document.createElement('canvas').getContext('2d');
  for (const field of document.querySelectorAll('input, select')) {
    const text = field.selectedOptions?.[0]?.text ?? field.value;
    const isText = !['checkbox', 'radio', 'range', 'color', 'file'].includes(field.type);
    if (!isText || !/\d/.test(text) || field.offsetWidth < 2 || !isInSight(field)) continue;
    const { fontWeight, fontSize, fontFamily, textAlign, paddingLeft, paddingRight } = getComputedStyle(field);
    pen.font = `${fontWeight} ${fontSize} ${fontFamily}`;
    const { width } = pen.measureText(text);
    const { left: edge, top, bottom } = field.getBoundingClientRect();
    const start = edge + field.clientLeft + Number.parseFloat(paddingLeft);
    const end = edge + field.clientLeft + field.clientWidth - Number.parseFloat(paddingRight);
    const left = { right: end - width, end: end - width, center: (start + end - width) / 2 }[textAlign] ?? start;
    // The browser tells it of inputs only.
    const isWider = field.options ? width > end - start + 2 : field.scrollWidth > field.clientWidth + 1;
    const cause = isWider ? field : causeOf(field, { left, right: left + width, top, bottom }, text);
    if (cause) add(cause, text);
  }
  style.remove();
  return [...found].map(([name, all]) => [name, [...all]]);
}
