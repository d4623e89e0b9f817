import { copyText } from '../../frame/base/copyText.ts';
import { Button } from '../../ui/Button.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { conflictPreview } from './conflictPreview.ts';

interface NoteConflictProps {
  mine: string;
  theirs: string;
  /** Why the server has not taken the text; without it a colleague has changed it, too. */
  reason?: string;
  onResolve: (choice: 'mine' | 'theirs') => void;
}

/** Two texts for one note. Nothing is saved until its author has chosen. */
export const NoteConflict = ({ mine, theirs, reason, onResolve }: NoteConflictProps) => (
  <WarningMessage level="yellow" condensed isFullWidth classNames="flex-wrap justify-start gap-2 text-left">
    <span className="min-w-48 flex-1">
      {reason ? `Your text is not saved. ${reason}` : 'Someone else changed this note while you were editing it.'}
    </span>
    <Button condensed onClick={() => void copyText(mine)}>
      Copy mine
    </Button>
    <Button condensed toolTip={conflictPreview(mine)} onClick={() => onResolve('mine')}>
      Keep mine
    </Button>
    <Button condensed toolTip={conflictPreview(theirs)} onClick={() => onResolve('theirs')}>
      Use theirs
    </Button>
  </WarningMessage>
);
