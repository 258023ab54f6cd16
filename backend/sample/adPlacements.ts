/*
 * Builds the example list of advertising placements. Dates are offsets from the given moment, so a
 * finished campaign stays in the past and a planned one ahead. The rows state what is special
 * about them, and the last step numbers them and fills the gaps.
 */
import { isoDate } from '@/lib/dates/calendar';

/**
 * An empty string means that nothing was entered. The cost is different: null is unknown, while 0
 * is a placement that costs nothing.
 */
export interface AdPlacementRow {
  id: number;
  placement_type: string;
  partner_name: string;
  platform: string;
  contact: string;
  description: string;
  cost_amount: number | null;
  cost_currency: string;
  start_date: string;
  end_date: string;
  url: string;
  utm_campaign: string;
  status: string;
}

/** The oldest first. */
export function buildAdPlacements(now: Date): AdPlacementRow[] {
  const day = (offset: number) => isoDate(new Date(now.getTime() + offset * 86_400_000));
  // The type insists on kind, partner and status; other fields may be missing because defaults
  // exist for them.
  const rows: (Pick<AdPlacementRow, 'placement_type' | 'partner_name' | 'status'> & Partial<AdPlacementRow>)[] = [
    {
      placement_type: 'event',
      partner_name: 'Форум «Балтийская логистика»',
      status: 'completed',
      platform: 'Стенд 4 × 3 м',
      description: 'Собрали 46 контактов, восемь компаний уже считают перевозку.',
      cost_amount: 180_000,
      start_date: day(-75),
      end_date: day(-73),
    },
    {
      placement_type: 'seo_link',
      partner_name: 'Каталог перевозчиков области',
      status: 'active',
      platform: 'Сайт',
      cost_amount: 0,
      start_date: day(-40),
    },
    {
      placement_type: 'blogger',
      partner_name: 'Канал «Склад на связи»',
      status: 'active',
      platform: 'Telegram',
      description: 'Два поста о сборных грузах и разбор документов.',
      cost_amount: 45_000,
      start_date: day(-6),
      end_date: day(24),
    },
    {
      placement_type: 'podcast',
      partner_name: 'Подкаст «Груз двести вопросов»',
      status: 'cancelled',
      description: 'Ведущий перенёс сезон.',
    },
    {
      placement_type: 'rented_space',
      partner_name: 'Щит у терминала в Подольске',
      status: 'planned',
      platform: 'Наружная реклама',
      cost_amount: 62_500.5,
      start_date: day(18),
      end_date: day(48),
    },
  ];
  // The row is spread last so that its values win over the defaults, including a cost of 0.
  return rows.map((row, index) => ({
    id: index + 1,
    platform: '',
    contact: '',
    description: '',
    cost_amount: null,
    cost_currency: '₽',
    start_date: '',
    end_date: '',
    url: '',
    utm_campaign: '',
    ...row,
  }));
}
