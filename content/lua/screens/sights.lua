-- What is seen beside the road of levels, by the number of the ground: three small sights in the bays of the road, and three large ones that wide windows see farther away.
-- Each is a list of pictures with place and size: of models/map/ what stands there, of art/map/ what lies there. A "glow" is a light at night.
return {
    {   -- the orchard
        near = {
            "apple_tree -150 60 1.1, swing -20 0 1.1, rose 110 -40 1, barrow -170 -70 0.9",
            "pond 0 -10 0.95, ducks -20 -10 0.9, bench -90 90 1, lamp -20 100 0.9, cherry_tree 110 70 1, glow -20 190 1",
            "cherry_tree 60 80 1.15, hives -90 30 1.15, wishing_well 90 -60 1.1, rose -180 -40 0.8",
        },
        far = {
            "lake_water 0 0 1, islet -20 -10 1.6, row_boat 190 -50 0.9, ducks -220 -30 1, glow -40 90 1.6",
            "fields 0 20 1.5, scarecrow -30 -30 1.3, hives 330 -90 1.2, barrow -330 -70 1.1",
            "supper 0 0 1.4, apple_tree -170 60 1.2, apple_tree 160 90 1.2, swing 270 -40 1.3, kennel -290 -20 1.2, rose 90 -90 1, glow 0 40 1.7",
        },
    },
    {   -- the park
        near = {
            "fountain 0 -10 1.5, bench -150 30 1, bench 140 40 1, rose -90 -80 0.8, rose 90 -80 0.8, glow 0 50 1.5",
            "rose_arch 0 20 1.2, beds -140 -40 1, beds 130 -50 1, barrow 20 -100 0.9",
            "supper 0 -20 1.25, cherry_tree -150 60 1.1, cherry_tree 140 80 0.95, lamp 130 -20 0.9, rose -140 -60 0.9, glow 130 70 1",
        },
        far = {
            "lake_water 0 0 0.9, pavilion 285 10 1.6, ducks -60 0 1.1, rose_arch -340 -60 1.3, glow 285 120 2.2",
            "glasshouse -220 0 1.7, fields 160 20 1.1, beds -200 -90 1.1, barrow 40 -100 1.1, glow -220 80 2",
            "fountain 0 0 2.2, rose_arch -230 30 1.4, rose_arch 230 30 1.4, bench -120 -90 1.1, bench 120 -90 1.1, cherry_tree 0 130 1.3, glow 0 90 2",
        },
    },
    {   -- the pines
        near = {
            "camp 0 -10 1.2, crates 130 50 1, pine -130 90 1.1, glow 0 0 1.8",
            "spring 0 -20 0.9, pine -150 60 1, pine 150 70 1.15, stones 150 -70 1",
            "toadstools 10 -10 1.3, stump -140 20 1.2, pine 60 100 1.2, stones 130 -60 1, glow 10 30 1.2",
        },
        far = {
            "lake_water 0 0 1, row_boat 120 0 1, ducks -150 20 1.1, camp -380 -90 1.3, glow -380 -70 2",
            "spring 0 0 1.5, toadstools -300 -40 1.4, stump 270 -40 1.3, pine -130 130 1.2, pine 150 140 1.2, glow -300 0 1.5",
            "hill 0 -60 1.6, kennel 320 -60 1.3, stones -300 -20 1.3, pine 350 70 1.2, glow 320 -20 1.4",
        },
    },
    {   -- the harvest
        near = {
            "beds -100 40 1.1, beds 100 20 1.1, scarecrow 0 -30 1.3, pumpkins -130 -80 1",
            "hay -70 20 1.4, barrow 100 -20 1.1, crates 30 -80 1, autumn 120 90 1.1",
            "pond 0 -10 0.9, ducks 0 -10 0.9, pumpkins 130 60 1.1, autumn -130 70 1.1, lamp -20 100 0.9, glow -20 190 1",
        },
        far = {
            "fields 0 20 1.6, scarecrow -30 -30 1.4, hay 400 -50 1.4, pumpkins -380 -80 1.2",
            "mill -40 20 1.6, sails -40 168 1.5, hay 170 -20 1.4, crates 90 -80 1.2, barrow -190 -60 1.2, pumpkins 290 -70 1.2, glow -40 90 1.8",
            "lake_water 0 0 0.9, ducks -60 0 1.2, supper -370 -60 1.2, row_boat 150 -20 0.9, glow -370 -30 1.6",
        },
    },
    {   -- the coast
        near = {
            "beacon 0 -20 1.2, stones -110 -30 1.1, stones 90 -60 0.9, glow -4 150 2",
            "nets -60 30 1.3, row_boat 50 -50 1.1, crates 100 40 1",
            "camp 0 -20 1.1, bench 10 80 1.1, glow 0 -10 1.8",
        },
        far = {
            "hill 0 -60 1.6, camp -330 -40 1.2, pine 280 60 1.2, glow -330 -20 1.8",
            "lake_water 0 0 0.9, row_boat -60 0 1, nets 370 -50 1.3, crates 330 -110 1.1",
            "spring 0 0 1.4, supper -290 -50 1.3, pine 200 90 1.2, stones 260 -50 1.3, glow -290 -20 1.6",
        },
    },
}
