/*
 * Shows the differences of a setup as groups that fold. The changes and the chassis specification
 * come from the setup context, listSetupChanges turns them into readable lines by group, and a
 * group draws its lines either joined in one row or as a list. In the list, a line whose field is
 * on the sheet becomes a button that leads there.
 */
import { useMemo, useState } from 'react';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { NamedPart } from '../NamedPart.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { useWayToField } from './FieldPlaces.tsx';
import { type ChangeGroup, type ListedChange, listSetupChanges } from './listSetupChanges.ts';

/** What is different on the car from the run before, or from the setup that it is compared with. */
export function ChangeList() {
  const changes = useSetupFlexContext((view) => view.changes);
  const chassisSpec = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec);
  const hasCompared = useSetupFlexContext(({ compareCarSetup }) => !!compareCarSetup);
  const groups = useMemo(() => listSetupChanges(changes, chassisSpec), [changes, chassisSpec]);
  // Counts the lines that are left after hidden and filtered changes are dropped, so the list can
  // say that nothing is different although the context holds changes.
  const count = groups.reduce((sum, group) => sum + group.changes.length, 0);
  return (
    <NamedPart name="Changes:" count={count}>
      {!count && (
        <p className="text-xs text-muted">
          {hasCompared ? 'Nothing is different.' : 'There is no setup before this one.'}
        </p>
      )}
      {groups.map(({ name, changes }) => (
        <ChangeListGroup key={name} parentName={name} changes={changes} />
      ))}
    </NamedPart>
  );
}

type ChangeListGroupProps = { parentName: string; changes: ChangeGroup['changes'] };

/**
 * An empty `current` means a deletion, as in "hRide 54.000 mm → deleted". A change of a key
 * without dots has an empty name, and the trim removes the space which that leaves in front.
 */
const changeText = ({ name, prev, current }: ListedChange) => `${name} ${prev} → ${current || 'deleted'}`.trim();

/** The changes of one part of the car. Closed, it says them in one line. */
export function ChangeListGroup({ parentName, changes }: ChangeListGroupProps) {
  // Groups are keyed by their name, so an open one stays open when its changes are updated.
  const [isOpen, setOpen] = useState(false);
  return (
    <div className="text-xs">
      <FoldButton isOpen={isOpen} setOpen={setOpen} className="w-full">
        <span className="shrink-0 font-medium text-strong">{parentName}</span>
        {!isOpen && (
          <span className="min-w-0 truncate text-muted print:whitespace-normal">
            {changes.map(changeText).join(', ')}
          </span>
        )}
      </FoldButton>
      {isOpen && (
        <ul className="pl-5">
          {changes.map((change) => (
            <Change key={change.fieldKey} change={change} />
          ))}
        </ul>
      )}
    </div>
  );
}

function Change({ change: { name, prev, current, fieldKey } }: { change: ListedChange }) {
  // The hook runs on each render, but the returned function moves nothing until the click. It is
  // undefined where no provider is around or no field shows the value, and the line is then plain
  // text.
  const goToField = useWayToField()(fieldKey);
  const text = (
    <>
      {name && `${name}: `}
      {prev} {'->'} {current || <i>value deleted</i>}
    </>
  );
  return (
    <li className="min-h-5 wrap-anywhere">
      {goToField ? (
        <button type="button" onClick={goToField} className="text-left hover:underline">
          {text}
        </button>
      ) : (
        text
      )}
    </li>
  );
}
