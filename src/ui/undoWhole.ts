type TextField = HTMLInputElement | HTMLTextAreaElement;
const isTextField = (target: EventTarget | null): target is TextField =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;

/** What has stood in a field, entry by entry as it read after each, and which of these texts it shows now. */
const histories = new WeakMap<TextField, { texts: string[]; now: number }>();
/** The field that is being typed in, and its text since the last key. There the browser undoes as it always does. */
let typing: TextField | undefined;
let typed = '';
/** How the field that the browser undoes has read until now. */
let shown = '';
/** While more than one step is undone: the field they belong to. */
let whole: TextField | undefined;
let isElsewhere = false;

/** A colleague's text that was put beside one's own meanwhile isn't undone with it. */
function heedOthers() {
  if (!typing || typing.value === typed) return;
  histories.delete(typing);
  typing = undefined;
}

function begin(event: InputEvent) {
  const { target, inputType } = event;
  if (!isTextField(target)) return;
  if (inputType.startsWith('history')) {
    shown = target.value;
    // Who undoes in a dialog means nothing behind it. What was locked meanwhile stays.
    if (target.matches(':read-only, [aria-hidden=true] *, [inert] *')) event.preventDefault();
  } else if (inputType === 'insertLineBreak' && target instanceof HTMLInputElement) {
    // Enter ends an entry, too.
    end();
  } else if (typing !== target) {
    typing = target;
    typed = target.value;
    const { texts, now } = histories.get(target) ?? { texts: [], now: 0 };
    const known = texts[now] === typed ? texts.slice(0, now + 1) : [typed];
    histories.set(target, { texts: known, now: known.length - 1 });
  }
}

function end() {
  const field = typing;
  const history = field && histories.get(field);
  typing = undefined;
  // By then it is written anew: "2,5" has become "2.50". No later: the next key may be Ctrl+Z.
  if (history) queueMicrotask(() => (history.now = history.texts.push(field.value) - 1));
}

/** As the browser does: React would find no change in what it was told of. */
const write = (field: TextField, text: string) =>
  Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), 'value')?.set?.call(field, text);

function goOn(event: InputEvent) {
  const { target: field, inputType } = event;
  if (whole) {
    isElsewhere = field !== whole;
    event.stopImmediatePropagation();
    return;
  }
  const isUndo = inputType === 'historyUndo';
  if (!(isUndo || inputType === 'historyRedo') || !isTextField(field) || field === typing) return;
  const history = histories.get(field);
  const [step, back, way] = isUndo ? ['undo', 'redo', -1] : ['redo', 'undo', 1];
  const meant = history?.texts[history.now + way];
  // What somebody else has written there is the browser's business.
  if (!history || meant === undefined || shown !== history.texts[history.now]) return;

  // Nobody hears of half a figure.
  event.stopImmediatePropagation();
  if (field.value === shown) write(field, meant);
  whole = field;
  isElsewhere = false;
  for (let text: string | undefined; ![meant, text].includes(field.value) && !isElsewhere; ) {
    text = field.value;
    document.execCommand(step);
  }
  if (isElsewhere) document.execCommand(back);
  whole = undefined;
  if (field.value !== meant) write(field, meant);
  history.now += way;
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
  field.focus();
}

/**
 * Ctrl+Z after Tab gives back all that stood in the field before, and a field that saves itself stores it at once. The
 * browser breaks up what was typed at every change of the page, such as a clock's, and gives nothing back where the field
 * has written the text anew.
 */
export function undoWhole() {
  for (const type of ['keydown', 'pointerdown', 'focusout']) window.addEventListener(type, heedOthers, true);
  window.addEventListener('beforeinput', begin, true);
  window.addEventListener('input', (event) => goOn(event as InputEvent), true);
  // After the field itself has heard of these two.
  window.addEventListener('input', ({ target }) => {
    if (target === typing && typing) typed = typing.value;
  });
  window.addEventListener('focusout', end);
}
