import { ApplicationSettingsSection } from './ApplicationSettingsSection.tsx';
import { ProcessingEnginesSection } from './engines/ProcessingEnginesSection.tsx';
import {
  EventConfigurationSection,
  QueueManagerSection,
  SessionManagerSection,
  SessionTypesSection,
} from './SessionSections.tsx';

/** How the agent finds the data files, whose runs they are, and what it makes of them. */
export const ProcessingConfigTab = () => (
  <div className="flex max-w-256 flex-col gap-3 pt-3">
    <h2 className="text-lg font-semibold text-strong">Detailed processing Configuration</h2>
    <EventConfigurationSection />
    <SessionManagerSection />
    <SessionTypesSection />
    <QueueManagerSection />
    <ApplicationSettingsSection />
    <ProcessingEnginesSection />
  </div>
);
