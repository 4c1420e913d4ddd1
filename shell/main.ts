document.querySelector('#shell')!.innerHTML = '<iframe src="/homeTabs2_index.html"></iframe>'
