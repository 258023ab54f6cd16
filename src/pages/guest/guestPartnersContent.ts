/**
 * Lists the partner logos for the guest pages, each built from an id and a display name.
 */
interface PartnerLogo {
  id: string;
  name: string;
  logo: string;
}

/**
 * The id doubles as the file name: 'gaika' gives /guest/partners/gaika.svg, so renaming one means
 * renaming the other.
 */
const partner = (id: string, name: string): PartnerLogo => ({ id, name, logo: `/guest/partners/${id}.svg` });

/** Sample companies. Their marks are drawn by build/art/partners.py. */
export const PARTNER_LOGOS: readonly PartnerLogo[] = [
  partner('polka', 'Янтарная полка'),
  partner('shesternya', 'Шестерня'),
  partner('yaschik', 'Ящик Экспресс'),
  partner('tovarik', 'Товарик'),
  partner('mayak', 'Маяк Логистик'),
  partner('porshen', 'Поршень и Ко'),
  partner('lavka', 'Лавка 39'),
  partner('sever-sklad', 'Северный склад'),
  partner('gaika', 'Гайка'),
  partner('dostavych', 'Доставыч'),
];
