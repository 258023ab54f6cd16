/*
 * Shows a claim's status as a badge, with label and tone from claimStatusLook.
 */
import { claimStatusLook } from '@/lib/claims/claimModel';
import { AppBadge } from '@/ui/AppBadge';

export function ClaimStatusBadge({ status }: { status: string }) {
  const { label, tone } = claimStatusLook(status);
  return <AppBadge tone={tone}>{label}</AppBadge>;
}
