// Whether somebody is typing. Dialogs that come late ask, since they would take the focus in the middle of a word or number.

/** ms after the last key or press: who ends a field with Tab or Enter, or presses into the next, often goes on at once. */
const REST = 1_000;

const textField = 'textarea, input:not([type=checkbox], [type=radio], [type=file], [type=range], [type=color])';
const isText = (target: EventTarget | null) =>
  target instanceof HTMLElement && (target.matches(textField) || target.isContentEditable);

/** Whether a key is as good as a click: it opens a row, chooses in a menu, or takes what a list under a text offers. */
const isPress = ({ key, target }: KeyboardEvent) =>
  isText(target)
    ? key === 'Enter' && (target as Element).hasAttribute('aria-activedescendant')
    : key === 'Enter' || key === ' ';

/** The field with a text that was neither left nor sent. */
let unfinished: EventTarget | null = null;
/** Whether something was typed since the last press: who has asked for something before has gone on. */
let hasGoneOn = false;
let lastMove = -Infinity;
/** The page hears a press or a key at this moment: what opens now was asked for by it. */
let isAsking = false;

const isUnfinished = () => !!unfinished && document.activeElement === unfinished;

/** Whether a dialog that opens now was asked for before somebody went on to type elsewhere. */
export const comesTooLate = () => !isAsking && (isUnfinished() || hasGoneOn);

/** Whether a dialog that nobody has asked for would take away what is being typed. */
export const isTyping = () => isUnfinished() || (hasGoneOn && performance.now() - lastMove < REST);

/** Calls while nobody is typing, until the answer ends that: somebody may go on before the call has had its effect. */
export function whileNobodyTypes(call: () => void) {
  const timer = setInterval(() => isTyping() || call(), 100);
  return () => clearInterval(timer);
}

export function watchTyping() {
  const hear = (types: string[], call: (event: Event) => void) => {
    for (const type of types) window.addEventListener(type, call, true);
  };
  hear(['keydown', 'pointerdown', 'pointerup', 'click'], () => {
    lastMove = performance.now();
    isAsking = true;
    setTimeout(() => (isAsking = false));
  });
  hear(['input', 'click', 'submit', 'drop', 'paste', 'popstate'], ({ type, target }) => {
    const isInText = isText(target);
    // It only puts the cursor somewhere.
    if (type === 'click' && isInText) return;
    hasGoneOn = type === 'input' && isInText;
    unfinished = hasGoneOn ? target : null;
  });
  hear(['keydown'], (event) => {
    if (isPress(event as KeyboardEvent)) hasGoneOn = false;
    if ((event as KeyboardEvent).key === 'Enter') unfinished = null;
  });
  hear(['focusout'], ({ target }) => {
    if (target === unfinished) unfinished = null;
  });
}
