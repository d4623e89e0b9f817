import { Icon } from '../../ui/Icon.tsx';
import { Info } from '../../ui/icons.ts';

/** What one should know about the heading before it. */
export const Hint = ({ text }: { text: string }) => (
  <Icon icon={Info} size={12} content={text} className="text-muted" />
);
