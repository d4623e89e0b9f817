/*
 * Shows the identifiers of one parameter and the inputs for a new one. The typed texts are local
 * state; newIdentifier turns them into an identifier or refuses them, and only a finished list
 * goes up through onChange. The component never changes the list it was given, so its parent stays
 * the owner.
 */
import { memo, useState } from 'react';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { Trash2 } from '../../../ui/icons.ts';
import { StyledInputSmall } from '../../../ui/StyledInputSmall.tsx';
import { onEnter } from '../../forms/onEnter.ts';
import { useNotAdded } from '../../forms/useNotAdded.ts';
import type { Identifier } from '../editor/config-record.ts';
import { newIdentifier, type TypedIdentifier, typedFactor } from './parameter-map.ts';

/**
 * The empty state, used at the start and again after each add.
 */
const nothing: TypedIdentifier = { name: '', gain: '', offset: '' };

/**
 * The field names match the keys of TypedIdentifier, so one loop can draw, read and write all
 * three inputs.
 */
const inputs = [
  ['name', 'Add Identifier'],
  ['gain', 'Gain'],
  ['offset', 'Offset'],
] as const;

/**
 * The inputs and the rows below share these columns, which keeps the gains and offsets aligned.
 */
const row = 'grid grid-cols-[minmax(8rem,14rem)_6.5rem_6.5rem_auto] items-center justify-start gap-1';

/**
 * Tells why a gain or an offset can't be used: 'two' gives the message, while '1,5' and an empty
 * text pass. The 0 is there only because an empty text must count as some number. A name isn't
 * judged here.
 */
const refusalOf = (field: keyof TypedIdentifier, text: string) =>
  field !== 'name' && Number.isNaN(typedFactor(text, 0)) ? 'Not a number' : undefined;

/**
 * The name is handed back to onChange, so that a parent can pass the same function to all its
 * editors.
 */
type ParameterAliasEditorProps = {
  name: string;
  identifiers: Identifier[];
  onChange: (name: string, identifiers: Identifier[]) => void;
};

/** The identifiers of one parameter. A map has hundreds of them, so that each redraws for its own alone. */
export const ParameterAliasEditor = memo(({ name, identifiers, onChange }: ParameterAliasEditorProps) => {
  const [typed, setTyped] = useState(nothing);
  // A lone gain or offset counts as not added too, even if no name is typed.
  const input = useNotAdded(Object.values(typed).some(Boolean));
  const add = () => {
    const identifier = newIdentifier(typed, identifiers);
    // Nothing is cleared on a refusal, so the user can correct the texts.
    if (!identifier) return;
    onChange(name, [...identifiers, identifier]);
    setTyped(nothing);
  };
  // Rows are keyed and removed by name, which relies on names being unique within a parameter;
  // newIdentifier sees to that by refusing one that is taken.
  return (
    <div className="flex flex-col gap-1">
      <span className={row}>
        {inputs.map(([field, placeholder]) => (
          <StyledInputSmall
            key={field}
            ref={field === 'name' ? input : undefined}
            placeholder={placeholder}
            aria-label={`${placeholder} of ${name}`}
            value={typed[field]}
            state={refusalOf(field, typed[field]) ? 'error' : 'idle'}
            tooltip={refusalOf(field, typed[field])}
            onChange={({ currentTarget }) => setTyped({ ...typed, [field]: currentTarget.value })}
            onKeyDown={onEnter(add)}
          />
        ))}
        <Button condensed onClick={add}>
          Add
        </Button>
      </span>
      {identifiers.map((identifier) => (
        <div key={identifier.name} className={row}>
          <span className="flex items-center gap-1">
            <IconButton
              icon={Trash2}
              label={`Remove ${identifier.name}`}
              className="enabled:hover:text-error"
              onClick={() =>
                onChange(
                  name,
                  identifiers.filter((one) => one.name !== identifier.name),
                )
              }
            />
            <span className="truncate" title={identifier.name}>
              {identifier.name}
            </span>
          </span>
          <span className="text-muted">Gain: {identifier.gain}</span>
          <span className="text-muted">Offset: {identifier.offset}</span>
        </div>
      ))}
    </div>
  );
});
