-- What is seen beside the road of levels, by the number of the ground: three small sights in the bays of the road, and three small and three
-- large ones that wide windows see farther away.
-- Each is a list of pictures with place and size: of models/map/ what stands there, of art/map/ what lies there. A "glow" is a light at night.
-- Where the sea is near, the small ones are those of the "shore". A ground "begins" behind its brook, and "ends" before the next one.
return {
    {   -- the orchard
        ends = "bench -130 20 1.1, lamp -50 50 0.9, barrow 50 -20 1, rose 150 20 0.9, glow -50 150 1",
        near = {
            "apple_tree -150 60 1.1, swing -20 0 1.1, rose 110 -40 1, barrow -170 -70 0.9",
            "pond 0 -10 0.95, ducks -20 -10 0.9, bench -90 90 1, lamp -20 100 0.9, cherry_tree 110 70 1, glow -20 190 1",
            "cherry_tree 60 80 1.15, hives -90 30 1.15, wishing_well 90 -60 1.1, rose -180 -40 0.8",
        },
        side = {
            "farm 0 0 1.4, hay 230 -40 1.1, barrow -220 -60 1, crates 120 -110 1, apple_tree -190 90 1.1, glow 0 0 1.8",
            "rose_arch 0 10 1.3, beds -170 -30 1.1, beds 170 -40 1.1, bench 0 -110 1, rose 100 70 1, rose -110 80 0.9",
            "hives 0 -20 1.3, apple_tree 170 60 1.2, cherry_tree -160 70 1.1, crates 110 -70 1.1, stump -120 -50 1.1, rose 30 90 1",
        },
        far = {
            "lake_water 0 0 1, islet -20 -10 1.6, row_boat 190 -50 0.9, ducks -220 -30 1, glow -40 90 1.6",
            "fields 0 20 1.5, scarecrow -30 -30 1.3, hives 330 -90 1.2, barrow -330 -70 1.1",
            "supper 0 0 1.4, apple_tree -170 60 1.2, apple_tree 160 90 1.2, swing 270 -40 1.3, kennel -290 -20 1.2, rose 90 -90 1, glow 0 40 1.7",
        },
    },
    {   -- the park
        begins = "rose_arch 0 10 1.1, bench -140 0 1, bench 130 10 1, rose -60 -60 0.7, rose 70 -60 0.7",
        ends = "supper -70 -10 1.15, lamp 60 40 0.9, rose 130 -20 0.9, glow 60 140 1",
        near = {
            "fountain 0 -10 1.5, bench -150 30 1, bench 140 40 1, rose -90 -80 0.8, rose 90 -80 0.8, glow 0 50 1.5",
            "rose_arch 0 20 1.2, beds -140 -40 1, beds 130 -50 1, barrow 20 -100 0.9",
            "supper 0 -20 1.25, cherry_tree -150 60 1.1, cherry_tree 140 80 0.95, lamp 130 -20 0.9, rose -140 -60 0.9, glow 130 70 1",
        },
        side = {
            "hives 120 -30 1.2, cherry_tree -10 90 1.2, cherry_tree -170 50 1.1, stump -70 -60 1.1, rose 20 -70 1, rose 220 60 0.9",
            "pond 0 -10 1.1, ducks 10 -10 1, swing -200 40 1.2, bench 190 20 1, lamp 120 90 1, glow 120 190 1",
            "wishing_well 0 0 1.4, beds -190 -30 1.1, beds 190 -40 1.1, bench 110 70 1, rose -90 90 1",
        },
        far = {
            "lake_water -140 10 0.8, pavilion 370 60 1.6, ducks -190 10 1.1, rose_arch 370 -50 1.3, rose 270 -30 1, rose 460 -30 1, glow 370 150 2.2",
            "glasshouse -220 0 1.7, fields 160 20 1.1, beds -200 -90 1.1, barrow 40 -100 1.1, glow -220 80 2",
            "fountain 0 0 2.2, rose_arch -230 30 1.4, rose_arch 230 30 1.4, bench -120 -90 1.1, bench 120 -90 1.1, cherry_tree 0 130 1.3, glow 0 90 2",
        },
    },
    {   -- the pines
        begins = "campfire 0 -30 1.3, stump -110 0 1.1, stump 120 -10 1.1, glow 0 0 2",
        ends = "toadstools -80 -10 1.1, stump 80 -20 1.1, stones 160 20 0.9, glow -80 20 1.2",
        near = {
            "camp 0 -10 1.2, crates 130 50 1, pine -130 90 1.1, glow 0 0 1.8",
            "spring 0 -20 0.9, pine -150 60 1, pine 150 70 1.15, stones 150 -70 1",
            "toadstools 10 -10 1.3, stump -140 20 1.2, pine 60 100 1.2, stones 130 -60 1, glow 10 30 1.2",
        },
        side = {
            "kennel 0 0 1.4, pine -170 60 1.2, stump 150 -20 1.3, crates 70 -80 1, pine 200 90 1.1",
            "supper 0 -20 1.3, campfire -190 -40 1.2, pine 170 70 1.2, lamp -110 60 1, glow -110 160 1, glow -190 -20 1.6",
            "pond 0 -10 1.1, ducks -10 -10 1, stones 180 -30 1.3, stump -190 0 1.2, pine 110 110 1.1",
        },
        far = {
            "lake_water 90 20 0.9, row_boat 210 20 1, ducks -60 40 1.1, camp -400 -120 1.3, glow -390 -100 2",
            "spring 0 0 1.5, toadstools -300 -40 1.4, stump 270 -40 1.3, pine -130 130 1.2, pine 150 140 1.2, glow -300 0 1.5",
            "hill 0 -60 1.6, kennel 320 -60 1.3, stones -300 -20 1.3, pine 350 70 1.2, glow 320 -20 1.4",
        },
    },
    {   -- the harvest
        begins = "windmill 90 10 0.85, scarecrow -40 -20 1.2, pumpkins -150 0 0.9, glow 90 40 1.2",
        ends = "hay -110 0 0.9, pumpkins 20 -30 1.1, barrow 140 10 1",
        near = {
            "maple -130 70 1.15, swing 20 20 1.15, hay 160 -30 1, pumpkins -130 -60 1, crates 50 -90 0.9",
            "farm 0 -30 1.3, barrow -200 -90 1, stump 120 -150 1, glow -19 -26 0.5, glow -19 -26 0.4, glow -19 -26 0.3, glow 84 -7 0.5, glow 84 -7 0.4, glow 84 -7 0.3, glow 32 25 0.34, glow 32 25 0.26, glow 40 -80 1.8",
            "pond 0 -10 0.9, ducks 0 -10 0.9, pumpkins 130 60 1.1, maple -130 70 1.1, lamp -20 100 0.9, glow -20 190 1, glow -20 100 2",
        },
        side = {
            "supper 0 -20 1.3, pumpkins 190 -50 1.3, apple_tree -180 60 1.2, crates -130 -70 1, lamp 140 60 1, glow 140 160 1, glow 140 80 1.8",
            "wishing_well 0 10 1.3, barrow -180 -40 1.1, pumpkins 160 -50 1.2, autumn 190 80 1.1, bench -120 70 1",
            "hives 0 0 1.3, beds -190 -30 1.2, beds 190 -30 1.2, maple 70 110 1.2, stump -80 80 1",
        },
        far = {
            "fields 0 20 1.6, scarecrow -30 -30 1.4, hay 400 -50 1.4, pumpkins -380 -80 1.2",
            "windmill -40 20 1.6, hay 170 -20 1.4, crates 90 -80 1.2, barrow -190 -60 1.2, pumpkins 290 -70 1.2, glow -40 90 1.8",
            "lake_water 100 20 0.8, ducks 40 20 1.2, supper -330 -50 1.2, lamp -250 0 1, maple -400 50 1.1, row_boat 230 0 0.9, glow -250 100 1, glow -250 20 2.4",
        },
    },
    {   -- the coast
        begins = "nets -110 0 1.2, crates 0 -30 0.9, row_boat 130 0 1",
        near = {
            "swing 0 10 1.2, pine -150 70 1.15, pine 110 110 0.9, crates 150 -40 1, lamp -90 -40 0.9, glow -90 60 1, glow -90 -10 2.2",
            "supper 0 -20 1.25, pine -150 60 1.1, pine 140 90 1.2, lamp 130 -20 0.9, glow 130 70 1, glow 130 0 2.4",
            "spring 0 -20 0.9, pine -150 60 1, pine 150 70 1.15, bench -190 -50 1, stones 150 -70 1",
        },
        shore = {
            "nets 60 60 1.4, row_boat 310 20 1.05, crates 160 50 1.1, campfire 120 -70 1.2, dune -90 60 1, dune -20 -110 0.9, glow 120 -50 2",
            "beacon 110 10 1.7, stones 20 -50 1.2, stones 206 -30 1.3, row_boat 310 -70 1, dune -90 80 1, dune -40 -90 0.9, glow 106 250 2.4, glow 106 250 0.9",
        },
        side = {
            "pond 0 -10 1.1, ducks 10 -10 1, nets -200 10 1.2, crates -130 -70 1, pine 190 70 1.2",
            "campfire 0 -30 1.4, stump -120 -10 1.2, stump 120 -20 1.2, camp 20 100 1.2, pine 200 110 1.1, glow 0 -10 2.2",
            "kennel 0 0 1.4, toadstools 190 -30 1.1, stones -160 -40 1.3, pine -110 100 1.2, bench 110 80 1",
        },
        far = {
            "hill 0 -60 1.6, supper -340 -60 1.2, pine 280 60 1.2, lamp -240 -30 1, glow -240 70 1.2, glow -240 0 2.6",
            "lake_water -90 0 0.8, row_boat -140 0 1, nets 370 -20 1.3, crates 300 -90 1.1, lamp 440 -60 1, glow 440 40 1.2, glow 440 -30 2.6",
            "spring 0 0 1.4, camp -310 -50 1.3, pine 200 90 1.2, stones 260 -50 1.3, glow -290 -30 2",
        },
    },
}
