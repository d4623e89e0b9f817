import type { CSSProperties, ReactNode } from 'react';
import { cn } from './cn.ts';
import { type ToolTipText, useToolTip } from './useToolTip.tsx';

type CustomTooltipWrapperProps = ToolTipText & {
  children?: ReactNode;
  testid?: string;
  className?: string;
  style?: CSSProperties;
};

/**
 * Gives its children a tooltip: a text, or an element as `contentElement`. Markup in a text is shown as text, since
 * people's names and comments appear here. Without a tooltip the children stand alone; around a field whose tooltip
 * comes and goes give an empty text in its place, or the field is built anew and loses the focus.
 */
export const CustomTooltipWrapper = (props: CustomTooltipWrapperProps) =>
  typeof props.content === 'string' || props.contentElement ? <WithToolTip {...props} /> : props.children;

function WithToolTip({ children, testid, className, style, ...text }: CustomTooltipWrapperProps) {
  const { anchor, toolTip } = useToolTip(text);
  return (
    <>
      <span {...anchor} className={cn('cursor-pointer', className)} style={style} data-testid={testid}>
        {children}
      </span>
      {toolTip}
    </>
  );
}
