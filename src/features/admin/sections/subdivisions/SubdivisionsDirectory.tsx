import { ComingSection } from '../../controls/ComingSection';

interface SubdivisionsDirectoryProps {
  adminToken: string;
}

export function SubdivisionsDirectory(_props: SubdivisionsDirectoryProps) {
  return <ComingSection title="Справочник подразделений" />;
}
