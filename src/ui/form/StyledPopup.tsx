import type { ComponentProps, ReactNode } from 'react';
import { IconButton } from '../Button.tsx';
import { cn } from '../cn.ts';
import { FloatingPopup } from '../FloatingPopup.tsx';
import { X } from '../icons.ts';
import { plainBaseClasses } from './plainBaseClasses.ts';

type StyledPopupProps = Omit<ComponentProps<typeof FloatingPopup>, 'onClickOutside'> & {
  title?: ReactNode;
  /** Called by the close button, a press outside and Escape. */
  onClose?: () => void;
  contentClassName?: string;
};

/** The keyboard comes along, unless the content has taken it already. */
const takeFocus = (content: HTMLElement | null) => {
  if (!content?.contains(document.activeElement)) content?.focus({ preventScroll: true });
};

/** A floating panel with a title bar. */
export const StyledPopup = ({ title, onClose, contentClassName, className, children, ...popup }: StyledPopupProps) => (
  <FloatingPopup
    label={typeof title === 'string' ? title : undefined}
    {...popup}
    onClickOutside={onClose}
    className={cn('py-0', className)}
  >
    {(title || onClose) && (
      <div className={cn('flex items-center gap-2 px-3 py-2 font-medium', plainBaseClasses.backgroundHighlight)}>
        <span className="flex-1">{title}</span>
        {onClose && <IconButton icon={X} label="Close" small onClick={onClose} />}
      </div>
    )}
    <div ref={takeFocus} tabIndex={-1} className={cn('p-2 outline-none', contentClassName)}>
      {children}
    </div>
  </FloatingPopup>
);
