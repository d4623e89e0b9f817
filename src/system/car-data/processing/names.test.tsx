/*
 * Checks that whatever refers to a session type by name keeps up when that type is renamed or
 * removed. Each test draws the three sections in one StatefulForm, as they share their values
 * through it, then acts as a user would. Results are read from the drawn select and, after a
 * submit, from the saved values.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { StatefulForm } from '../../../ui/stateful-form/StatefulForm.tsx';
import { QueueManagerSection, SessionManagerSection, SessionTypesSection } from './SessionSections.tsx';

/**
 * A function, so that each test gets objects of its own. The queue and the offload list both refer
 * to Logger, while only the offload list refers to Live, so a rename that moves the wrong one
 * shows up.
 */
const opened = () => ({
  PostProcessingConfig: {
    SessionManagerConfiguration: { OffloadFolder: 'D:', OffloadSessionTypes: ['Logger', 'Live'] },
    SessionTypesConfiguration: { SessionTypes: [{ name: 'Logger' }, { name: 'Live' }] },
    QueueManagerConfiguration: { Queues: [{ Name: 'Garage', SessionType: 'Logger' }] },
  },
});

function open() {
  const saved: ReturnType<typeof opened>[] = [];
  render(
    <StatefulForm initialValues={opened()} onSubmit={async (values) => saved.push(values)}>
      <SessionManagerSection />
      <SessionTypesSection />
      <QueueManagerSection />
      <button type="submit">Save</button>
    </StatefulForm>,
  );
  // Queues have a name field too. The session types are drawn before them, so the first one found
  // is that of Logger.
  const [first] = screen.getAllByRole('textbox', { name: /^Name/ });
  // Looked up anew at each call, so that it gives the present state. The queue section is drawn
  // last, hence the last select.
  const ofQueue = () => screen.getAllByRole<HTMLSelectElement>('combobox', { name: /SessionType/ }).at(-1)?.value;
  return { saved, first, ofQueue };
}

test('what refers to a session type by its name follows when that changes, also by way of another one', async () => {
  const { saved, first, ofQueue } = open();
  await userEvent.clear(first);
  // Left while it is that of another one
  await userEvent.type(first, 'Live');
  // Leaving the field here makes two session types called Live. The typing that follows may move
  // only what came from Logger, so the offload list has to end as 'Live car', 'Live' and not as
  // 'Live car' twice.
  await userEvent.tab();
  await userEvent.type(first, ' car{Enter}');
  expect(ofQueue()).toBe('Live car');
  // The submit is handled asynchronously, so the values may arrive after the key press has
  // returned.
  await expect.poll(() => saved.length).toBe(1);
  const processing = saved[0].PostProcessingConfig;
  expect(processing.QueueManagerConfiguration.Queues[0].SessionType).toBe('Live car');
  expect(processing.SessionManagerConfiguration.OffloadSessionTypes).toEqual(['Live car', 'Live']);
});

test('a queue whose session type is gone shows none, and not the next one', async () => {
  const { ofQueue } = open();
  await userEvent.click(screen.getAllByRole('button', { name: 'Remove session type' })[0]);
  expect(ofQueue()).toBe('');
});
