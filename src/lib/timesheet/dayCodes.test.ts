/*
 * Checks how typed timesheet cells become day codes and hours become half steps.
 */
import { expect, test } from 'vitest';
import { normalizeTimesheetCode, roundHoursToHalf } from './dayCodes';

test('a cell of the timesheet is read in all its spellings', () => {
  expect([' пр ', 'С', 'C', '1', 'true', '8', ''].map(normalizeTimesheetCode)).toEqual([
    'ПР',
    'Я',
    'Я',
    'Я',
    'Я',
    '',
    '',
  ]);
});

test('hours go to the nearest half of a day’s', () => {
  // 7.25 doubles to 14.5, rounds up to 15 and gives 7.5; 7.2 doubles to 14.4 and gives 7.0.
  expect(['7.25', '7,2', '24,4', '-1', 'x', ''].map(roundHoursToHalf)).toEqual([
    '7.5',
    '7.0',
    '24.0',
    '0.0',
    '0.0',
    '0.0',
  ]);
});
