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
    <CustomTooltipWrapper content={names.join('\n')} className="cursor-default">
      {names.slice(0, shown).join(', ')}{' '}
      <i className="text-muted">
        +{rest} {rest === 1 ? other : 'others'}
      </i>
    </CustomTooltipWrapper>
  );
}
