import { ComingSection } from '../../controls/ComingSection';

interface MediaSectionProps {
  adminToken: string;
}

export function MediaSection(_props: MediaSectionProps) {
  return <ComingSection title="SEO / AEO / GEO" />;
}
