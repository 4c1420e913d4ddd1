/*
 * Mounts BenchForm alone, with no plugins or other setup.
 */
import { createApp } from 'vue'
import BenchForm from './BenchForm.vue'

createApp(BenchForm).mount('#app')
