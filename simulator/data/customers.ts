/*
 * Defines the simulator's customers and turns them into accounts, at the start and when somebody
 * signs up. CUSTOMERS holds just what differs between them; toAgent fills in the rest from the
 * position in the list and the current day, and createFile adds the stored data. createAccounts
 * runs this for the whole list, and createNewCustomer reuses toAgent with the next free number.
 * Dates are reckoned from the day passed in, so cards and points do not expire as time goes by.
 */
import type { DateTime } from 'luxon';
import { INSTALLATION } from '../../src/config/installation';
import type { RetrieveCustomerAnswer } from '../../src/models/api/customer-messages';
import type { AgentMessage, FopMessage } from '../../src/models/api/session-messages';
import { AcquisitionChannel, CustomerStatus } from '../../src/models/customer/customer-profile';
import { Account } from '../frame/account';
import { endOfDay, wireDate } from '../frame/clock';
import { contact, createFile } from './customer-files';

interface Customer {
  readonly name: string;
  readonly surname: string;
  readonly description: string;
  /** The programme's level; "-" for a customer outside the programme. */
  readonly level: string;
  /**
   * Left out means 0, and then createFile makes no movements either.
   */
  readonly points?: number;
  /** Points of this year that count for the next level, and how many are missing. */
  readonly qualifying?: readonly [points: number, missing: number];
  readonly cards?: readonly Card[];
  /**
   * Replaces whole properties of the finished message without merging them: Nadia's null removes
   * all of LoyaltyInfo.
   */
  readonly more?: Partial<AgentMessage>;
}

/** A saved card: its payment code and last digits. */
type Card = readonly [code: 'V3' | 'M3' | 'AX', lastDigits: string];

/**
 * The number of the first entry in CUSTOMERS; the others follow by position. Fabio, at index 11,
 * gets 2300000112, which his staff offers repeat as text.
 */
const FIRST_ID = 2300000101;
const PASSWORD = 'Simulated-1!';

const promotion = (PromotionId: string, PromotionType: number, DisplayedTextIta: string, DisplayedTextEng: string) => ({
  PromotionId,
  PromotionType,
  DisplayedTextIta,
  DisplayedTextEng,
});

/**
 * Add new customers at the end. The position determines customer number, phone, card numbers,
 * birthday and some consents, so an insertion further up would shift them and break the numbers
 * written out in contacts and offers. First names are keys into the tables of customer-files.ts,
 * so renaming somebody there or here needs both.
 */
const CUSTOMERS: readonly Customer[] = [
  {
    name: 'Giulia',
    surname: 'Bianchi',
    description: 'level Member, 2 saved cards, 1,250 points, 3 contacts',
    level: 'Member',
    points: 1250,
    qualifying: [320, 480],
    cards: [
      ['V3', '1111'],
      ['M3', '4444'],
    ],
  },
  {
    name: 'Marco',
    surname: 'Ferri',
    description: 'level Premium, a voucher, 85.50 € in the wallet',
    level: 'Premium',
    points: 5400,
    qualifying: [1700, 800],
    cards: [['V3', '0026']],
    more: {
      CreditShell: 85.5,
      AvailablePromotions: [
        promotion(
          'VCH-2040',
          5,
          'Per te <b>10 €</b> di sconto sul prossimo viaggio',
          'For you <b>€10</b> off your next trip',
        ),
      ],
    },
  },
  {
    name: 'Elena',
    surname: 'Conti',
    description: 'level Privilege, a promo code, partner card',
    level: 'Privilege',
    points: 12800,
    qualifying: [4800, 1700],
    cards: [['AX', '0005']],
    more: {
      AvailablePromotions: [
        promotion('PRO-3300', 3, 'Sconto del <b>20%</b> riservato a te', 'A <b>20%</b> discount just for you'),
      ],
    },
  },
  {
    name: 'Luca',
    surname: 'Moretti',
    description: 'level Privilege Plus, a special fare, 32,000 points in 120 movements',
    level: 'Platinum',
    points: 32000,
    qualifying: [7100, 0],
    cards: [['M3', '8210']],
    more: {
      AvailablePromotions: [
        promotion('FAR-4100', 4, 'Una tariffa speciale ti aspetta', 'A special fare is waiting for you'),
      ],
    },
  },
  { name: 'Sara', surname: 'Greco', description: 'light: outside the loyalty programme, no address', level: '-' },
  { name: 'Paolo', surname: 'Riva', description: 'level Base, after one journey', level: 'Base', points: 90 },
  {
    name: 'Chiara',
    surname: 'Villa',
    description: 'level Corporate Premium, of a business account, 2 invoice profiles',
    level: 'Premium_Corporate',
    points: 3100,
    qualifying: [900, 1600],
    cards: [['V3', '7777']],
    more: { CorporateInfo: { IdPartner: '700045', VatNumber: '01234560017' } },
  },
  {
    name: 'Davide',
    surname: 'Sala',
    description: 'level Corporate Privilege, automatic invoices',
    level: 'Privilege_Corporate',
    points: 8700,
    qualifying: [3900, 2600],
  },
  {
    name: 'Anna',
    surname: 'Leone',
    description: 'level Corporate Privilege Plus',
    level: 'Platinum_Corporate',
    points: 21500,
    qualifying: [6900, 0],
  },
  {
    name: 'Vittorio',
    surname: 'Serra',
    description: 'level Platinum (VIP), own promo code for up to 4',
    level: 'Platinum_Vip',
    points: 46000,
  },
  {
    name: 'Bianca',
    surname: 'Neri',
    description: 'level Black (VIP), own promo code for up to 6',
    level: 'Black_Vip',
    points: 98000,
  },
  {
    name: 'Fabio',
    surname: 'Costa',
    description: 'employee with all three staff offers',
    level: 'Member',
    points: 400,
    qualifying: [60, 740],
    more: {
      RoleCode: 'WEMP',
      EmployeeOffers: [
        { OfferType: 0, Contacts: [contact('Fabio', 'Costa', '2300000112')] },
        { OfferType: 1, Contacts: [contact('Fabio', 'Costa', '2300000112'), contact('Irene', 'Costa', '2300000212')] },
        {
          OfferType: 2,
          Contacts: [
            contact('Fabio', 'Costa', '2300000112'),
            contact('Irene', 'Costa', '2300000212'),
            contact('Nina', 'Costa', '2300000213'),
            contact('Ugo', 'Costa', '2300000214'),
          ],
        },
      ],
    },
  },
  {
    name: 'Rita',
    surname: 'Gallo',
    description: 'employee without staff offers',
    level: 'Member',
    points: 150,
    qualifying: [20, 780],
    more: { RoleCode: 'WEMP' },
  },
  {
    name: 'Nadia',
    surname: 'Orsi',
    description: 'nothing known of the loyalty programme',
    level: '',
    more: { LoyaltyInfo: null },
  },
];

const endOfMonth = (day: DateTime) => wireDate(endOfDay(day.endOf('month')));

function toAgent(customer: Customer, index: number, today: DateTime): AgentMessage {
  // Sara has no points, qualifying pair or cards; the defaults turn that into 0, [0, 0] and an
  // empty list, so the code below needs no checks.
  const { name, surname, level, points = 0, qualifying: [qualifying, missing] = [0, 0], cards = [], more } = customer;
  // Ten numbers are reserved for each customer, so up to ten cards stay distinct: Giulia's two are
  // 5000 and 5001, Marco's is 5010. The first card expires 14 months ahead, the second 23.
  const toFop = ([code, lastDigits]: Card, position: number): FopMessage => ({
    FopId: 5000 + index * 10 + position,
    PaymentMethodeCode: code,
    PaymentMethodeType: 'ExternalAccount',
    AccountNumber: `************${lastDigits}`,
    AccountNumberId: 80000 + index * 10 + position,
    AccountName: `${name} ${surname}`.toUpperCase(),
    Expiration: endOfMonth(today.startOf('month').plus({ months: 14 + position * 9 })),
  });
  // The order counts: more is spread last, so that a voucher, a role or a credit from CUSTOMERS
  // replaces the neutral value above it.
  return {
    Name: name,
    Surname: surname,
    Email: `${name}.${surname}@example.com`.toLowerCase(),
    PhoneNumber: `+39 320 00001${String(index).padStart(2, '0')}`,
    CustomerId: String(FIRST_ID + index),
    LoyaltyPoints: points,
    LoyaltyLevel: level,
    LoyaltyInfo: {
      LoyaltyLevel: level,
      AvailableLoyaltyPoints: points,
      QualifyingPoints: qualifying,
      NextTierGapPoints: missing,
      JourneyCompleted: level === 'Base' ? 1 : 12,
      ExpirationDate: endOfMonth(today.endOf('year')),
      AmexCardHolder: cards.some(([code]) => code === 'AX'),
    },
    CreditShell: 0,
    FopList: cards.map(toFop),
    RoleCode: 'WCUS',
    BillingAgreementID: null,
    AvailablePromotions: [],
    EmployeeOffers: [],
    ...more,
  };
}

/** The anonymous account and a customer of every kind, with cards and points that are valid on that day. */
export function createAccounts(today: DateTime): Account[] {
  const { username, password } = INSTALLATION.anonymousAccount;
  // The anonymous account comes first and has neither agent nor file. The index below counts
  // CUSTOMERS alone, so this account does not shift the customer numbers.
  return [
    new Account(username, password, 'anonymous', null),
    ...CUSTOMERS.map((customer, index) => {
      // The same agent goes into the account and into createFile, which keeps name, number and
      // e-mail address equal in both.
      const agent = toAgent(customer, index, today);
      return new Account(agent.Email, PASSWORD, customer.description, agent, createFile(agent, index, today));
    }),
  ];
}

/** Who has just signed up. Numbers follow each other, so that no two customers have the same. */
export function createNewCustomer(
  { email, password }: { readonly email: string; readonly password: string },
  form: RetrieveCustomerAnswer,
  accounts: readonly Account[],
  today: DateTime,
): Account {
  // The anonymous account has no agent and counts as 0. The list must not be empty, as Math.max of
  // nothing is -Infinity.
  const last = Math.max(...accounts.map(({ agent }) => Number(agent?.CustomerId ?? 0)));
  const { Name: name = '', SurnameLegalName: surname = '', MobilePhone = '' } = form;
  const person = { name, surname, description: '', level: 'Base' };
  // toAgent adds FIRST_ID to an index, so the wanted number is turned back into one: after
  // 2300000114 the index is 14 and the new number 2300000115. The address and phone it makes up
  // are then replaced by those the customer gave.
  const agent = { ...toAgent(person, last + 1 - FIRST_ID, today), Email: email, PhoneNumber: MobilePhone };
  // The form is spread first, so the number, status and other properties set below win over what
  // was sent.
  const record: RetrieveCustomerAnswer = {
    ...form,
    CustomerId: agent.CustomerId,
    Email: email,
    EmailAziendale: '',
    CanCorporateAssociate: true,
    AcquisitionChannel: AcquisitionChannel.PORTALEB2C,
    Status: CustomerStatus.Fidelizzato,
  };
  // The file is written out instead of taken from createFile; otherwise a new customer called
  // Giulia would receive the contacts of the ready-made one.
  return new Account(email, password, 'signed up', agent, {
    record,
    contacts: [],
    invoiceProfiles: [],
    movements: [],
  });
}
