// Plain JavaScript, since tools/ uses it before anything is compiled.
import { statSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const commands = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'microsoft-edge-stable',
];
const macNames = ['Google Chrome', 'Chromium', 'Microsoft Edge'];
const windowsPaths = [
  'Google/Chrome/Application/chrome.exe',
  'Microsoft/Edge/Application/msedge.exe',
  'Chromium/Application/chrome.exe',
];

/** Where a browser that can be driven may lie, likeliest first. */
export function browserPlaces() {
  const { env, platform } = process;
  if (env.VELMORA_BROWSER) return [env.VELMORA_BROWSER];
  if (platform === 'darwin')
    return ['', env.HOME ?? ''].flatMap((home) =>
      macNames.map((name) => `${home}/Applications/${name}.app/Contents/MacOS/${name}`),
    );
  if (platform === 'win32')
    return [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA].flatMap((folder) =>
      folder ? windowsPaths.map((path) => join(folder, path)) : [],
    );
  const folders = [...(env.PATH ?? '').split(delimiter), '/usr/bin', '/usr/local/bin', '/snap/bin'];
  return [...new Set(folders.filter(Boolean))].flatMap((folder) => commands.map((name) => join(folder, name)));
}

function isFile(path) {
  try {
    return statSync(path).isFile();
  } catch {
    // It isn't there, or lies in a folder that this user may not read.
    return false;
  }
}

export const findBrowser = () => browserPlaces().find(isFile);
