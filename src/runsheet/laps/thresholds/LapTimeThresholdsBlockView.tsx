/*
 * Shows the lap time bands of the open run sheet as rows of a time field and a lap type select,
 * with a toolbar above them when the sheet can be edited. The bands, the draft over them and the
 * saving come from one call of useThresholds, whose result the rows and the toolbar share. A row
 * hands back a whole new list in which its own band is replaced, and that list is saved at once.
 * The time field looks at the outcome of its save, while the select lets it go. Only the question
 * before applying to a session has state of its own here.
 */
import { useState } from 'react';
import type { EnumLapType } from '../../../api/generated/enumerations/EnumLapType.ts';
import { lapTypesByPit } from '../../../domain/lap-types.ts';
import { useRunSheetContext } from '../../../runs/data/RunSheetContext.tsx';
import { LapTypeIcon } from '../../../runs/lap-types/LapTypeIcon.tsx';
import type { LapTypeConfig } from '../../../runs/lap-types/lap-type-config.ts';
import { useLapTypeConfig } from '../../../runs/lap-types/useLapTypeConfig.ts';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { ModalConfirm } from '../../../ui/dialog/ModalConfirm.tsx';
import { Copy, Minus, Plus, Timer } from '../../../ui/icons.ts';
import { RawBaseField } from '../../../ui/live-field/RawBaseField.tsx';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { RunSheetBlockContainer } from '../../blocks/RunSheetBlockContainer.tsx';
import { type BlockOf, isOpenAtFirst } from '../../blocks/run-sheet-style.ts';
import type { Band } from './threshold-bands.ts';
import { useThresholds } from './useThresholds.ts';

/** Lap times below which a lap gets a type. */
export function LapTimeThresholdsBlockView({ block }: { block: BlockOf<'LapTimeThresholdsBlock'> }) {
  // Until the run sheet is there, the block shows its title and no bands, so useThresholds is
  // never called without an ID.
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  return (
    <RunSheetBlockContainer title="Lap Type Thresholds" defaultOpenState={isOpenAtFirst(block)}>
      {/* With another run sheet nothing that was edited for this one remains. */}
      {runSheetID && <Thresholds key={runSheetID} runSheetID={runSheetID} />}
    </RunSheetBlockContainer>
  );
}

/**
 * The draft, the refs and the last save in useThresholds belong to one mounted instance and aren't
 * reset when runSheetID changes. The key set by the parent does that, by mounting this component
 * anew.
 */
function Thresholds({ runSheetID }: { runSheetID: string }) {
  const raceSeriesID = useRunSheetContext(({ runSheet }) => runSheet?.session?.event?.season?.raceSeries?._id) ?? null;
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const { lapTypeConfig, isLoading } = useLapTypeConfig(raceSeriesID);
  // Types in lapTypesByPit are not offered for a band. The list also reaches bandsOf, where it
  // decides what a run sheet without stored bands starts with: if PUSH is missing here, the first
  // of the three starting rows has a blank lap type.
  const lapTypes = [...lapTypeConfig.keys()].filter((type) => !lapTypesByPit.includes(type));
  const thresholds = useThresholds(runSheetID, lapTypes);
  const { bands, editAndSave, repairs } = thresholds;

  return (
    <div className="flex flex-col gap-1 px-2 pb-2">
      {isEditable && <Toolbar {...thresholds} />}
      {bands.map((band, place) => {
        // with() copies the list and leaves bands as it is. The new identity matters, because
        // useThresholds compares lists by reference to tell one edit from the next. With bounds
        // '90' and '100', typing 92 into the first row sends '92' and '100'.
        const change = (part: Partial<Band>) => editAndSave(bands.with(place, { ...band, ...part }));
        return (
          // A band is its place. After a save that makes good a refused one, no field is to stay red.
          <div key={`${place} ${repairs}`} className="flex items-center gap-2">
            <Timer size={14} className="shrink-0 text-muted" aria-hidden />
            <RawBaseField
              type="time"
              aria-label={`Lap time of band ${place + 1}`}
              tooltip="[sec] or [min:sec]"
              textAlign="left"
              className="w-28"
              disabled={!isEditable}
              valueSourceId={runSheetID}
              currentServerValue={band.upperBound === '' ? '' : Number(band.upperBound)}
              updateValueOnServer={async (value, { onSuccess, onError }) => {
                // A band holds its bound as text, so 92.5 becomes '92.5' and a missing value
                // becomes ''. A refused save doesn't throw here but resolves as 'failed', which is
                // why the outcome has to be compared.
                const outcome = await change({ upperBound: `${value ?? ''}` });
                // An incomplete list keeps the value, and says itself that it isn't saved.
                if (outcome === 'failed') onError();
                else onSuccess();
              }}
            />
            <StyledSelectSmall
              aria-label={`Lap type of band ${place + 1}`}
              className="w-40"
              disabled={!isEditable}
              value={band.lapType}
              onChoose={(lapType) => void change({ lapType: lapType as EnumLapType })}
            >
              <option value="" disabled>
                Lap type
              </option>
              {band.lapType && !lapTypes.includes(band.lapType) && (
                <option value={band.lapType}>{isLoading ? band.lapType : `${band.lapType} (not configured)`}</option>
              )}
              <LapTypeOptions lapTypes={lapTypes} config={lapTypeConfig} />
            </StyledSelectSmall>
            {band.lapType && !isLoading && (
              <LapTypeIcon lapType={band.lapType} raceSeriesID={raceSeriesID} showToolTip />
            )}
          </div>
        );
      })}
      {thresholds.isIncomplete && (
        <WarningMessage
          level="neutral"
          condensed
          classNames="mx-0"
          text="Fill in all fields to save the laptime thresholds."
        />
      )}
    </div>
  );
}

/**
 * The label falls back to the type itself where the configured name is missing or empty. The value
 * is the type in both cases, so a changed name doesn't affect stored bands.
 */
const LapTypeOptions = ({ lapTypes, config }: { lapTypes: readonly EnumLapType[]; config: LapTypeConfig }) =>
  lapTypes.map((type) => (
    <option key={type} value={type}>
      {config.get(type)?.name || type}
    </option>
  ));

type ToolbarProps = ReturnType<typeof useThresholds>;

/**
 * Adding a band only edits the draft, since a band without a lap type makes a list with bounds
 * incomplete. Removing one saves at once, because the shorter list may be complete: PUSH '90',
 * PREP '' and a blank band can't be saved, but the first two can, as the last band needs no bound.
 */
function Toolbar({ bands, edit, editAndSave, applyTo, copyFromPrevious, isApplying }: ToolbarProps) {
  const [isAsking, setIsAsking] = useState(false);
  // copyFromPrevious returns at once without this ID, so the button would do nothing.
  const hasPrevious = useRunSheetContext(({ runSheet }) => !!runSheet?.prevRunSheetID);
  return (
    <div className="flex flex-wrap items-center gap-1">
      <Button condensed disabled={isApplying} isLoading={isApplying} onClick={() => applyTo('RUN')}>
        Apply run
      </Button>
      <Button condensed disabled={isApplying} isLoading={isApplying} onClick={() => setIsAsking(true)}>
        Apply session
      </Button>
      <span className="w-2" />
      <IconButton icon={Plus} label="Add a band" onClick={() => edit([...bands, { lapType: '', upperBound: '' }])} />
      <IconButton
        icon={Minus}
        label="Remove the last band"
        disabled={bands.length < 2}
        onClick={() => void editAndSave(bands.slice(0, -1))}
      />
      {hasPrevious && (
        <IconButton icon={Copy} label="Copy laptime thresholds from previous run" onClick={copyFromPrevious} />
      )}
      <ModalConfirm
        open={isAsking}
        setOpen={setIsAsking}
        primaryButton
        confirmButtonLabel="Apply"
        onConfirm={() => {
          // Closes without waiting for the result. applyTo may first have to save an edited list,
          // and it applies nothing unless that save ends as 'saved'.
          setIsAsking(false);
          void applyTo('SESSION');
        }}
      >
        Are you sure you want to apply these lap type time thresholds to all laps in this session?
      </ModalConfirm>
    </div>
  );
}
