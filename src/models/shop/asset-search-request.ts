import { isCorporateEdition } from '~/models/common/edition';
import { BaseModel } from '~/models/common/base-model';
import type { Agent } from '~/models/customer/agent';
import { AssetProductType } from './products-search';

export enum AssetStatus {
  Active = 0,
  Inactive = 1,
}

interface CustomerKeys {
  CustomerIdBuyer?: string;
  CustomerIdHolder?: string;
  Email?: string;
}

interface PartnerKeys {
  PartnerIdHolder?: string;
  PartnerIdBuyer?: string;
  PartitaIva?: string;
}

interface AssetKeys {
  AssetID?: string;
  Type: AssetProductType;
  Status?: AssetStatus;
}

/** What the session knows of the traveller. */
interface HolderSession {
  readonly currentInfo: { readonly Agent: Agent | null };
  isCustomerLogged(): boolean;
}

/** Asks for the packs of trips that somebody has bought. */
export class AssetSearchRequest extends BaseModel {
  Customer: CustomerKeys | null = null;
  Partner: PartnerKeys | null = null;
  Asset: AssetKeys | null = null;
  PagingControl = null;

  constructor(source?: Partial<AssetSearchRequest> | null) {
    super();
    this.assign(source);
  }

  /** All packs of a holder; of every status unless one is given. */
  create(agent: Agent | null, status?: AssetStatus): this {
    if (isCorporateEdition()) this.Partner = this.asPartner(agent);
    else this.Customer = this.asCustomer(agent?.CustomerId);
    this.Asset = { Type: AssetProductType.Carnet, ...(status !== undefined && { Status: status }) };
    return this;
  }

  /** One pack, by the first thing that is known of its holder: the business, the e-mail address, the customer. */
  createForSingleAsset(
    session: HolderSession,
    assetId: string,
    email?: string | null,
    vatNumber?: string | number | null,
    partnerIdHolder?: string | null,
  ): void {
    this.Asset = { AssetID: assetId, Type: AssetProductType.Carnet };
    const { Agent: agent } = session.currentInfo;
    if (isCorporateEdition()) {
      this.Partner = this.asPartner(agent);
      return;
    }
    this.Customer = {};
    if (vatNumber) this.Partner = { PartitaIva: String(vatNumber) };
    if (partnerIdHolder) this.Partner = { ...this.Partner, PartnerIdHolder: partnerIdHolder };
    else if (email) this.Customer = { Email: email };
    else if (session.isCustomerLogged()) this.Customer = this.asCustomer(vatNumber ? '' : agent?.CustomerId);
  }

  private asCustomer(id = ''): CustomerKeys {
    return { CustomerIdBuyer: id, CustomerIdHolder: id };
  }

  private asPartner(agent: Agent | null): PartnerKeys {
    const id = agent?.CorporateInfo?.IdPartner ?? '';
    return { PartnerIdHolder: id, PartnerIdBuyer: id };
  }
}
