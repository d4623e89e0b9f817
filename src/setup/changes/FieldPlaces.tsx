import { createContext, type ReactNode, use, useMemo, useRef } from 'react';
import { flushSync } from 'react-dom';
import { changeKeyOf } from '../flex/FlexSetupSheetField.tsx';
import type { LayoutBlock } from '../flex/layout-field.ts';
import { useTabSelections } from '../flex/useBlockTabSelection.ts';
import { useLatestSetup } from '../runtime/SetupContext.tsx';
import { type FieldPlace, findFieldPlace, placesOf } from './field-places.ts';

/** Gives the way to the field of a value, if the sheet around shows it. */
const FieldPlaces = createContext<(key: string) => (() => void) | undefined>(() => undefined);

export const useWayToField = () => use(FieldPlaces);

const controls = ':is(input, select, textarea, button):not(:disabled)';

/** Begins the name of every field of a setup. */
const prefix = 'setupsheetfield-';

function moveTo(field: HTMLElement) {
  field.scrollIntoView({ block: 'center' });
  const control = field.matches(controls) ? field : field.querySelector<HTMLElement>(controls);
  // What can't be edited is looked at, too.
  if (!control) field.tabIndex = -1;
  (control ?? field).focus({ preventScroll: true, focusVisible: true } as FocusOptions);
}

interface FieldPlacesProviderProps {
  /** Of the layout that is shown inside. */
  blocks?: readonly (LayoutBlock | null)[] | null;
  children: ReactNode;
}

/** Leads from what names a value to the field that shows it, also on a tab that isn't open. */
export function FieldPlacesProvider({ blocks, children }: FieldPlacesProviderProps) {
  const sheet = useRef<HTMLDivElement>(null);
  const latest = useLatestSetup();
  const [, setTabs] = useTabSelections('SETUPSHEET');
  const wayTo = useMemo(() => {
    const places = placesOf(blocks ?? []);
    const show = (key: string, { fieldKey, blockID, tab }: FieldPlace) => {
      if (blockID !== undefined) flushSync(() => setTabs((now) => ({ ...now, [blockID]: tab })));
      const fields = [...(sheet.current?.querySelectorAll<HTMLElement>(`[data-testid^="${prefix}"]`) ?? [])];
      const { carSetup } = latest();
      const find = (isMeant: (key: string) => boolean) =>
        fields.find((one) => isMeant(changeKeyOf(one.dataset.testid?.slice(prefix.length) ?? '', carSetup)));
      const entry = /.*\.\d+\./.exec(key)?.[0];
      const field =
        find((shown) => shown === key) ??
        // The number and the name of a position are one choice.
        (entry && find((shown) => shown.startsWith(entry))) ??
        sheet.current?.querySelector<HTMLElement>(`[data-field-key="${CSS.escape(fieldKey)}"]`);
      if (field) moveTo(field);
    };
    return (key: string) => {
      const place = findFieldPlace(places, key);
      return place && (() => show(key, place));
    };
  }, [blocks, setTabs, latest]);
  return (
    <FieldPlaces value={wayTo}>
      <div ref={sheet}>{children}</div>
    </FieldPlaces>
  );
}
