/*
 * Leads back in the history from a span that acts as a link. Click and key press both end in
 * `leave`, which runs the caller's action first and then either opens the caller's question or
 * goes back, never both.
 */
import type { KeyboardEvent } from 'react';
import { ArrowLeft } from './icons.ts';
import { useGoBack } from './useGoBack.ts';

type BackButtonProps = {
  onClickAction?: () => void;
  isDirty?: boolean;
  /** Asked in place of leaving while `isDirty`. */
  setAreYouSureDialogOpen?: (open: boolean) => void;
};

export function BackButton({ onClickAction, isDirty = false, setAreYouSureDialogOpen }: BackButtonProps) {
  const goBack = useGoBack();
  function leave() {
    onClickAction?.();
    if (isDirty) setAreYouSureDialogOpen?.(true);
    else goBack();
  }
  function pressKey(event: KeyboardEvent) {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    // A span gets no click from Enter or Space, so both are handled here; by default Space would
    // scroll the page as well.
    event.preventDefault();
    leave();
  }
  return (
    // biome-ignore lint/a11y/useSemanticElements: leads back in the history, which no address says
    <span
      role="link"
      tabIndex={0}
      data-testid="back-button"
      onClick={leave}
      onKeyDown={pressKey}
      className="print:hidden inline-flex h-6 shrink-0 cursor-pointer items-center gap-1 rounded-sm px-1 font-medium text-muted hover:bg-hover hover:text-strong"
    >
      <ArrowLeft size={14} aria-hidden />
      Back
    </span>
  );
}
