import { createContext, type ReactNode, use, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { whenPersonChanges } from '../api/cacheOwner.ts';
import { serverName } from './base/exchangeChoices.ts';
import { getUserID } from './base/loginChecks.ts';
import { config_default } from './base/settings.ts';
import { defaultSelection, type Selection } from './selection.ts';

export { defaultSelection, type Selection };

type SelectionState = {
  selection: Selection;
  /** Lays the fields over the current selection; null clears one. */
  updateSelection: (fields: Partial<Selection>) => void;
};

export const SelectionContext = createContext<SelectionState>({
  selection: defaultSelection,
  updateSelection() {},
});

/** The selection of the nearest provider. */
export const useSelection = () => use(SelectionContext);

const currentServer = () => serverName(config_default.get('api.address'));

/** Two windows may show two cars: after a reload each has its own again, and a new one what was chosen last. */
function ownChoice(key: string) {
  try {
    return JSON.parse(sessionStorage.getItem(key) ?? 'null');
  } catch {
    return null;
  }
}

interface Chosen extends Partial<Record<keyof Selection, unknown>> {
  server?: string;
  person?: string;
}

/** Ids mean something on their own server only, and another person has chosen something else. */
const isOwn = ({ server, person }: Chosen) =>
  (server === undefined || serverName(server) === currentServer()) && (person === undefined || person === getUserID());

const isID = (value: unknown) => typeof value === 'number' || (typeof value === 'string' && value !== '');

function read(key: string): Selection {
  const stored = [ownChoice(key), config_default.get(key)].find((chosen) => chosen && isOwn(chosen));
  if (!stored) return defaultSelection;
  const ids = Object.fromEntries(
    Object.keys(defaultSelection).map((name) => [name, isID(stored[name]) ? stored[name] : null]),
  );
  return { ...defaultSelection, ...ids, runSheetID: null };
}

function store(key: string, { runSheetID, ...selection }: Selection) {
  const ids = Object.fromEntries(Object.entries(selection).map(([name, id]) => [name, id ?? '']));
  const choice = { ...ids, runSheetID: null, server: currentServer(), person: getUserID() };
  sessionStorage.setItem(key, JSON.stringify(choice));
  config_default.set(key, choice);
}

type SelectionContextProviderProps = { secondary?: boolean; children: ReactNode };

export function SelectionContextProvider({ secondary = false, children }: SelectionContextProviderProps) {
  const key = secondary ? 'runsheet.secondarySelections' : 'runsheet.mainviewSelections';
  const [selection, setSelection] = useState(() => read(key));
  // The newest one, also between two updates before the next drawing.
  const current = useRef(selection);

  const updateSelection = useCallback(
    (fields: Partial<Selection>) => {
      current.current = { ...current.current, ...fields };
      setSelection(current.current);
      store(key, current.current);
    },
    [key],
  );

  useEffect(
    () =>
      whenPersonChanges(() => {
        current.current = read(key);
        setSelection(current.current);
      }),
    [key],
  );

  const state = useMemo(() => ({ selection, updateSelection }), [selection, updateSelection]);
  return <SelectionContext value={state}>{children}</SelectionContext>;
}
