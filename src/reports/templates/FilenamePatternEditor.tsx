/*
 * Lets the user edit the file name pattern of a template in a dialog and stores it there. The
 * typed text is the one source: the check, the state of the save button and the example name are
 * worked out from it on each render. A token button appends its word in braces to the end, so
 * "{series}-" and event give "{series}-{event}".
 */
import { useState } from 'react';
import type { AllReportTemplateVars } from '../../api/generated/types.ts';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { filenamePatternTokens, resolveReportFilename } from '../preview/resolveReportFilename.ts';
import { filenamePatternSampleValues, validateFilenamePattern } from './filename-pattern.ts';
import { useUpdateTemplate } from './useTemplateWrites.ts';

/** How the downloads of a template are named. It begins anew with another template. */
export function FilenamePatternEditor({ template }: { template: AllReportTemplateVars | undefined }) {
  const { isOpen, setOpen } = useOpening();
  // The template is read just on mount. Whoever renders this must mount it anew for another
  // template, or the text of the previous one stays and would be saved into the new one.
  const [pattern, setPattern] = useState(template?.downloadFilenameFormat ?? '');
  const update = useUpdateTemplate('Failed to update template filename format');
  // A fault blocks saving and hides the example; the input takes its error status just when some
  // text is there.
  const fault = validateFilenamePattern(pattern);
  const save = async () => {
    // The opening button is disabled without a template, but the prop may still be undefined.
    if (!template) return;
    // The record carries this one field and no other part of the template.
    const record = { downloadFilenameFormat: pattern };
    // The dialog closes after the write: if the promise rejects, setOpen is not reached and the
    // typed pattern stays in view.
    await update({ id: template._id, record }, 'Successfully updated template filename');
    setOpen(false);
  };
  return (
    <>
      <Button
        condensed
        disabled={!template}
        toolTip="Edit the filename format when downloading the report"
        onClick={() => setOpen(true)}
      >
        Edit filename
      </Button>
      <ModalConfirm
        title="Edit template filename format"
        open={isOpen}
        setOpen={setOpen}
        primaryButton
        confirmButtonLabel="Save filename format"
        disableSaveButton={!!fault}
        onConfirm={save}
      >
        <div className="flex flex-col gap-3 text-left">
          <div>
            <h3 className="mb-1 text-xs text-muted">Format options</h3>
            <ul className="flex flex-wrap gap-1">
              {filenamePatternTokens.map((token) => (
                <li key={token}>
                  <Button condensed toolTip="Add it to the format" onClick={() => setPattern(`${pattern}{${token}}`)}>
                    {`{${token}}`}
                  </Button>
                </li>
              ))}
            </ul>
          </div>
          <PlainInput
            aria-label="Filename format"
            placeholder="{series}-{season}-{event}"
            value={pattern}
            onChange={setPattern}
            status={fault && pattern ? 'error' : 'normal'}
            error={fault}
          />
          <div>
            <h3 className="mb-1 text-xs text-muted">Example of current format</h3>
            <p className="min-h-5 wrap-anywhere">
              {!fault && resolveReportFilename(pattern, filenamePatternSampleValues)}
            </p>
          </div>
        </div>
      </ModalConfirm>
    </>
  );
}
