/*
 * Draws a glyph inside a tooltip wrapper and lets a text tooltip double as its accessible name.
 * With any other content the glyph gets neither role nor label from here. Remaining props are
 * spread last, so a caller's own `role` or `aria-label` wins.
 */
import { CustomTooltipWrapper } from './CustomTooltipWrapper.tsx';
import { cn } from './cn.ts';
import type { LucideIcon, LucideProps } from './icons.ts';
import type { ToolTipText } from './useToolTip.tsx';

/**
 * `content` is taken out of the glyph's props, so that here it means the tooltip's alone.
 */
type IconProps = Omit<LucideProps, 'content'> & ToolTipText & { icon: LucideIcon; spin?: boolean; testId?: string };

/** A glyph of `icons.ts` with an optional tooltip. A glyph that does something is an `IconButton`. */
export const Icon = ({
  icon: Glyph,
  content,
  contentElement,
  place,
  positionStrategy,
  spin,
  testId,
  size = 14,
  className,
  ...rest
}: IconProps) => (
  <CustomTooltipWrapper
    content={content}
    contentElement={contentElement}
    place={place}
    positionStrategy={positionStrategy}
    className="inline-flex"
  >
    <Glyph
      size={size}
      className={cn('shrink-0', spin && 'animate-spin', className)}
      role={typeof content === 'string' && content ? 'img' : undefined}
      aria-label={typeof content === 'string' && content ? content : undefined}
      data-testid={testId}
      {...rest}
    />
  </CustomTooltipWrapper>
);
