import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DateHelper } from '~/models/common/date-helper';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { TrainRunningState } from '~/models/travel/real-time-view';
import { ItalyClock } from '~/services/ui/italy-clock';
import { TrainNews } from './train-news';

const { LATE, IN_TIME, ARRIVED, DEP_DELAY, WARNING } = TrainRunningState;
const MINUTE = 60_000;

describe('TrainNews', () => {
  const start = DateHelper.NowInItaly();
  const now = signal(start);
  /** Heard now, of a train that leaves in so many minutes; then time passes. */
  function hear(runningState: TrainRunningState, leavesIn: number, later: number) {
    now.set(start);
    TestBed.configureTestingModule({ providers: [{ provide: ItalyClock, useValue: { now } }] });
    const news = TestBed.inject(TrainNews);
    const journey = { key: 'OUT', depTime: new Date(start.getTime() + leavesIn * MINUTE) } as TicketJourney;
    news.tell('OUT', { runningState, delayAmount: 18, actArrPlatform: '4' });
    now.set(new Date(start.getTime() + later * MINUTE));
    return { status: news.statusOf(journey), delay: news.delayOf(journey) };
  }

  it.each([
    ['while the train runs', LATE, -60, 11, true],
    ['not when nothing was heard any more', LATE, -60, 30, false],
    ['for as long as the train has not left', DEP_DELAY, 120, 119, true],
    ['but not that it has not left once it should have', DEP_DELAY, 5, 6, false],
  ])('is told to the ticket %s', (_, state, leavesIn, later, isTold) => {
    expect(hear(state, leavesIn, later).status?.delayAmount).toBe(isTold ? 18 : undefined);
  });

  it.each([
    [LATE, 28],
    [IN_TIME, 10],
    [ARRIVED, 18],
    [WARNING, undefined],
    [DEP_DELAY, undefined],
  ])('knows by state %i how long a train may still be on its way', (state, delay) => {
    expect(hear(state, -60, 600).delay).toBe(delay);
  });
});
