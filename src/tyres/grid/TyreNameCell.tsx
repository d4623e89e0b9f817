/*
 * Draws the name of a row as a button that opens a popup with the actions for it, and for a set
 * also those of its filled corners. The actions come from the grid's context and are wrapped so
 * that they close the popup before they run. While the grid is editable, a set's name can be
 * changed there too, which goes out through saveSet. Keys pressed in the popup don't reach the
 * grid around it, except Escape.
 */
import { type KeyboardEvent, useRef, useState } from 'react';
import { corners } from '../../domain/corners.ts';
import { cn } from '../../ui/cn.ts';
import { notTwice } from '../../ui/doubleClick.ts';
import { FloatingPopup } from '../../ui/FloatingPopup.tsx';
import { CellInput } from '../../ui/grid/editing/CellInput.tsx';
import { type RowActions, TableActions } from '../../ui/grid/TableActions.tsx';
import { ChevronDown } from '../../ui/icons.ts';
import { getTyreName, SCRAP_MARKER } from '../fields/tyre-names.ts';
import type { TyreRecord } from '../fields/tyre-record.ts';
import type { TyreSaving } from './tyre-columns.tsx';
import { placeInSet } from './tyre-edits.ts';
import type { TyreGridRow } from './tyre-grid-row.ts';
import type { TyreGridContext } from './tyreCornerColumn.tsx';

/**
 * This cell calls the two lookups of actions only while its popup is open, and again at each
 * render of it, so they needn't be prepared for every row.
 */
interface NameContext extends TyreGridContext {
  saveSet: TyreSaving['saveSet'];
  actionsOfRow: (row: TyreGridRow) => RowActions;
  actionsOfCorner: (tyre: TyreRecord) => RowActions;
}

/** Says what the mark behind a name means. */
export function scrapMarkerTooltip(marker: string, isTyreSet: boolean) {
  // A marker that contains "2/4" gives count 2 and all 4. Without such a pair exec returns null,
  // the empty array leaves count undefined, and the texts below speak of the whole set or the one
  // tyre.
  const [, count, all] = /(\d+)\/(\d+)/.exec(marker) ?? [];
  if (count) return `${count} of ${all} tyres of the set are scrapped`;
  return isTyreSet ? 'All tyres of the set are scrapped' : 'The tyre is scrapped';
}

/**
 * A set is drawn as four circles, at the crossings of 3 and 9, and a single tyre as one circle at
 * 6, the middle of the box.
 */
const TyreRowIcon = ({ isTyreSet }: { isTyreSet: boolean }) => (
  <svg viewBox="0 0 12 12" className="size-3 shrink-0 fill-current text-muted" role="img">
    <title>{isTyreSet ? 'Tyre set' : 'Tyre'}</title>
    {(isTyreSet ? [3, 9] : [6]).flatMap((x) =>
      (isTyreSet ? [3, 9] : [6]).map((y) => <circle key={`${x} ${y}`} cx={x} cy={y} r={2} />),
    )}
  </svg>
);

const DisplayName = ({ name, isTyreSet }: { name: string; isTyreSet: boolean }) => {
  // The marker reaches from its first occurrence to the end of the name, so whatever follows
  // SCRAP_MARKER belongs to the part with the tooltip. A name without it is shown whole.
  const at = name.indexOf(SCRAP_MARKER);
  if (at < 0) return <span className="truncate">{name}</span>;
  const marker = name.slice(at);
  return (
    <span className="truncate">
      {name.slice(0, at)}
      <span title={scrapMarkerTooltip(marker, isTyreSet)}>{marker}</span>
    </span>
  );
};

/** An action often opens a dialog, which takes the place of the menu. */
const closingFirst = (actions: RowActions, close: () => void): RowActions =>
  Object.fromEntries(
    Object.entries(actions).map(([name, value]) => [
      name,
      typeof value === 'function'
        ? () => {
            // This order matters: close moves the focus to the cell's button, which after value()
            // could take it away from what the action has just opened.
            close();
            value();
          }
        : value,
    ]),
  );

/**
 * Without this the grid would take arrows, Tab or Enter in the popup as its own. Enter leaves only
 * an input; on a button it still presses that.
 */
function keepKeys(event: KeyboardEvent) {
  if (event.key !== 'Escape') event.stopPropagation();
  // Leaving the name saves it.
  if (event.key === 'Enter' && event.target instanceof HTMLInputElement) event.target.blur();
}

/**
 * React calls this ref with the element when the popup appears and with null when it goes. It has
 * to stay outside the component: a new function at each render would be called each time and pull
 * the focus back to the first field.
 */
const focusFirst = (menu: HTMLElement | null) => menu?.querySelector<HTMLElement>('input, button')?.focus();

/** The name of a set or a tyre, and behind it everything that can be done with it. */
export function TyreNameCell({ data: row, context }: { data?: TyreGridRow; context: NameContext }) {
  const [isOpen, setOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  // The hooks stand above this return because React needs them in the same order at each render,
  // with or without a row.
  if (!row) return null;
  const { isTyreSet, displayName } = row;
  const kind = isTyreSet ? 'Tyre set' : 'Tyre';
  const close = () => {
    // Before anything else opens: a dialog gives the focus back to where it was then.
    button.current?.focus();
    setOpen(false);
  };
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        className="flex h-full w-full items-center gap-2 text-left text-strong"
        onClick={notTwice(() => setOpen(!isOpen))}
      >
        <TyreRowIcon isTyreSet={isTyreSet} />
        <DisplayName name={displayName} isTyreSet={isTyreSet} />
        <ChevronDown size={12} className="ml-auto shrink-0 text-muted" aria-hidden />
      </button>
      {isOpen && (
        <FloatingPopup
          open
          floatingPositionRef={button}
          label={displayName.trim() || kind}
          className="px-3"
          onClickOutside={close}
        >
          {/* biome-ignore lint/a11y/noStaticElementInteractions: keeps its keys from the grid around it */}
          <div ref={focusFirst} onKeyDown={keepKeys}>
            {isTyreSet && context.isEditable && (
              <div className="flex items-center gap-2 py-1">
                <span className="text-muted">Name</span>
                <TyreSetNameInput row={row} context={context} />
              </div>
            )}
            <Line name={kind} actions={closingFirst(context.actionsOfRow(row), close)} row={row} isFirst />
            {isTyreSet &&
              corners.map((corner) => {
                // The tyre itself is given on as the row, so the actions of this line work on it
                // and not on the set. An empty corner has no line.
                const tyre = row[`tyre${corner}`];
                if (!tyre) return null;
                const actions = closingFirst(context.actionsOfCorner(tyre), close);
                return <Line key={corner} corner={corner} name={getTyreName(tyre)} actions={actions} row={tyre} />;
              })}
          </div>
        </FloatingPopup>
      )}
    </>
  );
}

function TyreSetNameInput({ row, context }: { row: TyreGridRow; context: NameContext }) {
  return (
    <CellInput
      place={placeInSet(row._id, 'name')}
      value={row.name}
      label="Name"
      minChars={20}
      onSave={(name) => {
        // A set without a name couldn't be found again.
        if (name) context.saveSet(row, { name: String(name) });
      }}
    />
  );
}

/**
 * Without a corner the line stands for the row itself. isFirst leaves out the border above and
 * mutes the name, which is then only the kind.
 */
interface LineProps {
  corner?: string;
  name: string;
  actions: RowActions;
  row: object;
  isFirst?: boolean;
}

const Line = ({ corner, name, actions, row, isFirst }: LineProps) => (
  <div className={cn('flex h-7 items-center gap-3', !isFirst && 'border-t border-line-soft')}>
    {corner && <span className="w-5 text-muted">{corner}</span>}
    <span className={cn('mr-auto', isFirst && 'text-muted')}>{name}</span>
    <TableActions value={actions} data={row} />
  </div>
);
