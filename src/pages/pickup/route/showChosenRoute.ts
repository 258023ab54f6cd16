/** Marks where the chosen route begins on the screen. */
export const CHOSEN_ROUTE = 'chosen-route';

/**
 * On a phone the route stands below the lists, and anywhere its head may be scrolled away: without this a press on
 * another route would seem to do nothing. Runs once the press has drawn it; a head in sight stays where it is.
 */
export function showChosenRoute(): void {
  requestAnimationFrame(() => document.getElementById(CHOSEN_ROUTE)?.scrollIntoView({ block: 'nearest' }));
}
