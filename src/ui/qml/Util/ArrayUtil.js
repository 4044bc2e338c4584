.pragma library

// `size` numbers: start, start + step, start + 2 * step and so on.
function range(size, start, step) {
    return Array.from({length: size}, (_, i) => start + i * step)
}
