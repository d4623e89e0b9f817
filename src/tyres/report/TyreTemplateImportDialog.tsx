/*
 * Takes a JSON file from the user, turns it into records for tyres and sets, and creates them for
 * a contestant. Reading comes first and yields either all records or none, after telling the user
 * why. Only a complete result goes on to the write, and the dialog closes only when that succeeds.
 */
import { useState } from 'react';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { useCreateTyresForContestant } from '../creation/useCreateTyresForContestant.ts';
import { readTyreTemplate } from './readTyreTemplate.ts';

interface TyreTemplateImportDialogProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  contestantID: string;
  /** Without an event the tyres join only the season pool. */
  eventID?: string | null;
}

/** What the file asks for; nothing when it can't be used, which is said. */
async function read(file: File | undefined) {
  let template: ReturnType<typeof readTyreTemplate>;
  try {
    // With no file chosen the empty text makes `JSON.parse` throw, so this ends in the same
    // message as a broken file or one that holds no list.
    template = readTyreTemplate(JSON.parse((await file?.text()) ?? ''));
  } catch (error) {
    logger.error('Reading the tyre template failed', error);
    showErrorNotification('Could not read the tyre template');
    return undefined;
  }
  const { records, problems } = template;
  // One bad entry stops the whole import, so a corrected file can be read again without creating
  // the good entries twice.
  if (!problems.length) return records;
  logger.error('Tyre template entries cannot be created', problems);
  // The log gets all problems, the user the first one and, if there are more, their number.
  const [first] = problems;
  showErrorNotification(
    problems.length === 1 ? first : `${problems.length} template entries cannot be created. ${first}`,
  );
  return undefined;
}

/** Creates the tyres and sets that a file describes. */
export function TyreTemplateImportDialog({ open, setOpen, contestantID, eventID }: TyreTemplateImportDialogProps) {
  const [file, setFile] = useState<File>();
  const { createTyresForContestant } = useCreateTyresForContestant({ contestantID, eventID });
  const create = useWrite({
    useMutation: inSteps(createTyresForContestant),
    failed: 'Could not create the tyres from the template',
    log: 'Creating the tyres from the template failed',
  });

  async function confirm() {
    const records = await read(file);
    if (!records) return;
    // The tyres of a set aren't in `records.tyres`: 1 single tyre and 2 sets make 1 + 4 * 2 = 9.
    const count = records.tyres.length + 4 * records.sets.length;
    // After a failed write the dialog stays open with the file still chosen.
    await create(records, `${count} tyres created from the template`).then(
      () => setOpen(false),
      () => {},
    );
  }

  return (
    <ModalConfirm open={open} setOpen={setOpen} onConfirm={confirm} confirmButtonLabel="Add Tyres" primaryButton>
      <PlainInput
        type="file"
        label="Tyre template"
        className="text-left"
        accept=".json,application/json"
        onChange={(_, { currentTarget }) => setFile(currentTarget.files?.[0])}
      />
    </ModalConfirm>
  );
}
