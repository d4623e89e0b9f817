import { notNullish } from '../domain/guards.ts';
import { namesOf } from '../records/namesOf.ts';
import { CustomTooltipWrapper } from '../ui/CustomTooltipWrapper.tsx';

interface AssigneesProps {
  assignees?: readonly ({ name?: string | null } | null)[] | null;
  /** With more than `most` people, only so many names show. */
  most: number;
  shown: number;
  /** The word for a single one that doesn't show. */
  other: string;
}

/** Who is to do a job, in a narrow cell. */
export function Assignees({ assignees, most, shown, other }: AssigneesProps) {
  const names = namesOf(assignees?.filter(notNullish));
  const rest = names.length - shown;
  if (names.length <= most) return names.join(', ');
  return (
    // The names give way, not how many others there are.
    <CustomTooltipWrapper content={names.join('\n')} className="flex cursor-default gap-1">
      <span className="truncate">{names.slice(0, shown).join(', ')}</span>
      <i className="shrink-0 text-muted">
        +{rest} {rest === 1 ? other : 'others'}
      </i>
    </CustomTooltipWrapper>
  );
}
