import { type KeyboardEvent, type PointerEvent, type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import type { RunSummary } from '../../runs/data/SessionDriverContext.tsx';
import { cn } from '../../ui/cn.ts';
import { RunSheetTab } from './RunSheetTab.tsx';
import { RunSheetTabContextProvider } from './RunSheetTabContext.tsx';

/** The arrow keys go from run to run. */
function goToRun(event: KeyboardEvent<HTMLElement>) {
  const step = { ArrowLeft: -1, ArrowRight: 1, Home: Number.NEGATIVE_INFINITY, End: Number.POSITIVE_INFINITY }[
    event.key
  ];
  const runs = [...event.currentTarget.querySelectorAll<HTMLElement>('[data-run-button]')];
  const place = runs.indexOf(event.target as HTMLElement);
  if (!step || place < 0) return;
  event.preventDefault();
  runs[Math.max(0, Math.min(place + step, runs.length - 1))].focus();
}

/** The part of a run that is in sight where only its padding isn't. */
const WHOLE = 0.96;

/** "15:48" without its first digit reads as another time, so a run that is cut at an end of the strip shows nothing. */
function hideCut(strip: HTMLElement) {
  const observer = new IntersectionObserver(
    (entries) => {
      for (const { target, intersectionRatio, boundingClientRect } of entries)
        target.toggleAttribute('data-cut', intersectionRatio < WHOLE && boundingClientRect.width <= strip.clientWidth);
    },
    { root: strip, threshold: WHOLE },
  );
  for (const tab of strip.children) observer.observe(tab);
  return () => observer.disconnect();
}

/**
 * A press on another run saves what was typed last, and that may make the tab of its run wider: until the click has come,
 * none of them moves away from under the pointer.
 */
function holdStill({ currentTarget }: PointerEvent<HTMLElement>) {
  const tabs = Array.from(
    currentTarget.querySelectorAll('[data-run-button]'),
    (run) => run.parentElement as HTMLElement,
  );
  const widths = tabs.map((tab) => tab.getBoundingClientRect().width);
  for (const [place, tab] of tabs.entries()) tab.style.width = `${widths[place]}px`;
  const end = new AbortController();
  const release = () => {
    end.abort();
    setTimeout(() => {
      for (const tab of tabs) tab.style.width = '';
    });
  };
  for (const type of ['pointerup', 'pointercancel']) addEventListener(type, release, { signal: end.signal });
}

interface RunTabsProps {
  /** How many runs there are. */
  count: number;
  /** Id of the chosen run. */
  selectedRun?: string | null;
  label?: string;
  className?: string;
  children: ReactNode;
}

/** Tabs of runs side by side, the latest in sight, and the chosen one when it is another. */
export function RunTabs({ count, selectedRun, label, className, children }: RunTabsProps) {
  const strip = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (count) strip.current?.scrollTo({ left: strip.current.scrollWidth });
  }, [count]);
  const showChosen = useEffectEvent(() => {
    const chosen = strip.current?.querySelector('[aria-current]')?.parentElement;
    chosen?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  });
  // Also when somebody else adds a run, and when something beside the strip takes its room.
  useEffect(() => {
    if (count && selectedRun) showChosen();
  }, [count, selectedRun]);
  useEffect(() => {
    if (!strip.current) return;
    const observer = new ResizeObserver(() => showChosen());
    observer.observe(strip.current);
    return () => observer.disconnect();
  }, []);
  useEffect(() => {
    if (strip.current) return hideCut(strip.current);
  }, [children]);
  return (
    // biome-ignore lint/a11y/useSemanticElements: it holds buttons, not the fields of a form
    <div
      ref={strip}
      role="group"
      aria-label={label}
      onKeyDown={goToRun}
      onPointerDown={holdStill}
      className={cn('flex shrink-0 gap-1 overflow-x-auto p-1 print:hidden', className)}
    >
      {children}
    </div>
  );
}

interface RunStripProps {
  runSheets: readonly RunSummary[];
  /** Id of the chosen run. */
  selectedRun?: string;
  setSelectedRun: (runSheetID: string) => void;
  /** What stands after the last run. */
  children?: ReactNode;
}

/** The runs of a session side by side. */
export const RunStrip = ({ runSheets, selectedRun, setSelectedRun, children }: RunStripProps) => (
  <RunTabs count={runSheets.length} selectedRun={selectedRun} label="Runs" className="border-b border-line">
    {runSheets.map((runSheet) => (
      <RunSheetTabContextProvider key={runSheet._id} runSheet={runSheet}>
        <RunSheetTab
          runSheet={runSheet}
          runSheetID={runSheet._id}
          selectedRun={selectedRun}
          setSelectedRun={setSelectedRun}
          trackTZ={runSheets[0].session?.event?.track?.timeZone}
        />
      </RunSheetTabContextProvider>
    ))}
    {children}
  </RunTabs>
);
