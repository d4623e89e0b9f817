/*
 * Checks how values replace the parameters of a path: `$&` goes in literally, an empty value
 * leaves a bare slash, and a name that the template lacks changes nothing.
 */
import { expect, test } from 'vitest';
import { chatPaths, partsPaths, seasonPaths } from './paths.ts';

test.each([
  [partsPaths.getIdPath({ id: '7' }), '/parts/7'],
  [partsPaths.getIdPath({ id: '$&' }), '/parts/$&'],
  [partsPaths.getIdPath({ id: '' }), '/parts/'],
  [partsPaths.getIdPath(), '/parts/:id'],
  [partsPaths.getIndexPath({ id: '7' }), '/parts'],
  [chatPaths.getThreadIdPath({ id: '7' }), '/chat/:threadId'],
  [seasonPaths.getEditPath({ seasonId: '8' }), '/admin/event-manager/race-series/:raceSeriesId/seasons/8/edit'],
])('%s', (path, expected) => expect(path).toBe(expected));
