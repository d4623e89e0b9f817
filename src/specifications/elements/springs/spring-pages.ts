/*
 * Makes a page for each kind of elastic element once, at module load, so that its component stays
 * the same between renders.
 */
import { elementPage } from '../elementPage.tsx';
import { bumpRubberKind, helperSpringKind, reboundSpringKind, springKind, torsionBarKind } from './elastic-kinds.ts';

export const MainSpringsPage = elementPage(springKind);
export const HelperSpringsPage = elementPage(helperSpringKind);
export const ReboundSpringsPage = elementPage(reboundSpringKind);
export const TorsionSpringsPage = elementPage(torsionBarKind);
export const BumpRubbersPage = elementPage(bumpRubberKind);
