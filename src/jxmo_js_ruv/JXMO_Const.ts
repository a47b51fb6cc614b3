export * from '@/jxmo_js/JXMO_Const'
