const TYPED_IN = 'input, textarea, [contenteditable]';
/** Milliseconds after which somebody who has come to a field may begin to type */
const SOON = 50;

/** Tables that are scrolled sideways. */
const moved = new Set<HTMLElement>();
let release: (() => void) | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;

/** px by which a cell that stays has left its place in the row. */
function shiftOf(cell: HTMLElement) {
  const { position, left, right } = getComputedStyle(cell);
  if (position !== 'sticky') return;
  let place = cell.parentElement?.getBoundingClientRect().left ?? 0;
  for (let other = cell.previousElementSibling; other; other = other.previousElementSibling)
    place += other.getBoundingClientRect().width;
  const own = Number.parseFloat(left) || -Number.parseFloat(right) || 0;
  return cell.getBoundingClientRect().left - place - own;
}

function hold(table: HTMLElement) {
  const cells = [...table.querySelectorAll<HTMLElement>('td, th')].map((cell) => ({ cell, shift: shiftOf(cell) }));
  const kept = cells.filter(({ shift }) => shift !== undefined);
  for (const { cell, shift } of kept) Object.assign(cell.style, { position: 'relative', translate: `${shift}px` });
  return () => {
    for (const { cell } of kept) Object.assign(cell.style, { position: '', translate: '' });
  };
}

function update() {
  const isTyping = !!document.activeElement?.matches(TYPED_IN);
  for (const table of moved) if (!table.isConnected) moved.delete(table);
  if (!isTyping || !moved.size) return letGo();
  if (release) return;
  const releases = [...moved].map(hold);
  release = () => {
    for (const end of releases) end();
  };
}

function letGo() {
  release?.();
  release = undefined;
}

const updateSoon = () => {
  clearTimeout(timer);
  timer = setTimeout(update, SOON);
};

/**
 * While a table is scrolled sideways, each cell that stays is a layer of its own, and the browser puts all of them together
 * anew at every letter that anybody types on the page: 35 ms for thirty laps. So they stand still while somebody types.
 */
export function standStill(table: HTMLElement) {
  const isMoved = table.scrollLeft > 0;
  if (!moved.size && !isMoved) return;
  letGo();
  if (isMoved) moved.add(table);
  else moved.delete(table);
  updateSoon();
}

for (const event of ['focusin', 'focusout']) addEventListener(event, updateSoon);
// Paper isn't scrolled.
addEventListener('beforeprint', letGo);
