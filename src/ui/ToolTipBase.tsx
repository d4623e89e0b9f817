import type { ReactNode } from 'react';
import { type PositionStrategy, Tooltip } from 'react-tooltip';
import { Portal } from './Portal.tsx';
import type { ToolTipPlace } from './useToolTip.tsx';

type ToolTipBaseProps = {
  /** The anchors carry it as `data-tooltip-id`, and their text as `data-tooltip-content`. */
  id: string;
  place?: ToolTipPlace;
  positionStrategy?: PositionStrategy;
  /** Open or closed by its owner, and not by the pointer over the anchor. */
  isOpen?: boolean;
  setIsOpen?: (open: boolean) => void;
  children?: ReactNode;
};

/** The floating tooltip of the anchors with the same id, above everything else in the window. */
export const ToolTipBase = ({ positionStrategy = 'absolute', children, ...rest }: ToolTipBaseProps) => (
  <Portal>
    <Tooltip
      positionStrategy={positionStrategy}
      className="z-100 max-w-80 px-2! py-1! [&>.react-tooltip-content-wrapper]:p-0! text-left text-xs! font-normal whitespace-pre-line normal-case"
      {...rest}
    >
      {children}
    </Tooltip>
  </Portal>
);
