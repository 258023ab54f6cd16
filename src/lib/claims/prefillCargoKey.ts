/** Local storage: the cargo number with which the next new claim opens. */
export const CLAIM_PREFILL_CARGO_KEY = 'quarn.docs.claims.prefillCargoNumber';
