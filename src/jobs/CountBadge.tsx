import { CustomTooltipWrapper } from '../ui/CustomTooltipWrapper.tsx';
import { cn } from '../ui/cn.ts';
import type { LucideIcon } from '../ui/icons.ts';
import { useToolTip } from '../ui/useToolTip.tsx';

interface CountBadgeProps {
  icon: LucideIcon;
  count: number;
  toolTip: string;
  /** What it counts is shown. */
  isActive?: boolean;
  /** Without it the badge is only read. */
  onClick?: () => void;
  className?: string;
}

const look =
  'inline-flex h-5 shrink-0 items-center gap-1 rounded-sm border border-line bg-strip px-1.5 text-2xs font-semibold';

/** How many comments or sub-tasks there are, and the way to them. */
export const CountBadge = ({ onClick, ...badge }: CountBadgeProps) =>
  onClick ? (
    <CountButton onClick={onClick} {...badge} />
  ) : (
    <CustomTooltipWrapper content={badge.toolTip} className={cn(look, 'cursor-default', badge.className)}>
      <Content {...badge} />
    </CustomTooltipWrapper>
  );

function CountButton({ toolTip, isActive, onClick, className, ...content }: CountBadgeProps) {
  const tip = useToolTip({ content: toolTip });
  return (
    <>
      <button
        type="button"
        // What shows is part of its name, for people who speak to the page.
        aria-label={toolTip.startsWith(`${content.count}`) ? toolTip : `${content.count}: ${toolTip}`}
        aria-pressed={isActive}
        onClick={onClick}
        className={cn(look, 'hover:bg-hover hover:text-strong', isActive && 'border-accent text-accent', className)}
        {...tip.anchor}
      >
        <Content {...content} />
      </button>
      {tip.toolTip}
    </>
  );
}

const Content = ({ icon: Glyph, count }: Pick<CountBadgeProps, 'icon' | 'count'>) => (
  <>
    {count}
    <Glyph size={12} aria-hidden />
  </>
);
