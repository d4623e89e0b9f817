import { Dialog } from '@base-ui/react/dialog';
import {
  createContext,
  type FormEvent,
  type ReactNode,
  type RefObject,
  useContext,
  useEffect,
  useReducer,
  useRef,
  useState,
} from 'react';
import { IconButton } from '../Button.tsx';
import { goBeside } from '../besideField.ts';
import { cn } from '../cn.ts';
import { isSecondClick } from '../doubleClick.ts';
import { X } from '../icons.ts';
import { comesTooLate, isTyping, whileNobodyTypes } from '../typing.ts';

const DialogPanel = createContext<HTMLElement | null>(null);

/** The panel of the dialog around; what opens a layer of its own, such as a note editor, must put it in there. */
export const useDialogPanel = () => useContext(DialogPanel);

export type DialogBaseProps = {
  open: boolean;
  /** The Escape key, and a click beside the panel where that closes. */
  onCloseRequest?: () => void;
  title?: ReactNode;
  /** Its name for assistive technology, where it has no title and no `Dialog.Title` inside. */
  label?: string;
  /** Shown in the header, or in the corner of a dialog without title. */
  closeButton?: { onClick?: () => void; testId: string };
  children?: ReactNode;
  footer?: ReactNode;
  /** A question: centred, above other dialogs, and a click beside it does not answer it. */
  isQuestion?: boolean;
  /** A style class that lifts it above another dialog. */
  layer?: string;
  className?: string;
  bodyClassName?: string;
  testId?: string;
  initialFocus?: RefObject<HTMLElement | null>;
  /** What has the focus afterwards, where that isn't what had it before. */
  finalFocus?: () => HTMLElement | null | undefined;
  onEdit?: (event: FormEvent) => void;
  /** A dialog about this one, which closes before it. */
  question?: ReactNode;
  /**
   * While somebody types elsewhere. A dialog that was asked for before closes unseen. One that comes by itself, or whose
   * answer is needed, waits; one that answers what was done outside the page opens.
   */
  whileTyping?: 'close' | 'wait' | 'open';
};

/** Whether a key or a press belongs to a dialog above this one, such as the page's question about what is left. */
const isOfDialogAbove = (target: EventTarget | null, panel: HTMLElement | null) => {
  const layer = (target as Element | null)?.closest?.('[data-dialog-layer]');
  return !!layer && !!panel && !!(panel.compareDocumentPosition(layer) & Node.DOCUMENT_POSITION_FOLLOWING);
};

/** Of a whole card or row the dialog would give the focus to the first field in it, where a key may change a value. */
function focusAfter(target: HTMLElement | null | undefined) {
  if (!target || target.tabIndex >= 0) return target ?? true;
  setTimeout(() => target.focus({ preventScroll: true }));
  return false;
}

/** Whether a dialog stands on the screen: it never takes the focus from somebody who types. */
function useRightMoment(
  { open, onCloseRequest, whileTyping = onCloseRequest ? 'close' : 'wait' }: DialogBaseProps,
  wasOpen: boolean,
) {
  const [, lookAgain] = useReducer((count: number) => count + 1, 0);
  const isInTheWay = { close: comesTooLate, wait: isTyping, open: () => false }[whileTyping];
  const isOpen = open && (wasOpen || !isInTheWay());
  const isHeld = open && !isOpen;
  useEffect(() => {
    if (!isHeld) return;
    if (whileTyping === 'wait') return whileNobodyTypes(lookAgain);
    onCloseRequest?.();
  }, [isHeld]);
  return isOpen;
}

/** The window of every dialog. A screen takes `DialogShell`, which asks before it closes over unsaved changes. */
export function DialogBase(props: DialogBaseProps) {
  const { onCloseRequest, isQuestion, question } = props;
  const [panel, setPanel] = useState<HTMLElement | null>(null);
  // Before anything inside is drawn: a field that focuses itself would count as what had the focus before.
  const before = useRef<Element | null>(null);
  const wasOpen = useRef(false);
  const open = useRightMoment(props, wasOpen.current);
  if (open && !wasOpen.current) before.current = document.activeElement;
  wasOpen.current = open;
  return (
    <Dialog.Root
      open={open}
      onOpenChange={(_, details) => {
        const { reason, event } = details;
        if (reason === 'escape-key' && (event.target as Element | null)?.closest?.('.ag-popup, [data-sorting]')) {
          // Meant for the grid's filter panel, or for what is being moved in a list, which need to hear it.
          details.cancel();
          details.allowPropagation();
          return;
        }
        if (isOfDialogAbove(event.target, panel)) return details.cancel();
        // The click that opened the dialog may have been a double click, which ends beside it.
        if (reason === 'outside-press' && (isQuestion || isSecondClick(event as MouseEvent))) return details.cancel();
        if (reason === 'escape-key' || reason === 'outside-press') onCloseRequest?.();
      }}
    >
      <Dialog.Portal>
        <Panel {...props} panel={panel} setPanel={setPanel} before={before} />
      </Dialog.Portal>
      {question}
    </Dialog.Root>
  );
}

type PanelProps = DialogBaseProps & {
  panel: HTMLElement | null;
  setPanel: (panel: HTMLElement | null) => void;
  /** What had the focus when the dialog opened. */
  before: RefObject<Element | null>;
};

function Panel({
  title,
  label,
  closeButton,
  children,
  footer,
  isQuestion,
  layer = isQuestion ? 'z-50' : 'z-40',
  className,
  bodyClassName,
  testId,
  initialFocus,
  finalFocus,
  onEdit,
  panel,
  setPanel,
  before,
}: PanelProps) {
  const focusesItself = useRef(false);
  // The first field, so that one can type at once; without one the first button. The pages of a list are no field, nor is
  // what formats a text.
  const firstField = () => {
    focusesItself.current = !!panel?.contains(document.activeElement);
    if (focusesItself.current) return false;
    const fields = ':is(input, select, textarea, [role=combobox], [contenteditable=true])';
    const field = `${fields}:not(:disabled, [type=hidden], [type=file], .ag-paging-panel *, [role=toolbar] *)`;
    const find = (what: string) => panel?.querySelector<HTMLElement>(what);
    // In a form that is still empty it adds the first row.
    return find(field) ?? find('form button:not(:disabled)') ?? true;
  };
  const lastFocused = () => {
    const { current: last } = before;
    return last instanceof HTMLElement && last.isConnected ? last : undefined;
  };
  const close = closeButton && (
    <IconButton icon={X} label="Close" onClick={closeButton.onClick} testId={closeButton.testId} />
  );
  return (
    <>
      <Dialog.Backdrop
        // A question about a dialog dims that dialog too.
        forceRender={isQuestion}
        className={cn(
          'fixed inset-0 bg-backdrop transition-opacity duration-300 data-ending-style:opacity-0 data-ending-style:duration-200 data-starting-style:opacity-0',
          layer,
        )}
      />
      <Dialog.Viewport
        data-dialog-layer
        // With the highest panel it is as high as the window, so that only the panel scrolls.
        className={cn(
          'fixed inset-0 flex justify-center overflow-y-auto px-4',
          isQuestion ? 'py-[8vh]' : 'pt-[12vh] pb-[4vh]',
          layer,
        )}
      >
        <Dialog.Popup
          ref={setPanel}
          data-testid={testId}
          aria-label={label}
          initialFocus={initialFocus ?? firstField}
          finalFocus={() => {
            if (finalFocus) return focusAfter(finalFocus());
            return focusesItself.current ? focusAfter(lastFocused()) : true;
          }}
          onChange={onEdit}
          // The arrow keys stay in here, unless they move something in a `SortableList`.
          onKeyDown={(event) => {
            if ((event.target as Element).closest('[data-sorting]')) event.preventBaseUIHandler();
            else goBeside(event);
          }}
          // React hands events on to the components around; a form in there is not the one that is submitted here.
          onSubmit={(event) => event.stopPropagation()}
          className={cn(
            'relative my-auto flex h-fit max-h-[84vh] w-fit max-w-full min-w-120 flex-col border border-line bg-raised shadow-float outline-none max-sm:min-w-full',
            'transition-[opacity,translate] duration-300 data-ending-style:translate-y-2 data-ending-style:opacity-0 data-ending-style:duration-200 data-starting-style:translate-y-2 data-starting-style:opacity-0',
            !isQuestion && 'mt-0',
            className,
          )}
        >
          <DialogPanel value={panel}>
            {title && (
              <header className="flex min-h-10 shrink-0 items-center justify-between gap-4 border-b border-line-soft py-2 pr-2 pl-4">
                <Dialog.Title className="min-w-0 text-md font-semibold text-strong">{title}</Dialog.Title>
                {close}
              </header>
            )}
            <div className={cn('min-h-0 flex-1 overflow-y-auto p-4', !title && close && 'pt-10', bodyClassName)}>
              {children}
            </div>
            {footer && (
              <footer className="flex shrink-0 items-center gap-2 border-t border-line-soft px-4 py-3">{footer}</footer>
            )}
            {/* Last, so that the focus begins at what the dialog is about. */}
            {!title && close && <div className="absolute top-2 right-2 z-10">{close}</div>}
          </DialogPanel>
        </Dialog.Popup>
      </Dialog.Viewport>
    </>
  );
}
