import { taxNumberOf, type StoreRegistrationDetails } from '@/store/session/root'

export interface NewStoreRoom {
  storeName: string
  storeReference: string
  email: string
  /** Lets the server tell a repeated request from a new one. */
  localid: string
}

/** What `addStoreToCustomer` takes for a store room, which has its parent's tax number, address and phone. */
export function storeRoomRequest(
  room: NewStoreRoom,
  parent: Partial<StoreRegistrationDetails>,
  mainCustomerID: number | string,
) {
  return {
    ...room,
    tpin: taxNumberOf(parent.Addr3),
    address: parent.Addr1,
    address2: parent.Addr2,
    Cell: parent.Cell,
    mainCustomer: mainCustomerID,
    storeLocation: null,
    queryParams: { mainCustomerID },
  }
}
