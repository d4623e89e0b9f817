/*
 * Edits the map from parameter names to their identifiers, which is one whole field of the
 * configuration form. Parameters are added and removed here, while the identifiers of each are
 * edited by a ParameterAliasEditor that reports its new list back through changeIdentifiers.
 * Changes go into the form and not to the server; the text typed for a new parameter is local
 * until it is added.
 */
import { useCallback, useState } from 'react';
import { Button, IconButton } from '../../../ui/Button.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../../ui/grid/PlainTable.tsx';
import { Trash2 } from '../../../ui/icons.ts';
import { StyledInputSmall } from '../../../ui/StyledInputSmall.tsx';
import { onEnter } from '../../forms/onEnter.ts';
import { useNotAdded } from '../../forms/useNotAdded.ts';
import { useWholeField } from '../../forms/useWholeField.ts';
import type { Identifier, ParameterMap } from '../editor/config-record.ts';
import { ParameterAliasEditor } from './ParameterAliasEditor.tsx';
import { withoutParameter, withParameter } from './parameter-map.ts';

/** Under which names the channels of the database stand in the data of the cars. */
export function CarDataServiceChannelMapTab() {
  // Each change must return a new map and leave the old one as it is, since rows are redrawn by
  // comparing what they are given.
  const [map, change] = useWholeField<ParameterMap>('ParameterMap');
  const [typed, setTyped] = useState('');
  // The hook learns of text that is typed but not yet added, so that a save doesn't silently leave
  // it out.
  const input = useNotAdded(typed !== '');
  // One callback serves all rows, with the name as its argument. It stays the same as long as
  // change does, and the spread keeps the other lists as they are, so the memoised editors of the
  // other parameters needn't redraw.
  const changeIdentifiers = useCallback(
    (name: string, identifiers: Identifier[]) => change((map) => ({ ...map, [name]: identifiers })),
    [change],
  );
  const add = () => {
    // An existing name must not be added again, as that would replace its identifiers with an
    // empty list. Object.hasOwn looks at own keys alone, so a name such as toString isn't taken
    // for an existing one.
    if (!typed || Object.hasOwn(map, typed)) return;
    change((map) => withParameter(map, typed));
    // This comes after the check, so a refused name stays in the input, where it is marked and can
    // be corrected.
    setTyped('');
  };
  // The rows are sorted for display alone. Object.keys returns a fresh array, so sorting it leaves
  // the order of the map untouched, and a new parameter appears at its place in the alphabet.
  const names = Object.keys(map).sort((a, b) => a.localeCompare(b));
  return (
    <div className="max-w-224 pt-3">
      <Table_default>
        <TableHeader>
          <TableHeaderItem className="w-64">Parameter Name</TableHeaderItem>
          <TableHeaderItem>
            <span className="sr-only">Identifiers</span>
          </TableHeaderItem>
        </TableHeader>
        <TableBody>
          {names.map((name) => (
            <TableRow key={name}>
              <TableDataCell className="align-top">
                <span className="flex items-center gap-1 font-medium text-strong">
                  <IconButton
                    icon={Trash2}
                    label={`Remove ${name}`}
                    className="enabled:hover:text-error"
                    onClick={() => change((map) => withoutParameter(map, name))}
                  />
                  {name}
                </span>
              </TableDataCell>
              <TableDataCell>
                <ParameterAliasEditor name={name} identifiers={map[name]} onChange={changeIdentifiers} />
              </TableDataCell>
            </TableRow>
          ))}
          <TableRow>
            <TableDataCell colSpan={2}>
              <span className="flex items-center gap-2">
                Add parameter:
                <StyledInputSmall
                  ref={input}
                  aria-label="Parameter"
                  placeholder="Parameter"
                  className="w-56"
                  value={typed}
                  state={Object.hasOwn(map, typed) ? 'error' : 'idle'}
                  tooltip={Object.hasOwn(map, typed) ? 'This parameter exists already' : undefined}
                  onChange={({ currentTarget }) => setTyped(currentTarget.value)}
                  onKeyDown={onEnter(add)}
                />
                <Button condensed onClick={add}>
                  Add
                </Button>
              </span>
            </TableDataCell>
          </TableRow>
        </TableBody>
      </Table_default>
    </div>
  );
}
