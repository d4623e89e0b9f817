/*
 * Offers a fixed list of x axes as radio buttons and puts the chosen one into the global axis
 * context. The panel has no state of its own: the tick follows the context, so it also shows a
 * choice made before the panel opened.
 */
import { Info } from '../../ui/icons.ts';
import { useToolTip } from '../../ui/useToolTip.tsx';
import type { GlobalXAxis } from './configWithGlobalOrLocalXAxis.ts';
import { useGlobalAxisContext } from './GlobalAxisContext.tsx';

const axis = (name: string, type: GlobalXAxis['type'], tooltip: string): GlobalXAxis => ({
  name,
  type,
  tooltip,
  gain: 1,
  offset: 0,
});

/**
 * Names have to differ, since they serve as React keys and decide which button is ticked.
 */
const axes = [
  axis('NLapConsecutive', 'DATA', 'Consecutive lap number'),
  axis('NLapRun', 'DATA', 'Lap number in run'),
  axis('NLapReset', 'DATA', 'Lap number in run. Consecutive runs between cars start at the same lap number.'),
  axis('NLapSession', 'DATA', 'Lap number in session'),
  axis('tDay', 'TIME', 'Time of day.'),
  axis('tDayReset', 'TIME', 'Time of day. Different dates are overlayed.'),
  axis('tDaySessionShift', 'TIME', 'Time of day. Session gaps are reduced to 15min.'),
  axis('tLapMax', 'DATA', 'Laptime'),
];

/** The x axis of all plots that have none of their own. */
export function GlobalXAxisPanel() {
  // The tick compares names, not objects, because an axis restored from storage is a different
  // object from the entry here. The whole entry is handed on, with its type, gain and offset.
  const { globalXAxis, setGlobalXAxis } = useGlobalAxisContext();
  return (
    <fieldset className="p-2">
      <legend className="float-left mb-1">Select default X Axis:</legend>
      <div className="clear-left">
        {axes.map((one) => (
          <div key={one.name} className="flex h-7 items-center gap-1.5">
            <label className="flex items-center gap-1.5">
              <input
                type="radio"
                checked={one.name === globalXAxis.name}
                onChange={() => setGlobalXAxis(one)}
                className="accent-accent-fill"
              />
              {one.name}
            </label>
            <Explanation text={one.tooltip} />
          </div>
        ))}
      </div>
    </fieldset>
  );
}

/**
 * A component of its own, because a hook can't be called inside the loop over the axes. Its button
 * stands outside the label, so a click on it doesn't choose the axis; the icon is hidden from
 * screen readers, which get the text from aria-label.
 */
function Explanation({ text }: { text?: string }) {
  const tip = useToolTip({ content: text, place: 'right' });
  return (
    <>
      <button type="button" aria-label={text} className="rounded-sm text-muted" {...tip.anchor}>
        <Info size={14} aria-hidden />
      </button>
      {tip.toolTip}
    </>
  );
}
