import { measureCargoList } from './cargoList.mjs';
import { measureConsole } from './console.mjs';
import { measureConsoleDashboards } from './consoleDashboards.mjs';
import { measureConsoleMessages } from './consoleMessages.mjs';
import { measureDashboard } from './dashboard.mjs';
import { measureDocuments } from './documents.mjs';
import { measureFirstVisit } from './firstVisit.mjs';
import { measureLongDay } from './longDay.mjs';
import { measureMarketplace } from './marketplace.mjs';
import { measureOrders } from './orders.mjs';
import { measurePickup } from './pickup.mjs';
import { measureReturns } from './returns.mjs';
import { measureSendings } from './sendings.mjs';
import { measureTimesheet } from './timesheet.mjs';

/** What is measured, under its title. */
export const SECTIONS = {
  'First visit': measureFirstVisit,
  'Cargo list': measureCargoList,
  Dashboard: measureDashboard,
  Documents: measureDocuments,
  Orders: measureOrders,
  Sendings: measureSendings,
  'Pickup dispatch': measurePickup,
  'Marketplace deliveries': measureMarketplace,
  Returns: measureReturns,
  Console: measureConsole,
  Timesheet: measureTimesheet,
  'Console dashboards': measureConsoleDashboards,
  'Console messages': measureConsoleMessages,
  'A long day': measureLongDay,
};
