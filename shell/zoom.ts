/*
 * Turns zoom commands into a factor that goes to the settings, the page and the window. Each step
 * starts from the stored factor, not from what the window shows.
 */
import type { AppWindow } from './platform.ts';
import type { Settings } from './settings.ts';

const key = 'interface.zoomfactor';
const step = 0.1;
const [smallest, largest] = [0.1, 3];

/** The zoom commands of the window. The factor outlives it. */
export function zoomCommands(settings: Settings) {
  // A missing, zero or non-numeric setting counts as 1.
  const stored = () => Number(settings.get(key)) || 1;
  async function keepZoom(mainWindow: AppWindow, factor: number) {
    settings.set(key, factor);
    await mainWindow.tellSetting(key, factor);
  }
  // `keepZoom` alone leaves the window's zoom untouched; this changes both.
  async function set(mainWindow: AppWindow, factor: number) {
    await Promise.all([keepZoom(mainWindow, factor), mainWindow.setZoom(factor)]);
  }
  return {
    // From 2.95 a step would give 3.05, so it stops at 3.
    zoomIn: (mainWindow: AppWindow) => set(mainWindow, Math.min(stored() + step, largest)),
    zoomOut: (mainWindow: AppWindow) => set(mainWindow, Math.max(stored() - step, smallest)),
    resetZoom: (mainWindow: AppWindow) => set(mainWindow, 1),
    applyStoredZoom: (mainWindow: AppWindow) => mainWindow.setZoom(stored()),
    keepZoom,
  };
}
