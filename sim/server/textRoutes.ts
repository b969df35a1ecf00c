import { env } from '../../src/platform/config'
import type { Routes } from './server'

const pages = [
  'terms',
  'privacy',
  'pro_faqs',
  'noreport',
  'Bluetooth_ios',
  'Bluetooth_and',
  'position_ios',
  'position_and',
]

const names: Record<string, string> = { R600_pname: 'Smart Mattress' }

export const textRoutes: Routes = {
  'GET /pro/other/description': {
    open: true,
    work: () => ({
      version: '1',
      descriptions: pages.map((type) => ({ type, content: `${env.kelvanorHost.OTHER}/pages/${type}` })),
    }),
  },
  'GET /pro/other/description/copyinfo': () => ({ copyinfo: { en_us: names, zh_cn: names } }),
}
