/*
 * Shows by a tick or a cross whether a specification has a model, and opens the dialog that
 * requests one. Once a request is stored, the dialog hands its id to the function from
 * useModelArrival, which then waits for the outcome. That hook is called here rather than inside
 * the dialog's content, which is unmounted on closing, so the wait outlasts the dialog.
 */
import { Button } from '../../ui/Button.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { Check, X } from '../../ui/icons.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { ImportCanopyModelModal, type ModelRequest } from './ImportCanopyModelModal.tsx';
import { useModelArrival } from './useModelArrival.ts';

/**
 * `hasModel` decides just the icon and the tooltip. When `refuse` returns true the dialog stays
 * shut; when it returns false or isn't given, the click opens it. The remaining props are passed
 * on to the dialog as the request.
 */
type CanopyModelButtonProps = ModelRequest & {
  hasModel: boolean;
  /** Why no model can be asked for yet. */
  refuse?: () => boolean;
};

/** Tells whether there is a model of the outside simulation service, and asks that for one. */
export function CanopyModelButton({ hasModel, refuse, ...request }: CanopyModelButtonProps) {
  const { isReadOnly } = useChassisSpecContext();
  const { isOpen: open, setOpen } = useOpening();
  const follow = useModelArrival();
  const toolTip = hasModel
    ? 'Specification has a Canopy Model assigned. Click here to import a different one'
    : 'Specification currently has no Canopy simulation model assigned. Click here to import one';
  return (
    <>
      <Button
        disabled={isReadOnly}
        toolTip={isReadOnly ? undefined : toolTip}
        onClick={() => refuse?.() || setOpen(true)}
      >
        {hasModel ? (
          <Check size={14} className="text-success" aria-label="assigned" />
        ) : (
          <X size={14} className="text-error" aria-label="none assigned" />
        )}
        Import Canopy Model
      </Button>
      <ImportCanopyModelModal {...request} open={open} setOpen={setOpen} onRequested={follow} />
    </>
  );
}
