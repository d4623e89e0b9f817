import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { toast } from 'react-toastify';
import { Button } from '../../ui/Button.tsx';
import type { Selection } from '../SelectionContext.tsx';

/** In a development build only: fills the server with a day at the track. */
export function DevScenarioButton({ onReady }: { onReady: (selection: Selection) => void }) {
  const client = useQueryClient();
  const [isRunning, setIsRunning] = useState(false);
  async function run() {
    setIsRunning(true);
    try {
      // Loaded when it is used, so that no shipped page carries it.
      const { generateDevScenario } = await import('./generateDevScenario.ts');
      const selection = await toast.promise(generateDevScenario(), {
        pending: 'Generating the dev scenario...',
        success: 'Dev scenario generated',
        error: { render: ({ data }) => `Dev scenario failed: ${(data as Error).message}` },
      });
      void client.invalidateQueries();
      onReady(selection);
    } catch {
      // The toast has said it.
    } finally {
      setIsRunning(false);
    }
  }
  return (
    <Button
      condensed
      isLoading={isRunning}
      disabled={isRunning}
      onClick={run}
      toolTip="(shows in dev only) seed a running event/session/runsheets/tyres for today"
    >
      DEV: Generate scenario
    </Button>
  );
}
