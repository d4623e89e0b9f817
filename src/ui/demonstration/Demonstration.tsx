/*
 * Shows the controls of the kit on one page, chapter below chapter, from whole forms down to
 * single controls. The page holds no state and hands its chapters no props, so a chapter can be
 * added, moved or taken out without touching its neighbours. What a chapter shows and how it
 * reacts is settled in its own component.
 */
import type { ReactNode } from 'react';
import { DialogDemonstration } from './DialogDemonstration.tsx';
import { FormDemonstration } from './FormDemonstration.tsx';
import { GridDemonstration, NoteDemonstration } from './ListDemonstration.tsx';
import { PartsDemonstration } from './PartsDemonstration.tsx';
import { PlainFieldsDemoPage } from './PlainFieldsDemoPage.tsx';
import { StatefulFormDemonstration } from './StatefulFormDemonstration.tsx';
import { StatesDemonstration } from './StatesDemonstration.tsx';

/**
 * The heading is an h2 under the h1 of the page; sections inside a chapter go on with h3.
 */
const Chapter = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="flex flex-col gap-2">
    <h2 className="text-lg font-semibold text-strong">{title}</h2>
    {children}
  </section>
);

/** Every control of the kit in all its states, for whoever judges a change of them. */
const Demonstration = () => (
  <div className="flex max-w-360 flex-col gap-6 p-2">
    <h1 className="text-xl font-semibold text-strong">Controls</h1>
    <Chapter title="A form">
      <FormDemonstration />
    </Chapter>
    <Chapter title="A form in a dialog">
      <DialogDemonstration />
    </Chapter>
    <Chapter title="A list">
      <GridDemonstration />
    </Chapter>
    <Chapter title="A note">
      <NoteDemonstration />
    </Chapter>
    <Chapter title="Controls by state">
      <StatesDemonstration />
    </Chapter>
    <Chapter title="Parts">
      <PartsDemonstration />
    </Chapter>
    <Chapter title="Forms that hold their values">
      <StatefulFormDemonstration />
    </Chapter>
    <Chapter title="Plain controls by status, size and spacing">
      <PlainFieldsDemoPage />
    </Chapter>
  </div>
);

export default Demonstration;
