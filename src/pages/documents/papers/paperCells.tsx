import { stripCompanyForm } from '@/lib/format/names';
import { DateWithWeekday } from '@/ui/DateWithWeekday';

// What the tables and cards of tariffs, acts and contracts show alike.

export const customerText = ({ customerName }: { customerName: string }) => stripCompanyForm(customerName) || '—';

export const dayCell = (date: string) => (date ? <DateWithWeekday value={date} /> : '—');
