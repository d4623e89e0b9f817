/*
 * Plays through a save during which the user goes on editing, with the hook mounted in a small
 * screen and a list of templates that is not read again.
 */
import { act, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { openScreen } from '../../records/openScreen.tsx';
import { type ReportTemplateState, useReportTemplateState } from './useReportTemplateState.ts';

test('a template that is saved keeps what was changed meanwhile, and shows nothing older until the list is read again', async () => {
  // Each render puts the newest result here, so the checks below must read state afresh after
  // every act.
  let state = {} as ReportTemplateState;
  function Report() {
    const [id, choose] = useState('t');
    state = useReportTemplateState(null, id, choose);
    return null;
  }
  openScreen(Report, '/report', '/report', {
    GetReportTemplates: { reportTemplates: { items: [{ _id: 't', name: 'Race' }] } },
  });
  await waitFor(() => expect(state.template?.name).toBe('Race'));
  const titled = (noteTitle: string) => ({
    ...state.pageConfigs,
    overview: { ...state.pageConfigs.overview, noteTitle },
  });
  const title = () => state.pageConfigs.overview.noteTitle;

  const sent = titled('Sent');
  act(() => state.updatePageConfigs(sent));
  // Taken before the later change, as a save under way would hold it.
  const { keepSaved } = state;
  act(() => state.updatePageConfigs(titled('Later')));
  act(() => keepSaved('t', sent));
  expect([title(), state.isDirty]).toEqual(['Later', true]);
  // Back at the saved pages nothing is dirty, yet the list still has the older title; the draft's
  // outdated mark keeps that from replacing "Sent".
  act(() => state.updatePageConfigs(sent));
  expect([title(), state.isDirty]).toEqual(['Sent', false]);
});
