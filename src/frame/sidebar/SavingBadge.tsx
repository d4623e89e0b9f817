/*
 * Draws up to three notices in the sidebar: a lost connection, changes still waiting, and changes
 * refused. The first two pass through a delay, so that a short gap does not make them flicker,
 * while refusals show at once. Either list button opens the same dialog, whose open state is held
 * here. Loading the module also hands two text functions to the shared notes object.
 */
import { useEffect, useState } from 'react';
import { useConnection } from '../../api/connection.ts';
import { useRefusedEdits, useWaitingEdits, useWaitingLaps } from '../../api/edits/edits.ts';
import { notes } from '../../api/edits/notes.ts';
import { cn } from '../../ui/cn.ts';
import { Hourglass, type LucideIcon, TriangleAlert, Unplug } from '../../ui/icons.ts';
import { lazily } from '../../ui/lazily.tsx';
import { noteOfRun, notesOf } from './edit-words.ts';

// Later this machine may not know the record any more.
notes.of = notesOf;
// Runs once on import, so these functions are in place only after this module has been loaded.
notes.ofRun = noteOfRun;

/**
 * The dialog's code is loaded when it is first drawn, with nothing shown in the meantime.
 */
const OpenEditsDialog = lazily(() => import('./OpenEditsDialog.tsx'), 'OpenEditsDialog', null);

/** Milliseconds that a value may take to the server before anybody needs to know. */
const patience = 2000;

/**
 * Turns true once isTrue has held for 2000 ms without a break. A state that lasts 1500 ms never
 * shows, because the cleanup stops the timer, and the next one starts from zero.
 */
function useLasts(isTrue: boolean) {
  const [lasts, setLasts] = useState(false);
  useEffect(() => {
    // Leaves the effect without a cleanup, as no timer was started.
    if (!isTrue) return setLasts(false);
    const timer = setTimeout(() => setLasts(true), patience);
    return () => clearTimeout(timer);
  }, [isTrue]);
  return lasts;
}

/**
 * 1 gives "1 change", 0 and 2 give "0 changes" and "2 changes".
 */
const changes = (count: number) => `${count} ${count === 1 ? 'change' : 'changes'}`;

/** Shows only while something keeps what the person does from the server. */
export function SavingBadge({ collapsed }: { collapsed: boolean }) {
  const isLost = useLasts(useConnection() === 'lost');
  const laps = useWaitingLaps().length;
  // Two waiting edits and one lap make "3 changes waiting".
  const waiting = useWaitingEdits().length + laps;
  // The delayed flag falls back only in an effect, after a render in which the count is already 0.
  // That is why the count is tested again where the notice is drawn.
  const waits = useLasts(waiting > 0);
  const refused = useRefusedEdits();
  const [isListed, setIsListed] = useState(false);
  const list = () => setIsListed(true);
  return (
    <>
      <div role="status" className="contents">
        {isLost && (
          <Notice
            collapsed={collapsed}
            icon={Unplug}
            look="text-error"
            text="No connection"
            hint="The server does not answer. Go on working: everything is sent when it is back."
          />
        )}
        {waits && waiting > 0 && (
          <button type="button" onClick={list}>
            <Notice
              collapsed={collapsed}
              icon={Hourglass}
              look="text-warning underline"
              text={`${changes(waiting)} waiting`}
              hint="Not on the server yet. They are kept on this machine. See which."
            />
          </button>
        )}
      </div>
      {refused.length > 0 && (
        <button type="button" onClick={list}>
          <Notice
            collapsed={collapsed}
            icon={TriangleAlert}
            look="text-error underline"
            text={`${changes(refused.length)} not saved`}
            hint="They wait for your decision. See why."
          />
        </button>
      )}
      {isListed && <OpenEditsDialog close={() => setIsListed(false)} />}
    </>
  );
}

/**
 * The hint is the tooltip. The text stays in the page for screen readers when the sidebar is
 * collapsed.
 */
type NoticeProps = { collapsed: boolean; icon: LucideIcon; look: string; text: string; hint: string };

const Notice = ({ collapsed, icon: Icon, look, text, hint }: NoticeProps) => (
  <span title={hint} className={cn('flex h-5 items-center gap-1.5 text-2xs font-semibold', look)}>
    <Icon size={12} aria-hidden />
    <span className={cn(collapsed && 'sr-only')}>{text}</span>
  </span>
);
