/*
 * Sets up the returns desk of the sample with its sessions, carriers and stop words. Short plans
 * are turned into jobs, each with its source files and, where its state allows, a processed
 * workbook. The costly parts, which are the shipment, the Excel bytes and the workbook, sit behind
 * functions that run on demand, and the files and workbook of a job draw on one shared shipment.
 */
import { COMPANY_REQUISITES } from '@/lib/companyDetails';
import type { ReturnsSources } from '@/lib/returns/build';
import { serializeReturnsWorkbook } from '@/lib/returns/savedForm';
import type { ParsedPackingList } from '@/lib/returns/types';
import { ulNumberFromFileName } from '@/lib/returns/ulTitles';
import { russianDay, shiftDay } from '../calendar';
import { SAMPLE_LOGINS } from '../logins';
import { once } from '../once';
import { createStore } from '../store';
import { excelFile, packingListGrid, shipmentGrid } from './files';
import { finishedWorkbook } from './finished';
import { processSources } from './process';
import type { Carrier, FileRole, GlobalStopWord, ReturnsDesk, ReturnsFile, ReturnsJob } from './records';
import { makeShipment } from './shipment';

const OWNER = SAMPLE_LOGINS.returns.login;
const COLLEAGUE = SAMPLE_LOGINS.manager.login;

/**
 * A plan without a state becomes a processed session without customs papers, and one without an
 * owner belongs to OWNER.
 */
interface SessionPlan {
  title: string;
  parcels: number;
  lists: readonly string[];
  ownerLogin?: string;
  /** "finished": with customs papers; "files": not processed yet; "late": the server gave up, the page's own result was stored. */
  state?: 'finished' | 'files' | 'late' | 'unreadable';
}

/**
 * Gives texts, as list numbers may have leading zeros: numbersFrom(5010101, 20) runs from
 * "5010101" to "5010120".
 */
const numbersFrom = (first: number, count: number) =>
  Array.from({ length: count }, (_, index) => String(first + index));

/** The oldest first. */
function sessionPlans(): SessionPlan[] {
  // The remainders vary the sessions without a generator. Index 2, for example, has no title, 24 +
  // 74 = 98 parcels and the three lists from 5009021 on. Steps of 10 keep the list numbers of the
  // sessions apart.
  const usual = Array.from({ length: 19 }, (_, index) => ({
    title: index % 4 === 2 ? '' : `Возвраты, рейс ${index + 101}`,
    parcels: 24 + ((index * 37) % 140),
    lists: numbersFrom(5009001 + index * 10, 1 + (index % 3)),
    ownerLogin: index % 5 === 3 ? COLLEAGUE : OWNER,
  }));
  // The position decides the id, the seed and the day of a session, so a plan put in the middle
  // changes all those after it.
  return [
    ...usual,
    { title: 'Большой возврат, 10 000 посылок', parcels: 10_000, lists: numbersFrom(5010101, 20) },
    { title: 'Возвраты Казань', parcels: 60, lists: ['5010021'], ownerLogin: COLLEAGUE },
    { title: 'Нечитаемый УЛ', parcels: 30, lists: ['5010031', '5010032'], state: 'unreadable' },
    { title: 'Возвраты Самара', parcels: 90, lists: ['5010041', '5010042'], state: 'late' },
    { title: '', parcels: 48, lists: ['5010051', '5010052'], state: 'files' },
    { title: 'Возвраты Москва', parcels: 300, lists: ['5010001', '0071', '5010003'], state: 'finished' },
  ];
}

export function createReturnsDesk(now: Date): ReturnsDesk {
  const carriers = createStore(() => CARRIERS);
  const stopWords = createStore(() => STOP_WORDS);
  const plans = sessionPlans();
  // With 25 plans the day offset runs from -25 to -1, so the last session is from yesterday. The
  // hour goes from 9 to 16 and then starts over.
  const jobs = createStore(() =>
    plans.map((plan, index) => sessionOf(plan, index + 1, shiftDay(now, index - plans.length, 9 + (index % 8), 15))),
  );
  return { jobs, carriers, stopWords };
}

function sessionOf(plan: SessionPlan, id: number, created: Date): ReturnsJob {
  const { title, parcels, lists, ownerLogin = OWNER, state } = plan;
  // A session of thousands of parcels is made when somebody opens it.
  const sources = once(() => makeShipment({ seed: id, parcels, lists, day: russianDay(created) }));
  // Taken from the constant and not from the store, so later edits of stop words don't reach these
  // workbooks. A colleague's sessions find no words here, as both belong to OWNER.
  const ownWords = STOP_WORDS.filter((word) => word.ownerLogin === ownerLogin);
  // Processing waits until the workbook is asked for; customs papers are added to the processed
  // result, so they come second.
  const workbook = once(() => {
    const processed = processSources(sources(), ownWords);
    return serializeReturnsWorkbook(state === 'finished' ? finishedWorkbook(processed, CARRIERS, created) : processed);
  });
  // Describes a session that went well; the states below replace only what differs.
  const job: ReturnsJob = {
    id,
    title,
    createdAt: created.toISOString(),
    status: 'ready',
    ownerLogin,
    files: sourceFiles(lists, sources, state === 'unreadable'),
    workbook,
  };
  if (state === 'files') return { ...job, status: 'new', workbook: null };
  // Keeps its workbook in spite of the error status, unlike an unreadable session, which has none.
  if (state === 'late') return { ...job, status: 'error', errorMessage: 'Сервер не успел обработать файлы' };
  return state === 'unreadable' ? { ...job, status: 'error', workbook: null } : job;
}

/** Real Excel files, written when they are asked for. */
function sourceFiles(lists: readonly string[], sources: () => ReturnsSources, isDamaged: boolean): ReturnsFile[] {
  const shipmentName = 'Отправка Калининград.xlsx';
  const files: ReturnsFile[] = lists.map((ulNumber, index) => {
    // The last of several lists gets the second priority; a list on its own stays in the first.
    const role: FileRole = lists.length > 1 && index === lists.length - 1 ? 'ul_prio2' : 'ul_prio1';
    // One office still works with an old program.
    const name = `УЛ ${ulNumber}.${index === 2 ? 'xls' : 'xlsx'}`;
    const grid = () => {
      // Relies on the shipment holding its lists in the order of the numbers, first priority
      // before second. The cast hides that a mismatch would give undefined.
      const list = [...sources().ulPrio1, ...sources().ulPrio2][index] as ParsedPackingList;
      // Without its headings nobody knows what the columns are.
      return packingListGrid(list).filter((_, row) => !isDamaged || row !== 2);
    };
    // Starts at 2, because the shipment file has id 1.
    return {
      id: index + 2,
      role,
      name,
      ulNumber: ulNumberFromFileName(name) ?? '',
      bytes: once(() => excelFile(name, grid())),
    };
  });
  const bytes = once(() => excelFile(shipmentName, shipmentGrid(sources().otpravka)));
  // The shipment file goes first and has no list number of its own.
  return [{ id: 1, role: 'otpravka', name: shipmentName, ulNumber: '', bytes }, ...files];
}

/**
 * Serves both as the first content of the carriers' store and as the source for the finished
 * workbook.
 */
const CARRIERS: readonly Carrier[] = [
  {
    id: 1,
    name: COMPANY_REQUISITES.name,
    legalAddress: COMPANY_REQUISITES.address,
    inn: COMPANY_REQUISITES.inn,
    kpp: '',
    loadingAddress: 'Калининград, Причальная улица, 12',
    unloadingAddress: 'Подольск, Складской проезд, 4',
  },
  {
    id: 2,
    name: 'ООО «Дюна Транс»',
    legalAddress: '236010, Калининград, Песчаная улица, 8',
    inn: '3900000017',
    kpp: '390001001',
    loadingAddress: 'Калининград, Причальная улица, 12',
    unloadingAddress: 'Подольск, Складской проезд, 4',
  },
];

/**
 * One word for each match mode, each with a different result.
 */
const STOP_WORDS: readonly GlobalStopWord[] = [
  { id: 1, ownerLogin: OWNER, word: 'Фонарь', result: 'STOP', matchMode: 'partial' },
  { id: 2, ownerLogin: OWNER, word: 'Kitchen knife', result: 'Проверить', matchMode: 'exact' },
];
