/*
 * Shows the cars of a bulletin as tabs and renders the panel of the selected one. The cars live in
 * the form's `carBop` array; beside them this component holds the chosen place, the place waiting
 * for a delete confirmation and the name of the input to focus next. Tab changes, page keys and
 * the add button go through `choose`, which can refuse to leave the current car. After a
 * successful move by page key or button, the layout effect puts the focus into the new panel.
 */
import { Tabs } from '@base-ui/react/tabs';
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { useFieldArray, useFormContext, useWatch } from 'react-hook-form';
import { Button, IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Info, Plus, X } from '../../ui/icons.ts';
import { isUnfinished } from '../../ui/isUnfinished.ts';
import { NavigationTabItem, noStop } from '../../ui/Tabs.tsx';
import { type BopValues, newCarBop } from '../record/bop-values.ts';
import { CarBopPanel } from './CarBopPanel.tsx';
import type { IsHighlightEditable } from './HighlightColourField.tsx';

/** The cars of a bulletin, one tab each */
export function CarBopTabs({ isHighlightEditable }: { isHighlightEditable: IsHighlightEditable }) {
  const { control } = useFormContext<BopValues>();
  const { append, fields, remove } = useFieldArray({ control, name: 'carBop' });
  const [chosen, setChosen] = useState(0);
  // Clamped on each render, so a place past the end falls back to the last car. Without cars it is
  // -1, for which `fields` holds nothing and no panel is rendered.
  const selected = Math.min(chosen, fields.length - 1);
  const [removed, setRemoved] = useState<number>();
  const add = useRef<HTMLButtonElement>(null);
  // The field to go on with once its car is shown, which is before the next letter
  const next = useRef<string>(undefined);
  const section = useRef<HTMLElement>(null);
  // Has no dependency list, because the wanted input exists only once the panel of the other car
  // is rendered. The ref is cleared after one attempt, so later renders leave the focus alone.
  useLayoutEffect(() => {
    if (!next.current) return;
    const field = section.current?.querySelector<HTMLInputElement>(`[name="${next.current}"]`);
    field?.focus();
    // As after a Tab: what is typed takes the place of the old value.
    field?.select();
    next.current = undefined;
  });

  /** A value that can't be read holds its car in sight. */
  function choose(place: number) {
    // The result tells callers whether the move was allowed; they append a car or set `next` only
    // if it was.
    const isLeft = !isUnfinished(section.current);
    if (isLeft) setChosen(place);
    return isLeft;
  }

  /** A bulletin is a table: the same value of the next car is one key away. */
  function changeCar(event: KeyboardEvent) {
    const step = { PageDown: 1, PageUp: -1 }[event.key];
    // `carBop.2.vCarMax` yields `vCarMax`. A deeper path such as `carBop.2.boost.0.speed` or a
    // target without a name doesn't match, and the key keeps its usual effect.
    const [, field] = /^carBop\.\d+\.(\w+)$/.exec((event.target as HTMLInputElement).name ?? '') ?? [];
    if (!step || !field) return;
    event.preventDefault();
    const place = selected + step;
    // Page Down on the last car leads to the add button. Page Up on the first gives place -1,
    // where `fields` has no entry, so nothing moves.
    if (place >= fields.length) add.current?.focus();
    if (fields[place] && choose(place)) next.current = `carBop.${place}.${field}`;
  }

  return (
    <section ref={section} aria-label="Car BOPs" className="flex flex-col gap-1 [--field-text:var(--text-base)]">
      <div className="flex items-center gap-2">
        <h3 className="text-md font-semibold text-strong">Car BOPs</h3>
        <Icon
          icon={Info}
          content="The order of the cars below is the order that they will be shown in the BoP tracker table based on the first selected session"
          className="text-muted"
        />
        <Button
          ref={add}
          condensed
          icon={Plus}
          toolTip="Add a new Car BoP"
          onClick={() => {
            if (!choose(fields.length)) return;
            append(newCarBop(), { shouldFocus: false });
            // `fields` is still the array of this render, so with two cars its length names the
            // new one, `carBop.2.carSpec`. The effect does the focusing, which is why `append` is
            // told not to.
            next.current = `carBop.${fields.length}.carSpec`;
          }}
        >
          Add Car BoP
        </Button>
        {fields.length > 1 && (
          <span className="ml-auto text-xs text-muted">Page Up and Page Down: the same value of another car</span>
        )}
      </div>
      <Tabs.Root value={selected} onValueChange={choose} onKeyDown={changeCar}>
        <Tabs.List activateOnFocus aria-label="Cars" className="flex flex-wrap border-b border-line">
          {fields.map(({ id }, place) => (
            <span key={id} className="flex items-center">
              <NavigationTabItem value={place} size="condensed" className="pr-1">
                <CarName place={place} />
              </NavigationTabItem>
              <IconButton
                small
                icon={X}
                label="Delete this Car BoP"
                // Of the others the keyboard would have to pass each on its way.
                tabIndex={place === selected ? 0 : -1}
                onClick={() => setRemoved(place)}
              />
            </span>
          ))}
        </Tabs.List>
        {fields[selected] && (
          <Tabs.Panel value={selected} {...noStop}>
            <CarBopPanel key={fields[selected].id} index={selected} isHighlightEditable={isHighlightEditable} />
          </Tabs.Panel>
        )}
      </Tabs.Root>
      <ModalConfirm
        title="Delete Car BoP"
        open={removed !== undefined}
        setOpen={() => setRemoved(undefined)}
        confirmButtonLabel="Delete"
        onConfirm={() => {
          remove(removed);
          // Cars behind the deleted one move up a place. With place 2 selected and place 0
          // deleted, the selection becomes 1 and shows the same car; deleting the selected car
          // itself shows its left neighbour, or the new first car.
          if (removed !== undefined && removed <= selected) setChosen(Math.max(0, selected - 1));
          setRemoved(undefined);
        }}
      >
        Are you sure you want to delete this Car BoP? This action cannot be undone.
      </ModalConfirm>
    </section>
  );
}

function CarName({ place }: { place: number }) {
  const { control } = useFormContext<BopValues>();
  // Watching here re-renders this label as the name is typed, not the tab list around it.
  return useWatch({ control, name: `carBop.${place}.carSpec` }) || `Car ${place + 1}`;
}
