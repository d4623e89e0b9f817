import { Link } from 'react-router';
import { eventEditPaths } from '../../frame/base/paths.ts';
import { mayOpen } from '../../frame/mayOpen.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import type { LucideIcon } from '../../ui/icons.ts';

interface EventLinkProps {
  icon: LucideIcon;
  label: string;
  /** The label shows under the pointer, too. */
  hasToolTip?: boolean;
}

/** Leads whoever may edit it to the event of the run sheet around it. */
export function EventLink({ icon: Icon, label, hasToolTip }: EventLinkProps) {
  const id = useRunSheetContext(({ session }) => session?.eventID);
  const path = eventEditPaths.getIdPath({ id: id ?? '' });
  return (
    id &&
    mayOpen(path) && (
      <CustomTooltipWrapper content={hasToolTip ? label : undefined}>
        <Link
          to={path}
          aria-label={label}
          className="grid size-6 place-items-center rounded-sm text-muted hover:bg-hover hover:text-strong"
        >
          <Icon size={14} aria-hidden />
        </Link>
      </CustomTooltipWrapper>
    )
  );
}
