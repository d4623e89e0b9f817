import { Icon } from '../../ui/Icon.tsx';
import { Info, TriangleAlert } from '../../ui/icons.ts';

/** In the place of a field that has to wait for something else, which it tells. */
export const FieldHint = ({ text, isWarning }: { text: string; isWarning?: boolean }) => (
  <span className="flex h-6 items-center px-1.5">
    <Icon
      icon={isWarning ? TriangleAlert : Info}
      content={text}
      className={isWarning ? 'text-warning' : 'text-muted'}
    />
  </span>
);

/** A short text in the place of a field. */
export const FieldNote = ({ children }: { children: string }) => (
  <span className="flex h-6 items-center truncate px-1.5 text-xs text-muted">{children}</span>
);
