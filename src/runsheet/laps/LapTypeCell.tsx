/*
 * Shows a lap's type as a select field that takes its choices and colours from the lap type config
 * of the table. The row gives the current type, and `useLapTable` gives the config and the writer.
 * A type that the loaded config doesn't know still shows its code, with a warning beside it. A
 * choice goes through `withLapType` into `writer.save`, so the new values are worked out from the
 * lap as the writer has it at that moment.
 */
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { lapTypeColours } from '../../runs/lap-types/LapTypeIcon.tsx';
import { defaultLapTypeIconMap } from '../../runs/lap-types/lap-type-config.ts';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { Icon } from '../../ui/Icon.tsx';
import { TriangleAlert } from '../../ui/icons.ts';
import { LapCellField, lapValuePath } from './LapCellField.tsx';
import { useLapTable } from './LapTableContext.ts';
import type { LapCellProps } from './lap-columns.tsx';
import { withLapType } from './lap-values.ts';

/** The type of a lap as a coloured code that can be changed. */
export function LapTypeCell({ row, rowKey, name }: LapCellProps) {
  const { runSheetID, block, isEditable, lapTypeConfig, isLapTypeConfigLoading, referenceLaptimes, writer } =
    useLapTable();
  const { lapType, NLapRunManual } = row;
  const entry = lapType && lapTypeConfig.get(lapType);
  // Has to wait for the config: until that is loaded it may lack entries for allowed types too,
  // and their laps would be marked as wrong for a moment.
  const isForeign = !!lapType && !entry && !isLapTypeConfigLoading;
  // The default code stands in while the config is loading and for foreign types, so the cell
  // doesn't look empty although the lap has a type.
  const code = lapType && (entry?.displayString ?? defaultLapTypeIconMap[lapType].displayString);
  // Without a config entry there is no colour, so a foreign type has only the error colour of its
  // text.
  const ground = block.showLapTypeColors && entry?.lapTypeColor;
  const colours = ground ? lapTypeColours(ground) : undefined;

  // A foreign type gets an option of its own, marked with exclamation marks. Without it the select
  // would hold a value that none of its options has.
  const options = () => (
    <>
      <option value="" />
      {isForeign && <option value={lapType}>{code} !!!</option>}
      {[...lapTypeConfig].map(([type, { displayString }]) => (
        <option key={type} value={type}>
          {displayString}
        </option>
      ))}
    </>
  );
  return (
    <CustomTooltipWrapper
      content={row.lapStartsAfterSessionEnd ? 'Lap starts after session finishes' : ''}
      className="block"
    >
      <span className="flex items-center gap-0.5">
        <LapCellField
          aria-label={name}
          runSheetID={runSheetID}
          type="select"
          currentServerValue={lapType ?? ''}
          shown={code ?? ''}
          options={options}
          disabled={!isEditable}
          textAlign="center"
          backgroundColour={colours?.backgroundColor}
          textColour={isForeign ? 'var(--color-error)' : colours?.color}
          quiet={!!row._id}
          className={cn(
            'my-0.5 h-[19px] w-11 leading-[19px] font-semibold',
            // The icon stands beside it.
            isForeign && 'w-[30px] [--field-padding:1px]',
          )}
          path={row._id && lapValuePath(row._id, 'lapType')}
          save={(value, typing) => {
            // The blank option clears the type, which is saved as null.
            const chosen = (value || null) as EnumLapType | null;
            // Only the row knows of a time that is typed and not yet saved.
            return writer.save(
              rowKey,
              (lap) => withLapType({ ...lap, NLapRunManual }, chosen, referenceLaptimes),
              typing,
            );
          }}
        />
        {isForeign && <Icon icon={TriangleAlert} className="text-error" contentElement={foreignHint} />}
      </span>
    </CustomTooltipWrapper>
  );
}

/**
 * Stands below the component that uses it, which works because it is read only on rendering, when
 * the module has been evaluated.
 */
const foreignHint = (
  <>
    Lap type is outside of race series lap type config!
    <br />
    <b>This can affect timing and mileage calculations!</b>
    <br />
    Please change the lap type to an allowed one
  </>
);
