/*
 * Lets a person choose the coloring method of a page and fix colours for contestants and sessions.
 * The settings live in the page's store: the panel reads them through selectors, derives the
 * entries of both tabs from them and the loaded runs, and writes through `change`. Stored
 * contestant colours come from the server in two ways, by a query for switching the method and by
 * a fresh request for the reset.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import {
  GetContestantColorsForColorSettingsDocument,
  useGetContestantColorsForColorSettingsQuery,
} from '../../api/generated/operations/GetContestantColorsForColorSettings.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { notNullish } from '../../domain/guards.ts';
import type { ColoringMethod } from '../../domain/plot/compileData.ts';
import { showErrorNotification, showFailure } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { ChoiceButtons } from '../../ui/ChoiceButtons.tsx';
import { ColorPicker } from '../../ui/ColorPicker.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { Info } from '../../ui/icons.ts';
import { Tabs } from '../../ui/Tabs.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { defaultColorSettings } from '../data/colouring.ts';
import type { ColorSettings } from '../data/overview-data.ts';
import { useOverviewStoreByIntention } from '../useOverviewDataByIntention.ts';
import {
  coloringHelpText,
  contestantColorEntries,
  contestantColorsForMethodChange,
  sessionColorEntries,
} from './color-entries.ts';
import { useTreeOverview } from './useTreeOverview.ts';

/**
 * The order of the buttons. The labels are also looked up for the line that names the method for
 * runs.
 */
const methods: { value: ColoringMethod; label: string }[] = [
  { value: 'CONTESTANT', label: 'Contestant' },
  { value: 'RAINBOW', label: 'Rainbow' },
  { value: 'SESSION', label: 'Session' },
];

/** Changes the newest settings. */
type Change = (make: (now: ColorSettings) => Partial<ColorSettings>) => void;

/** In which colours the page draws its runs */
export function ColorSettingsPanel() {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  // The store itself, beside the selected values below, so that `change` can read the state at the
  // moment of a call.
  const store = useOverviewStoreByIntention(intendedFor);
  const runs = useTreeOverview((data) => data.loadedRunSheets);
  // A page without settings shows the defaults; the first change then writes them to the store
  // together with what was changed.
  const settings = useTreeOverview((data) => data.colorSettings) ?? defaultColorSettings;
  const clearManualColors = useTreeOverview((data) => data.clearManualColors);
  const isInherited = useTreeOverview((data) => data.simColoringMethod === 'INHERIT_FROM_RUN');
  // The entries depend on the loaded runs and on the settings, so a new colour shows up here once
  // the store has it.
  const contestants = useMemo(() => contestantColorEntries(runs, settings), [runs, settings]);
  const sessions = useMemo(() => sessionColorEntries(runs, settings), [runs, settings]);
  // These ids serve both the query and the reset button, so both ask for the contestants that the
  // tab lists.
  const contestantIDs = Object.keys(contestants);
  const { data } = useGetContestantColorsForColorSettingsQuery({ contestantIDs });
  // Undefined until the query has answered. Switching the method before then changes the method
  // alone and leaves the contestant colours as they are.
  const stored = data?.contestants?.items;
  // `make` gets the settings from the store rather than those of the last render. This matters for
  // the reset, which waits for the server: colours chosen in the meantime are kept unless the
  // reset sets them itself. The merge is shallow, so whoever changes `contestant` or `session`
  // must spread the present entries, or the other colours are lost.
  const change: Change = (make) => {
    const { colorSettings: now = defaultColorSettings, updateColorSettings } = store.getState();
    updateColorSettings({ ...now, ...make(now) });
  };
  // The data of the others has no run sheets.
  if (!['KPI', 'SETUPOVERVIEW', 'RUNSHEET', 'REPORT'].includes(intendedFor))
    return <Empty text="This page colours no runs by these settings" />;

  // The return for other pages stands after the last hook, because React needs the same hooks in
  // the same order on each render.
  return (
    <div className="flex h-full flex-col gap-2 overflow-y-auto p-2">
      <Button
        className="self-start"
        toolTip="Clear all manual run and sim colors, so everything follows the method again"
        onClick={clearManualColors}
      >
        Clear manual colors
      </Button>
      <div className="mt-2 flex items-center gap-1">
        Select coloring method:
        <CustomTooltipWrapper content={coloringHelpText}>
          <Info size={14} className="text-muted" aria-label="About the methods" />
        </CustomTooltipWrapper>
      </div>
      <ChoiceButtons
        label="Coloring method"
        choices={methods}
        value={settings.method}
        onChange={(method) =>
          change((now) => ({
            method,
            ...(stored && { contestant: contestantColorsForMethodChange(stored, now) }),
          }))
        }
      />
      <div className="text-xs text-muted">
        <p>Runs: {methods.find(({ value }) => value === settings.method)?.label}</p>
        <p>
          Sim results: {isInherited ? 'the color of their parent run' : 'their own rainbow palette color'} (server
          setting)
        </p>
      </div>
      <h2 className="mt-2 font-semibold text-strong">Select fixed colors</h2>
      <Tabs
        label="Fixed colors"
        tabs={[
          {
            value: 'Contestants',
            content: (
              <FixedColors
                entries={Object.entries(contestants).map(([id, { color, season, startNumber }]) => ({
                  id,
                  color,
                  label: `${season} - #${startNumber}`,
                }))}
                empty="No contestants found in selected data"
                activeMethod={settings.method === 'CONTESTANT' ? undefined : settings.method}
                onChange={(id, color) => change((now) => ({ contestant: { ...now.contestant, [id]: color } }))}
              >
                <ResetButton contestantIDs={contestantIDs} change={change} />
              </FixedColors>
            ),
          },
          {
            value: 'Sessions',
            content: (
              <FixedColors
                entries={Object.entries(sessions).map(([id, { color, name }]) => ({ id, color, label: name }))}
                empty="No sessions found in selected data"
                activeMethod={settings.method === 'SESSION' ? undefined : settings.method}
                onChange={(id, color) => change((now) => ({ session: { ...now.session, [id]: color } }))}
              />
            ),
          },
        ]}
      />
    </div>
  );
}

/**
 * Serves both tabs, which differ in their entries, texts and what they change.
 */
type FixedColorsProps = {
  entries: readonly { id: string; label: string; color?: string | null }[];
  /**
   * Shown in place of the list, and of the children too, when there are no entries.
   */
  empty: string;
  /** The method that is in force in place of these colours */
  activeMethod?: ColoringMethod;
  /**
   * Gets null when the picker gives no colour.
   */
  onChange: (id: string, color: string | null) => void;
  /**
   * Stands below the colours; the contestants put their reset button here.
   */
  children?: ReactNode;
};

/**
 * Shows the pickers even if another method is in force, with a notice below them. With RAINBOW
 * both tabs carry that notice; with SESSION it appears for the contestants alone.
 */
function FixedColors({ entries, empty, activeMethod, onChange, children }: FixedColorsProps) {
  if (entries.length === 0) return <p className="py-2 text-muted">{empty}</p>;
  return (
    <div className="flex flex-col items-start gap-1 py-2">
      {entries.map(({ id, label, color }) => (
        <ColorPicker
          key={id}
          label={label}
          labelPosition="right"
          canBeNullOrUndefined
          currentColor={color}
          updateFunction={(chosen) => onChange(id, chosen?.hex ?? null)}
        />
      ))}
      {activeMethod && (
        <WarningMessage level="neutral" condensed isFixed classNames="mx-0 mt-1" text={`${activeMethod} mode active`} />
      )}
      {children}
    </div>
  );
}

/**
 * Fetches the default colours on each click instead of using what the panel's query returned, then
 * writes them in a single change.
 */
function ResetButton({ contestantIDs, change }: { contestantIDs: string[]; change: Change }) {
  const [isLoading, setIsLoading] = useState(false);
  async function reset() {
    // Also disables the button, so a second click can't start another request while one is
    // running.
    setIsLoading(true);
    try {
      const { contestants } = await fetcher(GetContestantColorsForColorSettingsDocument, { contestantIDs })();
      // Collects the colours first, so that the store is updated once and not for each contestant.
      const colors: ColorSettings['contestant'] = {};
      for (const { _id, color, startNumber } of (contestants?.items ?? []).filter(notNullish)) {
        // A contestant without a default gets a message and is left out of `colors`, so its
        // present colour stays. With defaults for two of three contestants, two change and one
        // message appears.
        if (color) colors[_id] = color;
        else
          showErrorNotification(`Couldn't set default color for contestant ${startNumber}. No default color defined`);
      }
      // The defaults are spread last and win over the present colours; contestants that were not
      // asked for keep theirs.
      change((now) => ({ contestant: { ...now.contestant, ...colors } }));
    } catch (error) {
      // If the request fails, no colours have been written yet, so the settings stay as they were.
      showFailure('Unable to load the default colors', reasonOf(error));
    } finally {
      // Runs after a failure too; otherwise the button would stay disabled.
      setIsLoading(false);
    }
  }
  return (
    <Button
      isLoading={isLoading}
      disabled={isLoading}
      toolTip="Reset contestant colors to their default as set in the admin section"
      onClick={reset}
    >
      Reset to default
    </Button>
  );
}
