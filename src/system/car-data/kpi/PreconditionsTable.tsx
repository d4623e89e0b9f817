/*
 * Lists the preconditions of the form and builds new ones from two operands and an operator. What
 * is being typed lives in local state and reaches the form as one finished text when it is added.
 * From then on a condition can be removed but not edited, because it is no longer kept in parts.
 */
import { useState } from 'react';
import { FILTER_OPERATOR_LIST } from '../../../analysis/plots/custom-filter.ts';
import { Button, IconButton } from '../../../ui/Button.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../../ui/grid/PlainTable.tsx';
import { Icon } from '../../../ui/Icon.tsx';
import { Info, Trash2 } from '../../../ui/icons.ts';
import { StyledInputSmall } from '../../../ui/StyledInputSmall.tsx';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import { onEnter } from '../../forms/onEnter.ts';
import { useNotAdded } from '../../forms/useNotAdded.ts';
import { useWholeField } from '../../forms/useWholeField.ts';
import { operandOf } from './kpi-entries.ts';

/**
 * Both the first state and the one after each addition. The operator is preset, so a condition
 * lacks nothing but its two sides.
 */
const nothing = { left: '', operator: FILTER_OPERATOR_LIST[0] as string, right: '' };

/** What a run must meet to count. */
export function PreconditionsTable() {
  const [conditions, change] = useWholeField<string[]>('Kpi.Preconditions');
  const [{ left, operator, right }, setTyped] = useState(nothing);
  // Told of a started condition as soon as either side holds a character, even a space. The ref it
  // gives goes to the left input.
  const input = useNotAdded(!!left || !!right);
  // Stricter than the test above: a side of spaces alone doesn't make a condition.
  const isWhole = !!left.trim() && !!right.trim();
  const add = () => {
    // The button is disabled for an incomplete condition, but Enter in an input calls this
    // function directly.
    if (!isWhole) return;
    // Each side is normalized first: " vCar.Run.Max " loses its outer spaces, and a number is
    // written anew by plainText. Single spaces then join the three parts into the text that is
    // stored.
    change((conditions) => [...conditions, `${operandOf(left)} ${operator} ${operandOf(right)}`]);
    // Puts the operator back to the first one too, and ends the state of having something not yet
    // added.
    setTyped(nothing);
  };
  // Called as a function and not used as a component. A component defined in here would be a new
  // type on each render, so React would mount the input again and the focus would be lost with
  // each key. In the change handler the computed key comes last, so it replaces one side and keeps
  // the other along with the operator.
  const operand = (side: 'left' | 'right', label: string, value: string) => (
    <StyledInputSmall
      ref={side === 'left' ? input : undefined}
      aria-label={label}
      className="w-48"
      value={value}
      onChange={({ currentTarget }) => setTyped({ left, operator, right, [side]: currentTarget.value })}
      onKeyDown={onEnter(add)}
    />
  );
  // An empty list shows its error text as a row of the table, above the inputs that can mend it.
  // Nothing in this table prevents saving without a condition.
  return (
    <Table_default>
      <TableHeader>
        <TableHeaderItem>
          <span className="flex items-center gap-1">
            Preconditions
            <Icon
              icon={Info}
              size={12}
              content="If this conditions fails, the run will be ignored in the analysis. For example vCar.Run.Max > 50 will remove all runs where the car did not exceed 50kph."
            />
          </span>
        </TableHeaderItem>
      </TableHeader>
      <TableBody>
        {!conditions.length && (
          <TableRow>
            <TableDataCell className="whitespace-pre-line text-error">
              {
                'You need to have at least one pre-condition.\n If you do not want to have one try setting vCar.Run.Max > 0.'
              }
            </TableDataCell>
          </TableRow>
        )}
        {conditions.map((condition, index) => (
          <TableRow key={index}>
            <TableDataCell>
              <span className="flex items-center gap-1">
                <IconButton
                  icon={Trash2}
                  label={`Remove ${condition}`}
                  className="enabled:hover:text-error"
                  onClick={() => change((conditions) => conditions.filter((one) => one !== condition))}
                />
                {condition}
              </span>
            </TableDataCell>
          </TableRow>
        ))}
        <TableRow>
          <TableDataCell>
            <span className="flex flex-wrap items-center gap-2">
              Add Precondition:
              {operand('left', 'Left operand', left)}
              <StyledSelectSmall
                aria-label="Operator"
                className="w-16"
                value={operator}
                onChange={({ currentTarget }) => setTyped({ left, operator: currentTarget.value, right })}
              >
                {FILTER_OPERATOR_LIST.map((sign) => (
                  <option key={sign}>{sign}</option>
                ))}
              </StyledSelectSmall>
              {operand('right', 'Right operand', right)}
              <Button condensed disabled={!isWhole} onClick={add}>
                Add
              </Button>
            </span>
          </TableDataCell>
        </TableRow>
      </TableBody>
    </Table_default>
  );
}
