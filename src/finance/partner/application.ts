import { taxNumberOf } from '@/store/session/root'
import type { TrellanSignUp } from '@/store/session/users'

/** What the store hands in for an account with the partner. */
export interface Application {
  email: string
  nrc: File
  tpinCertificate: File
  pacraCertificate: File
}

interface Registration {
  CustomerName?: string | null
  Cell?: string | null
  Addr1?: string | null
  Addr3?: string | null
}

export function applicationToSend(application: Application, store: Registration, database: string): TrellanSignUp {
  const { email, nrc, tpinCertificate, pacraCertificate } = application
  return {
    tpin: taxNumberOf(store.Addr3),
    storeDB: database,
    email,
    contact_number: store.Cell ?? '',
    // The partner takes two lines, of which a registration has only the first.
    store_address: `${store.Addr1 ?? ''}\n`,
    storeName: store.CustomerName ?? '',
    tpin_certificate: tpinCertificate,
    fileType: extensionOf(tpinCertificate),
    pacra_certificate: pacraCertificate,
    fileType2: extensionOf(pacraCertificate),
    nrc,
    fileType3: extensionOf(nrc),
  }
}

const extensionOf = ({ name }: File) => name.slice(name.lastIndexOf('.') + 1)
