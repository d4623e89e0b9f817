/*
 * Draws one item of a menu, in which the title takes the free room and so pushes the note and the
 * check mark of the chosen item to the right.
 */
import { Menu as Base } from '@base-ui/react/menu';
import { cn } from '../../ui/cn.ts';
import { popupItem } from '../../ui/FloatingPopup.tsx';
import { Check } from '../../ui/icons.ts';

interface RunSheetsBurgerMenuItemProps {
  action: { title: string; onClick: () => void };
  /** The chosen one of several. */
  active?: boolean;
  /** What tells it from others of the same title. */
  note?: string | null;
}

/**
 * The handler is called without the click event, in keeping with its type, which takes no
 * argument.
 */
export const RunSheetsBurgerMenuItem = ({ action, active, note }: RunSheetsBurgerMenuItemProps) => (
  <Base.Item className={cn(popupItem)} onClick={() => action.onClick()}>
    <span className="flex-1">{action.title}</span>
    {note && <span className="text-xs text-muted">{note}</span>}
    {active && <Check size={14} className="text-accent" aria-hidden />}
  </Base.Item>
);
