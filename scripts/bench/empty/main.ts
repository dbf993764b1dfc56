import { createApp, h } from 'vue'

// What any page made with Vue costs at least.
createApp({ render: () => h('main', '你好') }).mount('#app')
