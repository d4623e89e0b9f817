/*
 * Gathers what can be done with a whole run sheet, from folding and locking to deleting, in one
 * row that is hidden on paper. The fold state comes in as props, while the other buttons read the
 * run sheet from its context, so the row has to stand inside the provider. Each part decides for
 * itself whether it is disabled or absent, by role, permission, editability or, for deletion, by
 * timing. The buttons that open a dialog hold its open state themselves.
 */
import { useContext } from 'react';
import { hasRequiredRoles, hasRequiredTeam } from '../../frame/base/loginChecks.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { isRunSheetEditableByPermission } from '../../runs/data/run-sheet-rights.ts';
import { useWriteRunSheet } from '../../runs/data/useWriteRunSheet.ts';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { Toggle } from '../../ui/form/Toggle.tsx';
import { Icon } from '../../ui/Icon.tsx';
import {
  ChevronDown,
  ChevronUp,
  FileText,
  Info,
  Lock,
  LockOpen,
  Printer,
  Settings,
  Trash2,
  TriangleAlert,
} from '../../ui/icons.ts';
import {
  canEditRunSheetLayouts,
  RunSheetLayoutContext,
  useBlockSettingsEditMode,
} from '../blocks/RunSheetLayoutContext.ts';
import { useIsTimedNow } from '../laps/useTimingGuard.ts';
import { DataServiceFileDialog } from './DataServiceFileDialog.tsx';
import { DeleteRunSheetDialog } from './DeleteRunSheetDialog.tsx';
import { deleteGuard } from './delete-guard.ts';
import { SendRunSheetMenu } from './SendRunSheetMenu.tsx';

interface RunSheetActionsProps {
  isFolded: boolean;
  /**
   * Receives the wanted state, not a request to toggle.
   */
  setIsFolded: (isFolded: boolean) => void;
}

/** The buttons at the end of a run sheet's header. */
export const RunSheetActions = ({ isFolded, setIsFolded }: RunSheetActionsProps) => (
  <span className="ml-auto flex items-center print:hidden">
    <IconButton
      icon={isFolded ? ChevronUp : ChevronDown}
      label={isFolded ? 'Unfold' : 'Fold'}
      aria-expanded={!isFolded}
      testId="toggle-runsheet-fold"
      onClick={() => setIsFolded(!isFolded)}
    />
    <IconButton icon={Printer} label="Print" disabled />
    <DataServiceFileButton />
    <SendRunSheetMenu />
    {hasRequiredRoles(['ADMIN', 'CHIEF_ENGINEER', 'CAR_ENGINEER', 'TYRE_ENGINEER']) && <DeleteButton />}
    <LockButton />
    <BlockSettingsSwitch />
    <OtherTeamMark />
  </span>
);

/**
 * The dialog is mounted only while it is open, so each opening starts its form from the name that
 * the run sheet has at that time.
 */
function DataServiceFileButton() {
  const { isOpen, open, setOpen } = useOpening();
  const isEditable = useRunSheetContext((view) => view.isEditable);
  return (
    <>
      <IconButton
        icon={FileText}
        label="Use to change the data service file name"
        disabled={!isEditable}
        onClick={open}
      />
      {isOpen && <DataServiceFileDialog open setOpen={setOpen} />}
    </>
  );
}

/**
 * Here the dialog stays mounted while it is closed, unlike the one for the file name. It needs
 * this for its ref, which tells where the focus goes as it closes.
 */
function DeleteButton() {
  const { isOpen, open, setOpen } = useOpening();
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const isEditable = useRunSheetContext((view) => view.isEditable);
  // One lap with a hash is enough to count the run as timed; a run without laps is not timed.
  const isTimed = useRunSheetContext(({ laps }) => laps.some((lap) => lap.laptimeServiceHash !== null));
  // The guard's message has two uses: it is the tooltip that explains a disabled button, and
  // otherwise the question in the dialog. The button can also be disabled because the run sheet is
  // not editable, and then no tooltip is given.
  const { disabled, message } = deleteGuard({ isTimed, isSessionActive: useIsTimedNow() });
  return (
    <>
      <IconButton
        icon={Trash2}
        label="Delete this runsheet"
        toolTip={disabled ? message : undefined}
        testId="delete-runsheet"
        disabled={disabled || !isEditable}
        onClick={open}
      />
      {id && <DeleteRunSheetDialog id={id} message={message} open={isOpen} setOpen={setOpen} />}
    </>
  );
}

function LockButton() {
  // Only true counts as locked. With null or undefined the lock shows as open, and the first click
  // writes true.
  const isLocked = useRunSheetContext(({ runSheet }) => runSheet?.isLocked === true);
  // Asks for the permission and not for isEditable, as the neighbouring buttons do. Were
  // isEditable false for a locked run, nobody could unlock it from here.
  const mayLock = useRunSheetContext(({ runSheet }) => isRunSheetEditableByPermission(runSheet));
  const write = useWriteRunSheet();
  return (
    <IconButton
      icon={isLocked ? Lock : LockOpen}
      label={isLocked ? 'Unlock' : 'Lock'}
      disabled={!mayLock}
      addsOne
      onClick={() => write({ isLocked: !isLocked }, { label: 'Locked', format: { type: 'checkbox' } })}
      className={cn(isLocked && 'bg-accent-soft text-accent')}
    />
  );
}

const blockSettingsHint =
  'You can edit the fuel block directly when using this toggle. Furter blocks will come in the future.';

function BlockSettingsSwitch() {
  const { isEditing, toggleEditing } = useBlockSettingsEditMode();
  const style = useContext(RunSheetLayoutContext)?.data;
  // The switch needs a style with an id, since saving a block gives up without one, and the right
  // to edit layouts. The check follows the hooks so that they run on each render.
  if (!style?._id || !canEditRunSheetLayouts()) return null;
  return (
    <span className="ml-2 flex items-center gap-1">
      <Toggle
        condensed
        enabled={isEditing}
        setEnabled={toggleEditing}
        label="Edit block settings"
        enabledIcon={Settings}
        disabledIcon={Settings}
        toggleTestID="edit-block-settings-toggle"
      />
      Edit blocks
      <Icon icon={Info} content={blockSettingsHint} className="text-muted" />
    </span>
  );
}

/**
 * Only a notice: it disables nothing, and for a run sheet of the person's own team it is absent.
 */
function OtherTeamMark() {
  const teamID = useRunSheetContext(({ runSheet }) => runSheet?.teamID);
  if (hasRequiredTeam(teamID)) return null;
  return <Icon icon={TriangleAlert} content="This run sheet belongs to another team" className="ml-2 text-warning" />;
}
