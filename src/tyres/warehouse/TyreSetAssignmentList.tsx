/*
 * Lists the seasons or events of a set as links on one line, and again in a popup if there is more
 * than one. Both places draw the same link elements, so a pick in either closes the popup and
 * hands the assignment to `onPick`. An observer on the line counts the entries that wrapped out of
 * sight, and the count stands beside the arrow that opens the popup.
 */
import { useRef, useState } from 'react';
import { notTwice } from '../../ui/doubleClick.ts';
import { StyledPopup } from '../../ui/form/StyledPopup.tsx';
import { ChevronDown } from '../../ui/icons.ts';
import {
  type Assignment,
  type AssignmentKind,
  assignmentsOf,
  assignmentText,
  carsText,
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
  const [hiddenCount, setHiddenCount] = useState(0);
  const opener = useRef<HTMLDivElement>(null);
  const assignments = assignmentsOf(row, kind);
  // Has to come after the hooks, or their order would change when the set gets its first
  // assignment.
  if (!assignments.length) return '-';

  const links = assignments.map((assignment) => (
    <button
      key={assignment._id}
      type="button"
      className="flex min-w-0 text-left whitespace-pre text-accent hover:underline"
      aria-label={assignmentText(assignment)}
      onClick={(event) => {
        // Keeps the click from the handlers of the elements around this list.
        event.stopPropagation();
        setOpen(false);
        onPick(assignment);
      }}
    >
      {/* The name is shortened sooner than the cars are. */}
      <span className="truncate">{assignment.name}</span>
      {carsText(assignment)}
    </button>
  ));
  return (
    <div ref={opener} className="flex h-6.5 items-center gap-1">
      {/* One line high: what doesn't fit in it goes to the next one, which doesn't show. */}
      <div
        ref={(line) => countHidden(line, setHiddenCount)}
        className="flex h-6.5 min-w-0 flex-1 flex-wrap overflow-hidden leading-6.5"
      >
        {links.map((link, index) => (
          <span key={link.key} className="flex max-w-full whitespace-pre">
            {index > 0 && ', '}
            {link}
          </span>
        ))}
      </div>
      {links.length > 1 && (
        <button
          type="button"
          aria-label={`All ${links.length} ${kind}s of ${row.name}`}
          aria-expanded={isOpen}
          className="flex shrink-0 items-center gap-1 text-muted hover:text-accent"
          onClick={notTwice(() => setOpen(!isOpen))}
        >
          {hiddenCount > 0 && `+${hiddenCount} more`}
          <ChevronDown size={12} aria-hidden />
        </button>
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

/** How many entries don't fit in their line, also when it gets another width. */
function countHidden(line: HTMLElement | null, tell: (count: number) => void) {
  // Without ResizeObserver the count stays 0, and the arrow is shown without a number.
  if (!line || !window.ResizeObserver) return;
  // An entry that wrapped starts at the bottom edge of the line or below it. If the line reaches
  // from 100 to 126 pixels, an entry at 100 is seen and one at 126 is hidden.
  const isHidden = (entry: Element) => entry.getBoundingClientRect().top >= line.getBoundingClientRect().bottom;
  const observer = new ResizeObserver(() => tell([...line.children].filter(isHidden).length));
  // An observer reports once soon after it begins, so the first count needs no call of its own.
  observer.observe(line);
  // React calls this when it lets go of the ref. The ref above is a new function at each render,
  // so the entries are counted again after a change of the list too. An unchanged count sets the
  // same state, which ends the circle of counting and rendering.
  return () => observer.disconnect();
}
