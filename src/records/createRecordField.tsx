import { useMemo } from 'react';
import { saveValue, saveValues, useOpenValue } from '../api/edits/edits.ts';
import { type Kind, kinds } from '../api/edits/kinds.ts';
import { type Path, pathOf, valueAt } from '../api/edits/record-path.ts';
import type { ServerValue } from '../domain/values.ts';
import { BaseFieldErrorBoundary } from '../ui/live-field/BaseFieldErrorBoundary.tsx';
import type { RawBaseFieldProps } from '../ui/live-field/RawBaseField.tsx';
import type { SaveValue } from '../ui/live-field/useFieldEdit.ts';
import { draftAt } from './draftAt.ts';
import { useDescription } from './useDescription.ts';

/** Where the fields find their record. `createLive` makes such views. */
interface Source<View> {
  kind: Kind;
  /** The query that reads the record, where several do. */
  queryOf?: (view: View) => string;
  /** Begins the test id of each field; its name follows. */
  testid: string;
  /** Gives one value of the view around the field, which redraws only when that changes. */
  useView: <Value>(select: (view: View) => Value) => Value;
  recordOf: (view: View) => { _id?: string | null } | null | undefined;
  isEditable: (view: View) => boolean;
}

export type RecordFieldProps = Omit<
  RawBaseFieldProps,
  'currentServerValue' | 'updateValueOnServer' | 'valueSourceId' | 'waiting'
> & {
  /**
   * Where the value stands in the record: "weather.TAir", "tyreFL.TTyreSurface[1]", or by what an entry holds:
   * "consumptions[trackLayoutID=7].fuelRequired.pushLap".
   */
  name: string;
  /** Where it stands, if the name alone doesn't tell. Always the same object for the same place. */
  path?: Path;
  /** A map above `name` that the server takes only whole. Lists are known by their brackets. */
  groupPath?: string;
  /** The same for a map that loses its empty entries, and is itself empty when none is left. */
  keepObject?: string;
  /** For a value that shows in another form than it is stored in. An entry that gives nothing to store is refused. */
  converter?: {
    fromServer?: (stored: ServerValue) => ServerValue;
    toServer?: (entered: ServerValue, stored: ServerValue) => ServerValue;
  };
  /**
   * What another choice makes meaningless, by its names, and what is left of it: the models of another maker. It is saved
   * together with the choice.
   */
  below?: (chosen: ServerValue) => Readonly<Record<string, ServerValue>>;
  /** The server carries the value on to later records. */
  isForwarded?: boolean;
  /** Told of a value that goes to the server. What it gives back is called when the server has it. */
  onSave?: (value: ServerValue) => (() => void) | undefined;
};

/**
 * Makes the field of a kind of record: one value of the record around it, which saves itself, outlives a lost connection
 * and redraws only when this value changes.
 */
export function createRecordField<View>({ kind, queryOf, testid, useView, recordOf, isEditable }: Source<View>) {
  const { groups } = kinds[kind];
  return function RecordField({
    name,
    path: givenPath,
    groupPath,
    keepObject,
    converter,
    below,
    isForwarded,
    onSave,
    disabled,
    testid: ownTestid = `${testid}-${name}`,
    ...rest
  }: RecordFieldProps) {
    const path = useMemo(
      () => givenPath ?? (keepObject ? pathOf(name, keepObject, '$filled') : pathOf(name, groupPath, groups)),
      [name, givenPath, groupPath, keepObject],
    );
    const id = useView((view) => recordOf(view)?._id);
    const stored = useView((view) => valueAt(recordOf(view), path));
    const view = useView((view) => queryOf?.(view));
    const mayEdit = useView(isEditable);
    const place = useMemo(() => path.join('.'), [path]);
    const open = useOpenValue(kind, id ?? '', place);
    useDescription(open, rest);
    const shown = (value: ServerValue) =>
      converter?.fromServer && value !== undefined ? converter.fromServer(value) : value;
    const value = shown(stored);

    const save: SaveValue = (typed, { onSuccess, onError, typing: { format, ...words } }) => {
      const toStore = converter?.toServer ? converter.toServer(typed, stored) : typed;
      if (toStore === undefined) return onError();
      if (!id) return;
      const saved = onSave?.(toStore);
      // It may take until the server is back. The field shows that it is on its way, and the person goes on.
      // What is stored in another form, nobody but the field can read.
      const typing = { ...words, ...(!converter?.fromServer && { format }), view, isForwarded };
      const lower = Object.entries(below?.(toStore) ?? {}).map(
        ([name, value]) => [pathOf(name, undefined, groups), value] as const,
      );
      const saving = lower.length
        ? saveValues(kind, id, [[path, toStore], ...lower], { ...typing, together: true })
        : // What shows may only stand in for a missing value: if that is stored meanwhile, nobody else has typed it.
          saveValue(kind, id, path, toStore, { ...typing, over: stored });
      // What was refused stays in the queue, and by `open` the field shows it: also on another screen, or after a reload.
      saving.then(onSuccess, onSuccess);
      if (saved) saving.then(saved, () => {});
    };
    // Half a number is none.
    const isText = !rest.typedUnit && !converter && ['text', 'textarea'].includes(rest.type ?? 'text');
    return (
      <BaseFieldErrorBoundary
        {...rest}
        keepDraft={isText && id ? draftAt(kind, id, path, view) : undefined}
        currentServerValue={value === undefined ? '' : value}
        updateValueOnServer={save}
        waiting={open && { ...open, value: shown(open.value) }}
        valueSourceId={id}
        disabled={disabled ?? !mayEdit}
        testid={ownTestid}
      />
    );
  };
}
