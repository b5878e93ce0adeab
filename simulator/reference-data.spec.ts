import { ENV } from '~/config/env';
import type { ClassOfServiceNode, FareBasisNode, VyxContentResponse } from '~/models/api/content-records-messages';
import type { OneOrMore, StationsAnswer } from '~/models/api/stations-messages';
import { DataHelper } from '~/models/common/data-helper';
import { FARE_BASES } from './data/fare-catalogue';
import { createSimulator } from './simulator';

const { vyx, api } = ENV;
const simulator = createSimulator();

async function readDocument<T = unknown>(ContentID: number): Promise<T> {
  const body = JSON.stringify({ ContentID, MD5checksum: '', SourceSystem: 3 });
  const response = await simulator.fetch(api.BASE_URL + api.booking.getVYXContent, { method: 'POST', body });
  return DataHelper.ByteArray2Json<T>(((await response.json()) as VyxContentResponse).Data);
}

interface FareGrid {
  grid: {
    fareCells: { fare: { id: string; fareBasis: OneOrMore<FareBasisNode> }[] };
    classOfServices: { group: { classesOfService: { classOfService: ClassOfServiceNode[] } } };
  };
  DatesbyChannel: object;
}

describe('content documents', () => {
  it.each([
    ['fareGridID_IT', 'fareGrids'],
    ['fareGridID_EN', 'fareGrids'],
    ['connections_IT', 'root'],
    ['connections_EN', 'root'],
    ['seaConnections_IT_EN', 'Boats'],
    ['accessFeeStations_IT_EN', 'AccessFeeStationList'],
    ['vipDiscount_IT_EN', 'ScontoVipList'],
    ['wepPortalsConfig', 'WebPortalsConfig'],
    ['ssrList', 'SSRList'],
    ['fareUpgradeRules', 'FareUpgradeRules'],
  ] as const)('%s can be read, unless its fault is set', async (key, root) => {
    expect(await readDocument(vyx[key])).toHaveProperty(root);
    simulator.faults.add({ at: 'GetVYXContent', where: { ContentID: vyx[key] }, times: 1, answer: 'brokenDocument' });
    await expect(readDocument(vyx[key])).rejects.toThrow();
  });

  it('knows every fare on sale and its class of service, and the last day on sale', async () => {
    simulator.clock.stopAt('2027-03-15T23:30:00Z');
    const { grid, DatesbyChannel } = (await readDocument<{ fareGrids: FareGrid }>(vyx.fareGridID_EN)).fareGrids;
    const classes = grid.classOfServices.group.classesOfService.classOfService.map(({ id }) => id);
    expect(classes).toEqual(grid.fareCells.fare.map(({ id }) => id));
    const codes = grid.fareCells.fare.flatMap(({ fareBasis }) => fareBasis).map(({ code }) => code);
    expect(codes).toEqual(FARE_BASES.map(({ code }) => code));
    expect(new Set(codes).size).toBe(codes.length);
    expect(DatesbyChannel).toEqual({ maxdateiOS: '16/08/2027', maxdateAndroid: '16/08/2027' });
  });
});

describe('stations', () => {
  it('connects known stations both ways, and never those of one city', async () => {
    const address = api.stations.BASE_URL + api.stations.url.replace('{LANG}', 'it-IT').replace('{MD5}', '');
    const { StationConfig } = (await (await simulator.fetch(address)).json()) as StationsAnswer;
    const known = StationConfig.XmlStationInfo.station.map(({ code }) => code);
    const pairs = StationConfig.MarketHash!.station.flatMap(({ departureStation, arrivalStation }) =>
      arrivalStation.map(({ text }) => `${departureStation}-${text}`),
    );

    expect(pairs.filter((pair) => !pairs.includes(pair.split('-').reverse().join('-')))).toEqual([]);
    expect(pairs.flatMap((pair) => pair.split('-')).filter((code) => !known.includes(code))).toEqual([]);
    expect(pairs).toEqual(expect.arrayContaining(['RM0-MI0', 'RMT-MC_', 'CPR-RMT', 'MTR-RM0']));
    expect(pairs).not.toEqual(expect.arrayContaining(['RMT-RTB']));
    expect(pairs).not.toEqual(expect.arrayContaining(['RMT-RM0']));
  });
});
