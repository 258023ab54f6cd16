import { useCallback, useEffect, useState } from 'react';
import { addUnsavedSource } from '@/lib/forms/unsavedWork';
import type { CarryOn } from './sectionTypes';

const STEP_MS = 20_000;

/** For a section's long work that must not end with its tab. Signing out ends it, and so does leaving the page. */
export function useCarryOn(): CarryOn {
  const [step, setStep] = useState<Parameters<CarryOn>[0]>(null);
  useEffect(() => {
    if (!step) return;
    const release = addUnsavedSource(() => true);
    const timer = setInterval(async () => {
      const goesOn = await step();
      if (!goesOn) setStep((present) => (present === step ? null : present));
    }, STEP_MS);
    return () => {
      clearInterval(timer);
      release();
    };
  }, [step]);
  return useCallback((next) => setStep(() => next), []);
}
