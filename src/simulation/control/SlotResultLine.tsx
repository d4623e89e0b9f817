/*
 * Draws one result within a slot: colour button, eye for the plots, name with the air below it,
 * status button and a popup with details. What belongs to the result comes from the result, but
 * colour and visibility come from the slot's view of it, looked up by the result's id. Changes go
 * back to the store with that same id.
 */
import { textColor } from '../../analysis/tree/TraceColor.tsx';
import { TraceColorButton } from '../../analysis/tree/TraceColorButton.tsx';
import { returnSimNameFromSimResult } from '../../domain/names.ts';
import { convertUtcToLocalTime } from '../../domain/zones.ts';
import { IconButton } from '../../ui/Button.tsx';
import { ColorPicker } from '../../ui/ColorPicker.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { Eye, EyeOff } from '../../ui/icons.ts';
import { airText } from '../data/airText.ts';
import { useSimulationContext } from '../data/SimulationContext.tsx';
import type { SlotKind } from '../data/simulation-data.ts';
import { type AnySlot, colorIn, defaultColors, type SlotResult } from '../data/slots.ts';
import { PointerPopup, usePointerPopup } from './PointerPopup.tsx';
import { SimResultStatusButton } from './SimResultStatusButton.tsx';

type Props = { kind: SlotKind; index: number; slot: AnySlot; result: SlotResult };

/** A simulation result of a slot: its colour, whether plots show it, and what has become of it */
export function SlotResultLine({ kind, index, slot, result }: Props) {
  useClock();
  const { _id, simType, simulationDriveFile, updatedAt } = result;
  // Setup slots have no run sheet, so this is undefined for them, as it is until the run has been
  // read. The status button needs the run for its weather when it repeats a simulation.
  const run = useSimulationContext((data) => ('runSheetID' in slot ? data.runs[slot.runSheetID] : undefined));
  const setShowHideSimResult = useSimulationContext((data) => data.setShowHideSimResult);
  const updateSimResultColor = useSimulationContext((data) => data.updateSimResultColor);
  const popup = usePointerPopup();
  // A result without a view counts as hidden and as not coloured by hand.
  const view = slot.views?.[_id];
  const color = colorIn(slot, _id);
  // An undefined colour is passed on rather than ignored, so a picker that reports no choice still
  // reaches the store.
  const choose = (hex?: string) => updateSimResultColor(kind, index, _id, hex);
  // A missing or null flag counts as unchanged; an old result is struck through and explained in
  // the tooltip, yet can still be shown.
  const isOld = !!result.isCarSetupChanged;
  const air = airText(result);
  // Sixteen characters reach from the year to the minutes, so a text ending in "T14:30:05" ends in
  // " 14:30" here.
  const time = convertUtcToLocalTime(updatedAt).slice(0, 16).replace('T', ' ');
  // The name is derived from the type where there is one; otherwise an empty name falls through to
  // "Simulation", just as a missing one does. Spreading simType again hands over the narrowed,
  // non-null type.
  const name = simType ? returnSimNameFromSimResult({ ...result, simType }) : result.name || 'Simulation';
  return (
    <li className="flex min-h-6 items-center" onContextMenu={popup.openAtPointer}>
      <TraceColorButton color={color} isManual={!!view?.color} onChoose={choose} />
      <IconButton
        icon={view?.show ? Eye : EyeOff}
        label={`Show ${name}`}
        toolTip="Click to show/hide sim results for this run"
        aria-pressed={!!view?.show}
        className={cn(view?.show && 'text-accent')}
        onClick={() => setShowHideSimResult(_id, !view?.show)}
      />
      <div className="min-w-0 flex-1">
        <CustomTooltipWrapper
          content={isOld ? 'Setup changed after sim was run. Result might be outdated' : ''}
          className={cn('block cursor-default truncate', isOld && 'line-through')}
          style={textColor(color)}
        >
          {name}
        </CustomTooltipWrapper>
        {air && <p className="truncate text-xs text-muted">{air}</p>}
      </div>
      <SimResultStatusButton result={result} run={run} />
      <PointerPopup {...popup} title="Sim Result Color">
        <p>
          {[simType, time].filter(Boolean).join(' ')}
          {simulationDriveFile && ` | ${simulationDriveFile.name}`}
        </p>
        <ColorPicker
          label="Colour"
          currentColor={color}
          defaultColor={defaultColors[kind][index]}
          updateFunction={(chosen) => choose(chosen?.hex)}
        />
      </PointerPopup>
    </li>
  );
}
