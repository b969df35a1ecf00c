/*
 * Registers the few parts of the chart library that the charts need, before importers can call
 * `init`.
 */
import { BarChart, LineChart } from 'echarts/charts'
import { GridSimpleComponent, MarkAreaComponent } from 'echarts/components'
import { use } from 'echarts/core'
import { CanvasRenderer } from 'echarts/renderers'

export { init } from 'echarts/core'

use([LineChart, BarChart, GridSimpleComponent, MarkAreaComponent, CanvasRenderer])
