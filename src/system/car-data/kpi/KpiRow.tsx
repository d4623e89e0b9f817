/*
 * Draws one KPI with a check box for each pair of scope and statistic. It keeps no ticks of its
 * own: they come in as one text, and a click reports the full entry to the parent, whose new list
 * brings the new text back. Until the row has been near the view, a block of fixed height stands
 * in for the boxes.
 */
import { memo } from 'react';
import { IconButton } from '../../../ui/Button.tsx';
import { Trash2 } from '../../../ui/icons.ts';
import { StyledCheckBox } from '../../../ui/StyledCheckBox.tsx';
import { useVisibleOnce } from '../../../ui/useVisibleOnce.ts';
import { scopes, statistics } from './kpi-entries.ts';

type KpiRowProps = {
  /**
   * The part of an entry before its first point. It is put in front again when a box is toggled.
   */
  name: string;
  /** "Run.Max Lap.Mean": a text, so that a row redraws for its own boxes alone. */
  ticked: string;
  /**
   * Gets a whole entry such as "vCar.Run.Max", while onRemove gets the bare name.
   */
  onToggle: (entry: string) => void;
  onRemove: (name: string) => void;
};

/** px of a row, so that nothing moves when its boxes come */
const HEIGHT = 'h-36';

/**
 * The memo compares props one by one, so the parent must pass the same callbacks on each render
 * for it to help.
 */
export const KpiRow = memo(({ name, ticked, onToggle, onRemove }: KpiRowProps) => {
  // Each has 48 boxes, and a configuration may have a hundred KPIs.
  const [isVisible, ref] = useVisibleOnce(200, 600);
  // Whole pieces are compared, since a search in the text would tick Run.Mean for "Run.Mean0". The
  // placeholder of a new KPI matches no box, so its row starts without ticks.
  const isTicked = new Set(ticked.split(' '));
  return (
    <tr ref={ref} className="bg-page hover:bg-surface">
      <td className="px-2 py-1 align-top">
        <span className="flex items-center gap-1 font-medium wrap-anywhere text-strong">
          <IconButton
            icon={Trash2}
            label={`Remove ${name}`}
            className="enabled:hover:text-error"
            onClick={() => onRemove(name)}
          />
          {name}
        </span>
      </td>
      <td className="px-2 py-1">
        {isVisible ? (
          scopes.map((scope) => (
            <fieldset key={scope} aria-label={`${name} ${scope}`} className="flex gap-2">
              <b className="w-10 shrink-0 pt-1 font-medium text-muted">{scope}:</b>
              <span className="grid flex-1 grid-cols-[repeat(auto-fill,minmax(90px,1fr))]">
                {statistics.map((statistic) => (
                  <StyledCheckBox
                    key={statistic}
                    label={statistic}
                    checked={isTicked.has(`${scope}.${statistic}`)}
                    onChange={() => onToggle(`${name}.${scope}.${statistic}`)}
                  />
                ))}
              </span>
            </fieldset>
          ))
        ) : (
          <div className={HEIGHT} />
        )}
      </td>
    </tr>
  );
});
