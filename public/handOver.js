// The host may hand over a material before the page is there that shows it. That page takes the function over.
window.material_id = ''
window.loadMaterialForOrigin = (id) => {
  window.material_id = id
}
