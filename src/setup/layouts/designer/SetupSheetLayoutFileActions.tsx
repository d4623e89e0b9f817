/*
 * Offers the actions that concern a layout as a whole: upgrading its specification, importing it
 * from a file and saving it to one. The component does none of this work itself except reading the
 * file. A button whose handler is absent is disabled, so the owner switches an action off by
 * leaving its handler out.
 */
import { showErrorNotification } from '../../../frame/base/notifications.tsx';
import { IconButton } from '../../../ui/Button.tsx';
import { ArrowUp, Download, Upload } from '../../../ui/icons.ts';
import { ImportFromFileButton } from '../../../ui/upload/ImportFromFileButton.tsx';
import { readLayoutFile } from './layout-file.ts';

interface SetupSheetLayoutFileActionsProps {
  /** Only a stored layout can be moved to another specification. */
  onUpgrade?: () => void;
  /**
   * Called only with a file that could be read as a layout.
   */
  onImport: (file: NonNullable<ReturnType<typeof readLayoutFile>>) => void;
  /** Only a stored layout can be written to a file. */
  onSaveFile?: () => void;
}

export const SetupSheetLayoutFileActions = ({ onUpgrade, onImport, onSaveFile }: SetupSheetLayoutFileActionsProps) => (
  <div className="flex items-center gap-1">
    <span className="text-xs text-muted">Actions:</span>
    <IconButton icon={ArrowUp} label="Upgrade chassis spec" disabled={!onUpgrade} onClick={onUpgrade} />
    <ImportFromFileButton
      icon={Upload}
      toolTip="Import from file"
      onReaderLoad={({ target }) => {
        // The reader's result may be typed as text, a buffer or null, so it is made a string
        // first. Whatever `readLayoutFile` cannot use comes back empty and leads to the
        // notification.
        const file = readLayoutFile(String(target?.result));
        if (file) onImport(file);
        else showErrorNotification('This file holds no setup sheet layout.');
      }}
    />
    <IconButton icon={Download} label="Save layout to file" disabled={!onSaveFile} onClick={onSaveFile} />
  </div>
);
