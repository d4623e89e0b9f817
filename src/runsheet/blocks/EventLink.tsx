import { Link } from 'react-router';
import { eventEditPaths } from '../../frame/base/paths.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import type { LucideIcon } from '../../ui/icons.ts';

interface EventLinkProps {
  icon: LucideIcon;
  label: string;
  /** The label shows under the pointer, too. */
  hasToolTip?: boolean;
}

/** Leads to the event of the run sheet around it. */
export function EventLink({ icon: Icon, label, hasToolTip }: EventLinkProps) {
  const id = useRunSheetContext(({ session }) => session?.eventID);
  return (
    id && (
      <CustomTooltipWrapper content={hasToolTip ? label : undefined}>
        <Link
          to={eventEditPaths.getIdPath({ id })}
          aria-label={label}
          className="grid size-6 place-items-center rounded-sm text-muted hover:bg-hover hover:text-strong"
        >
          <Icon size={14} aria-hidden />
        </Link>
      </CustomTooltipWrapper>
    )
  );
}
