/*
 * Checks how one address setting, however it was typed, becomes the full addresses for requests,
 * files and reports, and how it shrinks to a label.
 */
import { expect, test } from 'vitest';
import { getUrl, simpleServerAdress } from './endpoints.ts';

// Without a scheme the address counts as secure. A port that is given stays, even 80; otherwise it
// is 443, or 8347 for plain http.
test.each([
  ['track.team.com', 'https://track.team.com:443/graphql', 'wss://track.team.com:443/graphql'],
  ['https://track.team.com/graphql', 'https://track.team.com:443/graphql', 'wss://track.team.com:443/graphql'],
  ['track.team.com:9000/graphql', 'https://track.team.com:9000/graphql', 'wss://track.team.com:9000/graphql'],
  ['HTTP://10.0.0.7', 'http://10.0.0.7:8347/graphql', 'ws://10.0.0.7:8347/graphql'],
  ['track.team.com/', 'https://track.team.com:443/graphql', 'wss://track.team.com:443/graphql'],
  ['http://10.0.0.7:80/', 'http://10.0.0.7:80/graphql', 'ws://10.0.0.7:80/graphql'],
])('%s', (address, http, ws) => expect(getUrl(address)).toMatchObject({ http, ws }));

test('addresses of files and reports', () => {
  const { fileUpload, report } = getUrl('team.com');
  expect(fileUpload({ targetType: 'issue' })).toBe('https://team.com:443/upload/file/issue/');
  // Reports go through `URL`, which drops 443 as the default port of https; the upload address
  // above keeps it.
  expect(report({ eventId: '7', mode: 'preview' })).toBe('https://team.com/reports/premade/7/');
  expect(report({ eventId: '7', mode: 'download-print' })).toBe('https://team.com/reports/premade/7/download-print');
});

test('short labels', () => {
  // Only `:443` is cut off, so 8347 stays in the label.
  const labels = ['HTTPS://Team.tarnholm.NET:443/graphql', 'http://localhost:8347/graphql'].map(simpleServerAdress);
  expect(labels).toEqual(['team', 'localhost:8347']);
});
