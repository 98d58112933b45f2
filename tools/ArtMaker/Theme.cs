namespace Lexora.ArtMaker;

/// <summary>The look of one season event: its colors, its emblem and its landscape.</summary>
internal sealed record Theme(string Name, string Season, ArtColors Colors, ColorShades Shades)
{
    private static readonly SKColor[] DarkButton = [0xFF6B4070, 0xFF5B345F];

    public static readonly IReadOnlyList<Theme> All =
    [
        new(
            "blossom",
            "spring",
            new()
            {
                seed = 7,
                sky = [0xFFBFE4EC, 0xFFE6F0EA, 0xFFFFE9DF],
                ridges = [0xFFD3E3B4, 0xFFB2D391, 0xFF8ABF78, 0xFF5A9C68, 0xFF2F7058],
                tray = 0xFF2A6350,
                title = 0xFF7A2B50,
            },
            ShadePalette.Rose
        )
        {
            Sign = static brush => Flower(brush, 0xFFDE5F8D, 1),
            Far = static brush =>
            {
                foreach (
                    var (x, y, size) in new[]
                    {
                        (50, 232, 1f),
                        (122, 240, 0.85f),
                        (196, 246, 0.8f),
                        (268, 254, 0.7f),
                        (828, 254, 0.75f),
                        (900, 246, 0.8f),
                        (972, 240, 0.85f),
                        (1042, 234, 0.95f),
                    }
                )
                {
                    Tree(brush, x, y, 0.38f * size);
                }
            },
            FarSide = static brush =>
            {
                foreach (
                    var (x, y, size) in new[]
                    {
                        (70, 246, 0.8f),
                        (150, 236, 1.25f),
                        (226, 248, 0.9f),
                        (512, 256, 0.65f),
                        (566, 252, 0.8f),
                        (800, 240, 1.4f),
                        (884, 250, 0.95f),
                    }
                )
                {
                    Tree(brush, x, y, 0.38f * size);
                }
            },
            NearSide = static brush =>
            {
                Tree(brush, 806, 190, 0.6f);
                Tree(brush, 250, 250, 0.8f);
                Tree(brush, 600, 400, 1.25f);
                Tree(brush, 120, 470, 1.05f);
                Flowers(brush, 11, 24, new(20, 420, 1060, 530));
            },
            Near = static brush =>
            {
                Tree(brush, 72, 222, 0.72f);
                Tree(brush, 1010, 212, 0.7f);
                Tree(brush, 106, 440, 1);
                Tree(brush, 978, 420, 0.86f);
                Flowers(brush, 3, 22, new(30, 420, 1050, 530));
            },
            Drift = static brush =>
                brush.Scatter(5, 16, new(90, 20, 990, 560), (x, y, chance) =>
                    brush.At(
                        x,
                        y,
                        0.8f + 0.5f * chance,
                        () => brush.Path("M-14 0C-8-10 8-10 14 0C8 8-8 8-14 0Z", ((SKColor)0xFFEE86A8).Fade(0.75f)),
                        360 * chance
                    )
                ),
            Offer = (static brush => Flower(brush, 0xFFDE5F8D, 1), static brush => Tree(brush, 0, 50, 0.34f)),
        },
        new(
            "seaside",
            "summer",
            new()
            {
                seed = 9,
                swell = 0.35f,
                dusk = 0.04f,
                sky = [0xFF6CC3EE, 0xFFADE0F4, 0xFFEAF7EE],
                ridges = [0xFF7FCBD2, 0xFF43A9BE, 0xFF17678A, 0xFF0F5474, 0xFFF4DFB4],
                tray = 0xFF17627F,
                title = 0xFF0F4A63,
                help = Palette.Paper,
            },
            ShadePalette.Lagoon
        )
        {
            Sign = Boat,
            Far = static brush =>
            {
                brush.Path("M4 290C40 214 96 160 150 186C214 218 270 264 340 290Z", 0xFF8FCFC0);
                brush.Path("M700 290C780 260 830 190 920 176C990 168 1040 226 1076 290Z", 0xFF8FCFC0);
                brush.Path("M760 290C860 258 960 246 1070 290Z", 0xFF62B5A8);
            },
            FarSide = static brush =>
            {
                brush.Path(
                    "M60 290C150 236 190 150 290 140C380 132 420 206 500 232C560 252 610 272 660 290Z",
                    0xFF8FCFC0
                );
                brush.Path("M20 290C120 262 250 246 380 290Z", 0xFF62B5A8);
                brush.At(820, 262, 0.5f, () => Boat(brush));
                brush.Path("M900 290C940 262 990 258 1030 290Z", 0xFF8FCFC0);
            },
            NearSide = static brush =>
            {
                Waves(brush, 12, 11, new(60, 20, 1020, 330));
                brush.At(800, 120, 0.8f, () => Boat(brush));
                brush.At(300, 250, 1.1f, () => Boat(brush));
                Parasol(brush, 560, 486, 1);
                Grass(brush, (120, 520, 1f), (210, 534, 0.7f), (760, 508, 0.9f), (960, 526, 1.1f));
            },
            Near = static brush =>
            {
                Waves(brush, 8, 9, new(60, 20, 1020, 330));
                brush.At(116, 226, 1.35f, () => Boat(brush));
                Lighthouse(brush);
                Grass(brush, (90, 512, 1f), (170, 530, 0.7f), (880, 500, 0.8f), (1030, 506, 1.1f));
            },
            Drift = static brush =>
            {
                foreach (var (x, y, size) in new[] { (150, 150, 1f), (930, 90, 0.85f) })
                {
                    brush.At(x, y, size, () =>
                    {
                        brush.Bar(-80, 0, 190, 34, SKColors.White.Fade(0.5f), 17);
                        brush.Bar(-40, -32, 150, 34, SKColors.White.Fade(0.5f), 17);
                        brush.Bar(-110, 32, 130, 30, SKColors.White.Fade(0.4f), 15);
                    });
                }

                foreach (var (x, y, size) in new[] { (200, 330, 1f), (130, 390, 0.75f), (860, 300, 0.9f) })
                {
                    brush.At(x, y, size, () => brush.Path("M-30-4C-22-16-8-14 0 0C8-14 22-16 30-4", SKColors.White, 7));
                }
            },
            Offer = (Boat, static brush => Parasol(brush, 6, 48, 0.38f)),
        },
        new(
            "harvest",
            "autumn",
            new()
            {
                seed = 6,
                swell = 0.9f,
                sky = [0xFF6E5A8C, 0xFFC97F86, 0xFFF8C48E],
                ridges = [0xFFC9776F, 0xFFA25566, 0xFF7A3F5C, 0xFF552D4C, 0xFF391F3B],
                tray = 0xFF3F2342,
                card = 0xFF4A2A4E,
                button = DarkButton,
                buttonSide = 0xFF2F1833,
                barTrack = 0xFF2C1630,
                accent = Palette.Sun,
                title = 0xFF3F2342,
                help = 0xFFF4EEE2,
            },
            ShadePalette.Apricot
        )
        {
            Sign = static brush => brush.Picture("leaf", 0, 0, 100, 0xFFDF7A4F),
            Far = static brush =>
            {
                foreach (var (x, y, size) in new[] { (58, 268, 0.42f), (116, 264, 0.44f), (176, 262, 0.4f) })
                {
                    brush.At(x, y, size, () => Sheaf(brush, 0xFFA9606A, 0xFF8C4A5C));
                }

                Windmill(brush);
            },
            FarSide = static brush =>
            {
                Farmhouse(brush, 300, 268);
                foreach (
                    var (x, y, size) in new[]
                    {
                        (470, 266, 0.4f),
                        (640, 270, 0.3f),
                        (690, 268, 0.36f),
                        (90, 270, 0.34f),
                        (900, 268, 0.46f),
                    }
                )
                {
                    brush.At(x, y, size, () => Sheaf(brush, 0xFFA9606A, 0xFF8C4A5C));
                }
            },
            NearSide = static brush =>
            {
                foreach (
                    var (x, y, size) in new[]
                    {
                        (820, 130, 0.6f),
                        (420, 200, 0.8f),
                        (700, 400, 1.15f),
                        (170, 350, 0.95f),
                        (330, 500, 1.3f),
                    }
                )
                {
                    brush.At(x, y, size, () => Sheaf(brush, 0xFFDB8A62, 0xFFB86A52));
                }
            },
            Near = static brush =>
            {
                foreach (
                    var (x, y, size) in new[]
                    {
                        (48, 150, 0.7f),
                        (1034, 146, 0.66f),
                        (122, 430, 1.05f),
                        (966, 320, 1.1f),
                    }
                )
                {
                    brush.At(x, y, size, () => Sheaf(brush, 0xFFDB8A62, 0xFFB86A52));
                }
            },
            Drift = static brush => Stars(brush, 26, 0.6f),
            Offer = (
                static brush => brush.Picture("leaf", 0, 0, 100, 0xFFDF7A4F),
                static brush => brush.At(0, 48, 0.54f, () => Sheaf(brush, 0xFFDB8A62, 0xFFB86A52))
            ),
        },
        new(
            "snowfall",
            "winter",
            new()
            {
                seed = 8,
                swell = 0.8f,
                dusk = 0.05f,
                sky = [0xFF101D44, 0xFF284680, 0xFF7DA2D2],
                ridges = [0xFF9DBBE0, 0xFFB9D0EA, 0xFFD0E0F1, 0xFFE2ECF7, 0xFFF3F7FB],
                tray = 0xFF1B2F5E,
                card = 0xFF233B72,
                button = [0xFF35548F, 0xFF2A4579],
                buttonSide = 0xFF14234A,
                barTrack = 0xFF14234A,
                accent = Palette.Sun,
                title = 0xFFF7FAFF,
                help = 0xFF173052,
            },
            ShadePalette.Sky
        )
        {
            Sign = static brush => Flake(brush, 0xFF2F78B0),
            Far = static brush =>
            {
                Mountain(brush, 110, 276, 210, 190);
                Mountain(brush, 952, 282, 240, 210);
                // Low enough to be hidden completely in the header of a card, where the ground is higher.
                Mountain(brush, 824, 290, 104, 80);
            },
            FarSide = static brush =>
            {
                Mountain(brush, 250, 288, 330, 250);
                Mountain(brush, 420, 290, 210, 140);
                Mountain(brush, 60, 292, 170, 110);
                Mountain(brush, 760, 290, 250, 180);
                Mountain(brush, 880, 292, 130, 84);
            },
            NearSide = static brush =>
            {
                foreach (
                    var (x, y, size) in new[]
                    {
                        (850, 180, 0.6f),
                        (300, 230, 0.8f),
                        (380, 250, 0.65f),
                        (640, 420, 1.2f),
                        (740, 450, 0.9f),
                        (130, 500, 1.4f),
                    }
                )
                {
                    brush.At(x, y, size, () => Fir(brush));
                }
            },
            Near = static brush =>
            {
                foreach (
                    var (x, y, size) in new[]
                    {
                        (64, 216, 0.8f),
                        (1004, 256, 0.95f),
                        (118, 438, 1.15f),
                        (964, 430, 1.3f),
                    }
                )
                {
                    brush.At(x, y, size, () => Fir(brush));
                }
            },
            Drift = static brush => Stars(brush, 46, 0.95f),
            Offer = (
                static brush => Flake(brush, 0xFFF3F7FB),
                static brush => brush.At(0, 50, 0.38f, () => Fir(brush))
            ),
        },
    ];

    /// <summary>The event's emblem, drawn in a box of 100 x 100 around the origin.</summary>
    public required Action<Brush> Sign { get; init; }

    /// <summary>Draws the objects on the horizon. They stand on the ground at a y coordinate of about 270.</summary>
    public required Action<Brush> Far { get; init; }

    /// <summary>
    /// Draws the objects next to the play button. They must not be cut off at the sides, because a wide window shows
    /// the picture's edges.
    /// </summary>
    public required Action<Brush> Near { get; init; }

    /// <summary>
    /// Draws the objects on the horizon to the left of <see cref="Far"/>, for wide windows. The right side shows them
    /// mirrored, so they should differ in size and distance rather than stand out.
    /// </summary>
    public required Action<Brush> FarSide { get; init; }

    /// <summary>Draws the objects to the left of <see cref="Near"/>, for wide windows.</summary>
    public required Action<Brush> NearSide { get; init; }

    /// <summary>Draws petals, clouds, birds, stars or snow in the air.</summary>
    public required Action<Brush> Drift { get; init; }

    /// <summary>
    /// The two objects next to the gift in the season's offer, drawn in a box of 100 x 100 around the origin.
    /// </summary>
    public required (Action<Brush> First, Action<Brush> Second) Offer { get; init; }

    private static void Flower(Brush brush, SKColor color, float scale) => brush.At(0, 0, scale, () =>
        {
            for (var petal = 0; petal < 5; petal++)
            {
                brush.At(
                    0,
                    0,
                    1,
                    () => brush.Path("M0-4C-30-14-28-46-9-47L0-39L9-47C28-46 30-14 0-4Z", color),
                    72 * petal
                );
            }

            for (var thread = 0; thread < 5; thread++)
            {
                brush.At(0, 0, 1, () => brush.Path("M0-8L0-24", SKColors.White.Fade(0.85f), 3.5f), 72 * thread + 36);
            }

            brush.Disc(0, 0, 10, 0xFFF7CB5C);
        });

    /// <summary>Draws flowers at random places of an area.</summary>
    private static void Flowers(Brush brush, int seed, int count, SKRect area) =>
        brush.Scatter(seed, count, area, (x, y, chance) => brush.At(x, y, 0.16f + 0.06f * chance, () =>
            {
                brush.Path("M0 20L0 190", 0xFF6FA86A, 16);
                Flower(
                    brush,
                    chance < 0.33f ? 0xFFF8C4D4
                        : chance < 0.66f ? 0xFFFDF1DC
                        : 0xFFF9DE84,
                    1
                );
            }));

    private static void Boat(Brush brush)
    {
        brush.Path("M-4-38C-30-22-36-4-36 12L-4 12Z", 0xFFF6B8A4);
        brush.Path("M4-46C28-26 38-6 38 12L4 12Z", 0xFFEF8068);
        brush.Path("M-40 20L40 20C40 34 30 42 16 42L-16 42C-30 42-40 34-40 20Z", 0xFF1C7C6E);
    }

    /// <summary>Draws light lines on the water.</summary>
    private static void Waves(Brush brush, int seed, int count, SKRect area) =>
        brush.Scatter(seed, count, area, (x, y, chance) =>
            brush.Path($"M{x - 30 - 20 * chance:0} {y:0}L{x + 30:0} {y:0}", SKColors.White.Fade(0.22f), 6)
        );

    private static void Grass(Brush brush, params (float X, float Y, float Size)[] tufts)
    {
        foreach (var (x, y, size) in tufts)
        {
            brush.At(x, y, size, () =>
                brush.Path(
                    "M0 0C-4-26-16-44-30-52M0 0C-2-30-6-50-8-66M0 0C4-28 12-48 22-60M0 0C8-20 24-34 40-38",
                    0xFF6E9A66,
                    9
                )
            );
        }
    }

    private static void Parasol(Brush brush, float x, float foot, float size) =>
        brush.At(
            x,
            foot,
            size,
            () =>
            {
                brush.Path("M0 0L0-170", 0xFF8A6A4A, 10);
                brush.Path("M-112-150C-100-226-50-262 0-262C50-262 100-226 112-150Z", 0xFFFBF6EA);
                brush.Path("M-112-150C-100-226-50-262 0-262C-34-238-48-200-50-150Z", 0xFFEF8068);
                brush.Path("M50-150C48-200 34-238 0-262C50-262 100-226 112-150Z", 0xFFEF8068);
            },
            8
        );

    private static void Flake(Brush brush, SKColor color)
    {
        for (var arm = 0; arm < 6; arm++)
        {
            brush.At(
                0,
                0,
                1,
                () => brush.Path("M0 0L0-45M0-29L-11-39M0-29L11-39M0-15L-10-23M0-15L10-23", color, 7),
                60 * arm
            );
        }
    }

    /// <summary>Draws a blossoming tree. The position is the foot of its trunk.</summary>
    private static void Tree(Brush brush, float x, float foot, float size) => brush.At(x, foot, size, () =>
        {
            brush.Bar(-8, -120, 16, 120, 0xFF5B4A5E, 4);
            brush.Oval(0, -190, 80, 96, 0xFFEE8CB0);
            brush.Oval(-14, -204, 56, 70, ((SKColor)0xFFF6A9C4).Fade(0.6f));
            foreach (
                var (dotX, dotY) in new[]
                {
                    (-44, -190),
                    (-20, -236),
                    (12, -216),
                    (40, -188),
                    (-10, -172),
                    (24, -146),
                    (-34, -140),
                    (46, -226),
                    (2, -262),
                }
            )
            {
                brush.Disc(dotX, dotY, 7, ((SKColor)0xFFFCE3EB).Fade(0.8f));
            }
        });

    private static void Lighthouse(Brush brush) => brush.At(972, 470, 1, () =>
        {
            brush.Path("M-46 0L-32-240L32-240L46 0Z", 0xFFFBF6EA);
            brush.Path("M-43-50L-39-114L39-114L43-50Z", 0xFFEF8068);
            brush.Path("M-36-166L-33-222L33-222L36-166Z", 0xFFEF8068);
            brush.Path("M8-240L32-240L46 0L14 0Z", SKColors.Black.Fade(0.08f));
            brush.Bar(-24, -282, 48, 42, 0xFFFFE39A);
            brush.Bar(-42, -246, 84, 12, 0xFF0F4A63, 4);
            brush.Path("M-40-282L0-336L40-282Z", 0xFF0F4A63);
        });

    /// <summary>Draws a sheaf of grain, tied in the middle.</summary>
    private static void Sheaf(Brush brush, SKColor color, SKColor shade)
    {
        brush.Path(
            "M-62-180C-40-168 40-168 62-180C44-130 22-104 20-86C24-56 44-26 60 0L-60 0C-44-26-24-56-20-86C-22-104-44-130-62-180Z",
            color
        );
        brush.Path(
            "M-38-168C-26-130-14-106-11-88C-14-60-26-30-34-4M0-172L0-4M38-168C26-130 14-106 11-88C14-60 26-30 34-4",
            shade,
            7
        );
        brush.Bar(-26, -98, 52, 18, shade, 8);
    }

    private static void Farmhouse(Brush brush, float x, float foot) => brush.At(x, foot, 1, () =>
        {
            brush.Bar(-70, -62, 140, 62, 0xFF6E3A58);
            brush.Path("M-88-58L-52-112L52-112L88-58Z", 0xFF5A2F4C);
            brush.Bar(-40, -44, 22, 22, 0xFFF3C27E, 3);
            brush.Bar(18, -44, 22, 22, 0xFFF3C27E, 3);
        });

    private static void Windmill(Brush brush) => brush.At(926, 268, 1, () =>
        {
            brush.Path("M-42 0L-26-130C-16-152 16-152 26-130L42 0Z", 0xFF6E3A58);
            for (var sail = 0; sail < 4; sail++)
            {
                brush.At(
                    0,
                    -128,
                    1,
                    () =>
                    {
                        brush.Path("M0 0L0-108", 0xFF5A2F4C, 8);
                        brush.Path("M4-30L34-30L34-106L4-106Z", 0xFF8C4A62);
                    },
                    90 * sail + 24
                );
            }

            brush.Disc(0, -128, 12, 0xFF5A2F4C);
        });

    /// <summary>
    /// Draws a mountain whose foot fades into mist, because the height of the ground behind it differs.
    /// </summary>
    private static void Mountain(Brush brush, float x, float foot, float width, float height) =>
        brush.At(x, foot, 1, () =>
        {
            var half = width / 2;
            const float cap = 0.42f;
            SKColor rock = 0xFF6E93C6;
            using var slope = SKPath.ParseSvgPathData(FormattableString.Invariant($"M{-half} 0L0 {-height}L{half} 0Z"));
            using var paint = new SKPaint { IsAntialias = true };
            new Fill(rock, rock.Fade(0)).Apply(paint, new(-half, -0.5f * height, half, 0));
            brush.Canvas.DrawPath(slope, paint);
            brush.Path(
                FormattableString.Invariant(
                    $"M0 {-height}L{half * cap} {-height * (1 - cap)}L{half * 0.16f} {-height * 0.66f}L{-half * 0.05f} {-height * 0.54f}L{-half * 0.2f} {-height * 0.67f}L{-half * cap} {-height * (1 - cap)}Z"
                ),
                0xFFF3F7FB
            );
        });

    private static void Fir(Brush brush)
    {
        brush.Bar(-9, -40, 18, 40, 0xFF2A3E63, 3);
        foreach (var (foot, half) in new[] { (-28, 74), (-92, 60), (-152, 44) })
        {
            brush.Path($"M{-half} {foot}L0 {foot - 104}L{half} {foot}Z", 0xFF2A4B7C);
            brush.Path(
                $"M{-half} {foot}C{-half / 2} {foot - 14} {-half / 3} {foot + 8} 0 {foot - 4}C{half / 3} {foot - 14} {half / 2} {foot + 8} {half} {foot}L{half - 16} {foot - 24}L{-half + 16} {foot - 24}Z",
                0xFFF3F7FB
            );
        }

        brush.Path("M0-256L-20-222C-8-212 8-216 20-222Z", 0xFFF3F7FB);
    }

    private static void Stars(Brush brush, int count, float opacity) =>
        brush.Scatter(count, count, new(20, 10, 1060, 590), (x, y, chance) =>
            brush.Disc(x, y, 2 + 5 * chance, Palette.Moonlight.Fade(opacity * (0.4f + 0.6f * chance)))
        );
}
