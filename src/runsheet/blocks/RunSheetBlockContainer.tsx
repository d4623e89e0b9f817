import type { ReactNode } from 'react';
import { cn } from '../../ui/cn.ts';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { KeptHeight, useKeptLook } from './KeptLook.tsx';
import { titleIcons } from './titleIcons.tsx';

interface RunSheetBlockContainerProps {
  title: string;
  /** Does it start open? */
  defaultOpenState?: boolean | null;
  /** Icons and small buttons at the right end of the title, while the block is open. */
  actions?: ReactNode;
  testId?: string;
  /** A function may return a one-line summary for the closed block, or nothing. */
  children?: ReactNode | ((isOpen: boolean) => ReactNode);
}

/**
 * The frame of a block: a title that folds it, and its content. `isolate` lets browsers keep the painting of a block in
 * which nothing changes: without it they go through every field and lap of the page at each keystroke.
 */
export function RunSheetBlockContainer({
  title,
  defaultOpenState,
  actions,
  testId,
  children,
}: RunSheetBlockContainerProps) {
  const [isOpen, setIsOpen] = useKeptLook('open', defaultOpenState ?? true);
  const content = typeof children === 'function' ? children(isOpen) : isOpen && children;
  const TitleIcons = titleIcons[title];
  return (
    <section
      data-testid={testId}
      className={cn(
        'isolate flex min-h-0 grow overflow-auto bg-surface print:overflow-visible',
        isOpen && 'flex-col print:block',
        // On paper nobody can open it.
        !content && 'print:hidden',
      )}
    >
      <header
        className={cn(
          'flex h-6 shrink-0 items-center pr-1 print:break-after-avoid',
          !isOpen && (content ? 'w-32' : 'grow'),
        )}
      >
        <h3 className="flex h-full min-w-0 flex-1">
          <FoldButton
            isOpen={isOpen}
            setOpen={setIsOpen}
            className="h-full min-w-0 flex-1 px-1.5 text-xs font-semibold text-strong -outline-offset-2"
          >
            <span className="truncate">{title}</span>
          </FoldButton>
        </h3>
        {(isOpen || !content) && TitleIcons && <TitleIcons />}
        {isOpen && actions}
      </header>
      {content && <KeptHeight isOpen={isOpen}>{content}</KeptHeight>}
    </section>
  );
}
