// Icons that features paint for their windows, by the window's number, a line each.
export { drawIcons } from './draws';
export { welfareIcons } from './welfare';
