/*
 * Fetches one issue by its id and shows its main texts in a dialog. Chassis and run info appear
 * only if the issue's run has them; the other three facts keep their place and show a dash when
 * empty.
 */
import { useGetIssueForIssuePopupQuery } from '../../api/generated/operations/GetIssueForIssuePopup.ts';
import { InfoModal } from '../../ui/dialog/InfoModal.tsx';

interface IssueQuickViewModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  id: string;
}

/** What an issue is about, without leaving the list. */
export function IssueQuickViewModal({ open, setOpen, id }: IssueQuickViewModalProps) {
  const { data } = useGetIssueForIssuePopupQuery({ id });
  const issue = data?.issue;
  // An answer without an issue means that it is gone. Before the answer data is undefined, so the
  // list shows with dashes and not this message.
  const isGone = data && !issue;
  const chassis = issue?.runSheet?.setup?.chassis?.reference;
  // Pairs of label and text in the order shown; the label is also the React key.
  const facts = [
    ...(chassis ? [['Chassis:', chassis]] : []),
    ...(issue?.runSheet?.info ? [['Run Info:', issue.runSheet.info]] : []),
    ['Description:', issue?.description],
    ['Root Cause:', issue?.rootCause],
    ['Containment:', issue?.containment],
  ];
  return (
    <InfoModal title={`Issue Quick View ${issue?.number ?? ''}`} open={open} setOpen={setOpen}>
      {isGone ? (
        'This issue does not exist any more.'
      ) : (
        <dl className="text-left">
          {facts.map(([label, text]) => (
            <div key={label} className="pt-2">
              <dt className="font-semibold text-strong">{label}</dt>
              <dd className="wrap-anywhere whitespace-pre-line">{text || '-'}</dd>
            </div>
          ))}
        </dl>
      )}
    </InfoModal>
  );
}
