// Everything that floats above the page, in every form:
//   FloatingPopup          a panel that hangs from an element and closes on a press outside
//   popup, popupItem       looks of such panels and of their entries, for menus and lists
import { Popover } from '@base-ui/react/popover';
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useMemo, useRef } from 'react';
import { cn } from './cn.ts';
import { watchFrameFocus } from './frameFocus.ts';
import { useClosedByDialogs } from './useClosedByDialogs.ts';

export const popup = 'rounded-sm border border-line bg-raised py-1 text-base text-text shadow-float outline-none';
export const popupItem =
  'flex min-h-7 w-full cursor-default items-center gap-2 px-3 text-left outline-none select-none data-highlighted:bg-hover data-disabled:opacity-50';

/** px to the element, and to the edge of the window */
const GAP = 5;

type Side = 'top' | 'right' | 'bottom' | 'left';
type Anchor = Element | RefObject<Element | null> | null | undefined;

/** px: a longer list with so much room under its element may scroll there. */
const ENOUGH_FOR_LIST = 180;
/** px, about */
const ROW = 28;

const elementOf = (anchor: Anchor) => (anchor && 'current' in anchor ? anchor.current : anchor);

function opensAbove(anchor: Anchor, { height, rows }: { height: number; rows: number }) {
  const place = elementOf(anchor)?.getBoundingClientRect();
  if (!place) return false;
  const below = window.innerHeight - place.bottom - 2 * GAP;
  return below < Math.min(height, rows * ROW, ENOUGH_FOR_LIST) && place.top > below;
}

type FloatingPopupProps = {
  open: boolean;
  /** The element that it hangs from. */
  floatingPositionRef: Anchor;
  placement?: Side | `${Side}-start` | `${Side}-end`;
  /** px that it keeps even where the window leaves less; without it, it is as high as its content. */
  minHeightForHeightLimit?: number;
  /**
   * For a list to choose from: px that it has at most, and its rows when all its branches are open. It stays on its side of
   * the element while branches open or a search finds less, since a list that jumps has another row under the pointer by the
   * next click.
   */
  list?: { height: number; rows: number };
  /** `referenceBorderWidth`: px by which the element's frame stands out at each side. */
  minWidthSameAsReference?: true | { referenceBorderWidth: number };
  className?: string;
  /**
   * Called by a press outside the panel, unless it is on the element that the panel hangs from, which opens and closes it
   * itself. Also called by Escape.
   */
  onClickOutside?: () => void;
  /** Name for assistive technology. */
  label?: string;
  children?: ReactNode;
};

/**
 * Stacks with the dialog around it: a press in here is no press outside the dialog. Opening leaves the focus where it is;
 * when the panel closes with the focus inside, it goes back to where it came from.
 */
export function FloatingPopup({
  open,
  floatingPositionRef,
  placement = 'bottom-start',
  minHeightForHeightLimit,
  list,
  minWidthSameAsReference,
  className,
  onClickOutside,
  label,
  children,
}: FloatingPopupProps) {
  const [side, align = 'center'] = placement.split('-') as [Side, 'start' | 'end' | undefined];
  const border = typeof minWidthSameAsReference === 'object' ? minWidthSameAsReference.referenceBorderWidth : 0;
  const isListAbove = useMemo(() => open && !!list && opensAbove(floatingPositionRef, list), [open]);
  const leaveForFrame = useEffectEvent(() => onClickOutside?.());
  useEffect(() => (open ? watchFrameFocus(() => leaveForFrame()) : undefined), [open]);
  useClosedByDialogs(
    open,
    () => onClickOutside?.(),
    () => elementOf(floatingPositionRef),
  );
  const panel = useRef<HTMLDivElement>(null);
  /** Whether the keyboard is in the panel, even if what had the focus is gone by now. */
  const hasKeyboard = useRef(false);
  /** What had the focus before, also where the panel's content has taken it at once. */
  const origin = useRef<HTMLElement | null>(null);
  const isFocusLost = () => hasKeyboard.current && document.activeElement === document.body;
  useEffect(() => {
    // What was pressed has given way to the next choices: one goes on from the panel's start.
    if (open && isFocusLost()) panel.current?.focus();
  });
  if (!floatingPositionRef) return null;
  return (
    <Popover.Root
      open={open}
      onOpenChange={(_, { reason, event }) => {
        const owner = elementOf(floatingPositionRef);
        const isOutside = reason === 'outside-press' && !owner?.contains(event.target as Node | null);
        if (isOutside || reason === 'escape-key') onClickOutside?.();
      }}
    >
      <Popover.Portal>
        <Popover.Positioner
          anchor={floatingPositionRef}
          side={isListAbove ? 'top' : side}
          collisionAvoidance={list ? { side: 'none', align: 'shift', fallbackAxisSide: 'none' } : undefined}
          align={align}
          sideOffset={GAP}
          alignOffset={-border}
          collisionPadding={GAP}
          className="z-60"
        >
          <Popover.Popup
            aria-label={label}
            ref={panel}
            onFocus={({ relatedTarget }) => {
              const isGuard = relatedTarget?.hasAttribute('data-base-ui-focus-guard');
              // A button that was pressed and can't be pressed again loses it to the panel, which comes from nowhere.
              if (!hasKeyboard.current && !isGuard && relatedTarget) origin.current = relatedTarget as HTMLElement;
              hasKeyboard.current = true;
            }}
            onBlur={({ relatedTarget }) => {
              hasKeyboard.current = !!panel.current?.contains(relatedTarget);
            }}
            initialFocus={false}
            // Back to where it was before, but only from in here: selects keep it in their own field.
            finalFocus={() => {
              const isInside = isFocusLost() || !!panel.current?.contains(document.activeElement);
              const from = origin.current;
              // The next opening has an origin of its own.
              hasKeyboard.current = false;
              origin.current = null;
              // What is gone has an heir or none: the library would take anything that once had the focus.
              return isInside && (from ? from.isConnected && from : true);
            }}
            className={cn(popup, 'max-w-(--available-width) overflow-y-auto', className)}
            style={{
              maxHeight: list
                ? `clamp(100px, var(--available-height), ${list.height}px)`
                : minHeightForHeightLimit && `max(${minHeightForHeightLimit}px, var(--available-height))`,
              minWidth: minWidthSameAsReference && `calc(var(--anchor-width) + ${2 * border}px)`,
            }}
          >
            {children}
          </Popover.Popup>
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  );
}
