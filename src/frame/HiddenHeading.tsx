import { useLocation } from 'react-router';
import { pageName } from './pageTitle.ts';

/** The heading of a page that has no room for one: for who can't see it. */
export const HiddenHeading = () => <h1 className="sr-only">{pageName(useLocation().pathname)}</h1>;
