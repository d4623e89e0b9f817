/** A press in an embedded frame never reaches this page; all that shows it is the focus going there, one turn later. */
export function watchFrameFocus(call: (frame: HTMLIFrameElement) => void) {
  const leave = () =>
    setTimeout(() => {
      if (document.activeElement instanceof HTMLIFrameElement) call(document.activeElement);
    });
  window.addEventListener('blur', leave, true);
  return () => window.removeEventListener('blur', leave, true);
}
