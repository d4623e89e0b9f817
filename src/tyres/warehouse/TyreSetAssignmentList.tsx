import { useRef, useState } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { StyledPopup } from '../../ui/form/StyledPopup.tsx';
import { ChevronDown } from '../../ui/icons.ts';
import {
  type Assignment,
  type AssignmentKind,
  assignmentsOf,
  assignmentText,
  type WarehouseRow,
} from './warehouse-rows.ts';

interface TyreSetAssignmentListProps {
  row: WarehouseRow;
  kind: AssignmentKind;
  onPick: (assignment: Assignment) => void;
}

const titles = { season: 'Seasons', event: 'Events' };

/** The seasons or events that have the set; each can be picked, to take the set away from it. */
export function TyreSetAssignmentList({ row, kind, onPick }: TyreSetAssignmentListProps) {
  const [isOpen, setOpen] = useState(false);
  const opener = useRef<HTMLDivElement>(null);
  const assignments = assignmentsOf(row, kind);
  if (!assignments.length) return '-';

  const links = assignments.map((assignment) => (
    <button
      key={assignment._id}
      type="button"
      className="text-left whitespace-nowrap text-accent hover:underline"
      onClick={(event) => {
        event.stopPropagation();
        setOpen(false);
        onPick(assignment);
      }}
    >
      {assignmentText(assignment)}
    </button>
  ));
  return (
    <div ref={opener} className="flex h-6.5 items-center gap-1">
      {/* One line high: what doesn't fit in it goes to the next one, which doesn't show. */}
      <div className="flex h-6.5 min-w-0 flex-1 flex-wrap overflow-hidden leading-6.5">
        {links.map((link, index) => (
          <span key={link.key} className="whitespace-pre">
            {index > 0 && ', '}
            {link}
          </span>
        ))}
      </div>
      {links.length > 1 && (
        <IconButton
          icon={ChevronDown}
          small
          label={`All ${links.length} ${kind}s of ${row.name}`}
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
      )}
      <StyledPopup
        open={isOpen}
        floatingPositionRef={opener}
        title={titles[kind]}
        onClose={() => setOpen(false)}
        contentClassName="flex max-h-80 flex-col gap-1 overflow-y-auto"
      >
        {links}
      </StyledPopup>
    </div>
  );
}
