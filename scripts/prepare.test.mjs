/*
 * Pins both edges of the supported Node.js ranges: 21.7.3 is refused although it is newer than
 * 20.19.0.
 */
import { expect, test } from 'vitest';
import { isNodeSupported } from './prepare.mjs';

test.each([
  ['18.20.8', false],
  ['20.18.3', false],
  ['20.19.0', true],
  ['21.7.3', false],
  ['22.11.0', false],
  ['22.12.0', true],
  ['23.0.0', true],
  ['24.1.0', true],
])('Node.js %s is taken: %s', (version, isSupported) => {
  expect(isNodeSupported(version)).toBe(isSupported);
});
