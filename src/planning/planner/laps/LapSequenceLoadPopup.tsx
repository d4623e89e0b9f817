/*
 * Lists saved lap sequences, previews the chosen one and offers buttons to load it or to cancel.
 * The choice is kept in local storage as an id and looked up among the templates at each render,
 * so the list, the preview and the Load button follow one and the same template. Loading itself is
 * left to the caller through onLoad; the submitting state and the error text come back as props.
 */
import { useEffect, useRef } from 'react';
import { notNullish } from '../../../domain/guards.ts';
import { useLocalStorage } from '../../../frame/base/storage.ts';
import { Button } from '../../../ui/Button.tsx';
import { cn } from '../../../ui/cn.ts';
import { popupItem } from '../../../ui/FloatingPopup.tsx';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { CondensedLapSequenceOverview } from '../../lap-sequence/CondensedLapSequenceOverview.tsx';
import { lapsText } from '../../lapsText.ts';
import type { LapTemplate } from './templates.ts';

interface LapSequenceLoadPopupProps {
  onClose: () => void;
  templates: readonly LapTemplate[];
  /**
   * Decides the notice above the buttons: with 5 laps it warns that a 5-lap sequence will be
   * replaced, with 0 it speaks of an empty sequence.
   */
  currentLapCount: number;
  onLoad: (template: LapTemplate) => void;
  errorMessage?: string;
  isSubmitting: boolean;
  raceSeriesID: string | null;
}

/**
 * The laps may be null or hold null entries. The counts and the preview both go through here, so
 * they agree: [A, null, B] counts as 2 laps.
 */
const lapsOf = ({ laps }: LapTemplate) => (laps ?? []).filter(notNullish);

/** Lists the saved sequences and shows what the chosen one holds. */
export function LapSequenceLoadPopup({
  onClose,
  templates,
  currentLapCount,
  onLoad,
  errorMessage,
  isSubmitting,
  raceSeriesID,
}: LapSequenceLoadPopupProps) {
  // Only the id is stored, under one key for all runs, so a template picked for one run is
  // proposed again for the next.
  const [chosenID, choose] = useLocalStorage<string | null>('runPlanner.lapSequence.lastSelectedTemplateId', null);
  // An id that is no longer among the templates falls back to the first one. Without templates
  // this is undefined, which shows the empty text and disables "Load selected".
  const chosen = templates.find(({ _id }) => _id === chosenID) ?? templates[0];
  // Used once after mounting to focus the pressed button, so that the keyboard starts at the
  // chosen template. Without templates the ref stays null and nothing is focused.
  const list = useRef<HTMLUListElement>(null);
  // A dialog around it would hear the Escape key as well.
  useEffect(() => list.current?.querySelector<HTMLElement>('[aria-pressed=true]')?.focus(), []);
  return (
    <>
      {errorMessage && <WarningMessage condensed isFullWidth text={errorMessage} />}
      {chosen ? (
        <>
          <h3 className="text-xs font-semibold text-muted">Available templates</h3>
          <ul ref={list} className="max-h-40 overflow-y-auto rounded-sm border border-line">
            {templates.map((template) => (
              <li key={template._id}>
                <button
                  type="button"
                  aria-pressed={template === chosen}
                  // A double click on a template loads it, and so does Enter on the chosen one.
                  onClick={({ detail: clickCount }) => {
                    // The click count is 1 for a single click, 2 for the second half of a double
                    // click and 0 for a key press. The first click on another template chooses it
                    // and the second loads it, while a single click on the chosen one does
                    // nothing.
                    if (template !== chosen) choose(template._id);
                    else if (clickCount !== 1 && !isSubmitting) onLoad(template);
                  }}
                  className={cn(
                    popupItem,
                    'hover:bg-hover',
                    template === chosen && 'bg-accent-fill text-white hover:bg-accent-hover',
                  )}
                >
                  <span className="min-w-0 flex-1 truncate">{template.name}</span>
                  <span className="text-xs">{lapsText(lapsOf(template).length)}</span>
                </button>
              </li>
            ))}
          </ul>
          <h3 className="text-xs font-semibold text-muted">Sequence Preview</h3>
          <p className="flex justify-between gap-2">
            <strong className="truncate text-strong">{chosen.name}</strong>
            <span className="shrink-0">{lapsText(lapsOf(chosen).length)}</span>
          </p>
          <CondensedLapSequenceOverview
            laps={lapsOf(chosen)}
            maxIcons={6}
            raceSeriesID={raceSeriesID}
            emptyState={<p className="text-muted">This template does not contain laps.</p>}
          />
          <p className="text-xs text-warning">
            {currentLapCount
              ? `Loading will replace the current ${currentLapCount}-lap sequence.`
              : 'Loading will apply this template to the empty sequence.'}
          </p>
        </>
      ) : (
        <p className="rounded-sm border border-dashed border-line p-3 text-muted">
          No saved lap sequences are available yet.
        </p>
      )}
      <div className="flex gap-2">
        <Button
          primary
          disabled={!chosen || isSubmitting}
          isLoading={isSubmitting}
          onClick={() => chosen && onLoad(chosen)}
        >
          Load selected
        </Button>
        <Button onClick={onClose}>Cancel</Button>
      </div>
    </>
  );
}
