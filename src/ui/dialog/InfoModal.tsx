/*
 * Narrows ModalConfirm to a notice whose one footer button, Close, merely calls setOpen(false);
 * callers can't pass the four props that are fixed here.
 */
import type { ComponentProps } from 'react';
import { ModalConfirm } from './ModalConfirm.tsx';

type InfoModalProps = Omit<
  ComponentProps<typeof ModalConfirm>,
  'onConfirm' | 'confirmButtonLabel' | 'primaryButton' | 'removeCancelButton'
>;

/** Shows something that is only closed again. */
export const InfoModal = (props: InfoModalProps) => (
  <ModalConfirm
    {...props}
    onConfirm={() => props.setOpen(false)}
    confirmButtonLabel="Close"
    primaryButton
    removeCancelButton
  />
);
