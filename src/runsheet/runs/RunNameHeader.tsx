import { type ReactNode, type SyntheticEvent, useEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { hasRequiredRoles, hasRequiredTeam } from '../../frame/base/loginChecks.ts';
import { IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { ArrowLeftToLine, ArrowRightToLine, Info, Upload } from '../../ui/icons.ts';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { sincePress } from '../../ui/sincePress.ts';
import { SendRunToSessionDialog } from './SendRunToSessionDialog.tsx';
import { useInsertRun } from './useInsertRun.ts';
import { useManualMode } from './useManualMode.ts';

/** Milliseconds that the pointer rests on a name before its actions show. */
const PATIENCE = 500;
/** The pointer rests on one name at a time. */
let timer: ReturnType<typeof setTimeout> | undefined;

interface RunNameHeaderProps {
  NRunTiming?: number | null;
  NRun?: number | null;
  runDescription?: string | null;
  setupInfo?: string | null;
  runSheet?: { _id?: string | null; teamID?: string | null } | null;
  setSelectedRun: (runSheetID: string) => void;
  /** Offers to copy the run, which manual lap entry does too. */
  showCopyHandler?: boolean;
}

/** The name of a run in its tab. Who rests on it can copy the run to another place. */
export function RunNameHeader(props: RunNameHeaderProps) {
  const { NRunTiming, NRun, runDescription, setupInfo, runSheet, setSelectedRun, showCopyHandler } = props;
  const [isManual] = useManualMode();
  const [showsActions, setShowsActions] = useState(false);
  const [insert, setInsert] = useState<{ insertBeforeRunSheetID?: string; insertAfterRunSheetID?: string }>();
  const { insertRun, isInserting } = useInsertRun();
  useEffect(() => () => clearTimeout(timer), []);
  const sending = useDialog(
    ({ open, setOpen }) =>
      open && (
        <SendRunToSessionDialog
          title="Select run to insert after"
          runSheetID={props.runSheet?._id ?? ''}
          onClose={() => setOpen(false)}
        />
      ),
  );

  const name = `Run ${NRunTiming ? `${NRunTiming} (${NRun ?? ''})` : (NRun ?? '')}`;
  if (!runSheet) return <span>{name}</span>;
  const id = runSheet._id;
  const offersActions = !!id && (showCopyHandler || isManual);
  const mayCopy = hasRequiredRoles(['ADMIN']) || hasRequiredTeam(runSheet.teamID);

  const enter = () => {
    clearTimeout(timer);
    if (offersActions) timer = setTimeout(() => setShowsActions(true), PATIENCE);
  };
  const leaveName = () => clearTimeout(timer);

  async function confirmInsert() {
    const isWaiting = sincePress();
    const newRunSheetID = await insertRun({ ...insert, sourceRunSheetID: id });
    // Another question may be open by now.
    setInsert((now) => (now === insert ? undefined : now));
    if (!newRunSheetID || !isWaiting()) return;
    setSelectedRun(newRunSheetID);
    setShowsActions(false);
  }
  const insertButton = (icon: typeof Info, where: 'before' | 'after', target: NonNullable<typeof insert>) => (
    <IconButton
      small
      icon={icon}
      label={`Insert copy of this run ${where} this run`}
      disabled={!mayCopy}
      onClick={() => setInsert(target)}
    />
  );
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside can be reached without a pointer too
    <span className="flex items-center gap-1" onMouseLeave={() => setShowsActions(false)}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside can be reached without a pointer too */}
      <span className="flex items-center gap-1 whitespace-nowrap" onMouseEnter={enter} onMouseLeave={leaveName}>
        {name}
        <Icon
          icon={Info}
          size={12}
          content={[runDescription, setupInfo].filter(Boolean).join('\r\n') || 'No Description'}
          className="text-muted"
        />
      </span>
      {offersActions && (
        // Its room is there from the start, and nothing comes up in it while the pointer rests there: a click beside the
        // buttons chooses the run.
        <Actions>
          {showsActions ? (
            <>
              {insertButton(ArrowLeftToLine, 'before', { insertBeforeRunSheetID: id })}
              <IconButton
                small
                icon={Upload}
                label="Send this to different session"
                disabled={!mayCopy}
                onClick={sending.open}
              />
              {insertButton(ArrowRightToLine, 'after', { insertAfterRunSheetID: id })}
            </>
          ) : (
            <button
              type="button"
              // Only behind the run that has the focus: else the way through a strip of twenty runs is twice as long.
              className="invisible sr-only focus:not-sr-only group-focus-within/run:visible"
              onClick={({ currentTarget: { parentElement } }) => {
                flushSync(() => setShowsActions(true));
                // They stand in the place of this button.
                parentElement?.querySelector('button')?.focus();
              }}
            >
              Copy ...
            </button>
          )}
          <ModalConfirm
            title="Confirm Insert"
            confirmButtonLabel="Insert"
            primaryButton
            open={!!insert}
            setOpen={(isOpen) => !isOpen && setInsert(undefined)}
            isSaving={isInserting}
            onConfirm={confirmInsert}
          >
            {isInserting ? (
              <LoadingIndicator text="Inserting run and copying setup" />
            ) : (
              'Are you sure you want to insert this run?'
            )}
          </ModalConfirm>
          {sending.dialog}
        </Actions>
      )}
    </span>
  );
}

const keepOwn = (event: SyntheticEvent) => {
  if (event.target !== event.currentTarget) event.stopPropagation();
};

/** Keeps the clicks on buttons, and those in their dialogs, from the tab around it. */
const Actions = ({ children }: { children: ReactNode }) => (
  // biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside can be reached without a pointer too
  // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps clicks from the tab around it
  <span className="ml-auto flex h-4 w-12 shrink-0 items-center" onClick={keepOwn} onDoubleClick={keepOwn}>
    {children}
  </span>
);
