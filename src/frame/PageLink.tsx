import { Link, type LinkProps } from 'react-router';
import { cn } from '../ui/cn.ts';
import { mayOpen } from './mayOpen.ts';

interface PageLinkProps extends Omit<LinkProps, 'to'> {
  to: string;
  /** Coloured also without the pointer on it, where it stands within a text. */
  isMarked?: boolean;
}

/** Leads to a page of another area. To whoever may not open that, it is a text like any other. */
export const PageLink = ({ to, isMarked, className, ...rest }: PageLinkProps) =>
  mayOpen(to) ? (
    <Link
      {...rest}
      to={to}
      className={cn('hover:underline', isMarked ? 'text-accent' : 'hover:text-accent', className)}
    />
  ) : (
    <span className={className}>{rest.children}</span>
  );
