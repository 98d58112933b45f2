using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Lexora.Kit;

/// <summary>Vector drawings of the game's icons. Season events add pictures of their own.</summary>
public static class Icons
{
    private static readonly PicturePart Bulb = Solid(
        "M-14 22C-14 10-30 4-30-16C-30-33-17-45 0-45C17-45 30-33 30-16C30 4 14 10 14 22Z"
            + Bar(28, 8, 0, 31)
            + Bar(18, 8, 0, 42)
    );
    private static readonly PicturePart[] Connection =
    [
        Solid(Disc(9, 0, 28)),
        Line(12, "M-22.2 5A32 32 0 0 1 22.2 5M-41-14.4A59 59 0 0 1 41-14.4"),
    ];
    private static readonly PicturePart[] Shield =
    [
        Line(10, "M0-44L35-31L35 2C35 24 20 37 0 45C-20 37-35 24-35 2L-35-31Z"),
        Line(9, "M-18 0L-4 14L19-11"),
    ];

    private static readonly PicturePart Clay = Solid(
        Bar(34, 9, 0, -45.5f)
            + "M-11-43L11-43L11-31C11-18 29-10 29 13C29 30 21 44 14 50L-14 50C-21 44-29 30-29 13C-29-10-11-18-11-31Z"
    ) with
    {
        Fill = new Fill(0xFFDDB592, 0xFFC08F69),
    };

    /// <summary>The shaded half of a vase, and a highlight on the other half.</summary>
    private static readonly PicturePart[] VaseLight =
    [
        Solid("M9-43L11-43L11-31C11-18 29-10 29 13C29 30 21 44 14 50L9 50Z") with
        {
            Fill = SKColors.Black.Fade(0.1f),
        },
        Line(4.5f, "M-20 3C-22 10-21 18-17 24") with
        {
            Fill = SKColors.White.Fade(0.8f),
        },
    ];

    private static readonly Dictionary<string, PicturePart[]> PartsByName = new()
    {
        ["advert"] =
        [
            Solid(
                Bar(94, 72, radius: 18)
                    + "M-15.1-17.4L-15.1 17.4A3.5 3.5 0 0 0-9.9 20.4L20.4 3A3.5 3.5 0 0 0 20.4-3L-9.9-20.4A3.5 3.5 0 0 0-15.1-17.4Z"
            ),
        ],
        ["bag"] =
        [
            Solid("M-34-14L34-14L39 30C40 38 35 43 28 43L-28 43C-35 43-40 38-39 30Z"),
            Line(9, "M-17-14L-17-22C-17-33-10-41 0-41C10-41 17-33 17-22L17-14"),
        ],
        ["bell"] =
        [
            Solid("M-34 24C-24 14-26 2-25-10C-24-28-13-36 0-36C13-36 24-28 25-10C26 2 24 14 34 24Z", rounded: 8),
            Solid(Disc(7, 0, -40) + Bar(24, 10, 0, 38)),
        ],
        ["bolt"] = [Solid("M8-44L-26 8L-3 8L-9 44L27-11L3-11Z", rounded: 8)],
        ["bulb"] = [Bulb],
        ["calendar"] =
        [
            Solid(Bar(76, 73, 0, 5, 18)),
            Line(11, "M-20-35L-20-26M20-35L20-26"),
            Solid(Bar(54, 40, 0, 14, 9)) with
            {
                Fill = Palette.Paper,
            },
            Solid(Disc(9.5f, 0, 14)),
        ],
        ["categories"] =
        [
            Solid(Bar(76, 28, 0, -20, 10)),
            Solid(Bar(34, 28, -21, 20, 10) + Bar(34, 28, 21, 20, 10)) with
            {
                Opacity = 0.55f,
            },
        ],
        ["chip"] =
        [
            Solid(Bar(72, 62, 0, 7, 16)),
            Solid(Bar(72, 62, 0, 7, 16)) with
            {
                Fill = Shade(0.32f),
            },
            Solid(Bar(72, 62, 0, -4, 16)),
            Solid(Bar(72, 62, 0, -4, 16)) with
            {
                Fill = new Fill(SKColors.White.Fade(0.35f), SKColors.White.Fade(0)),
            },
        ],
        ["clock"] = [Line(10, Disc(35) + "M0-17L0 2L13 10")],
        ["close"] = [Line(12, "M-24-24L24 24M24-24L-24 24")],
        ["coin"] =
        [
            Solid(Disc(50, 0, 5)) with
            {
                Fill = WithColor(0xFFB8741A),
            },
            Solid(Disc(50)) with
            {
                Fill = WithColor(0xFFFFC84F),
            },
            Line(5, Disc(36.5f)) with
            {
                Fill = WithColor(0xFFE39A2E),
            },
            Line(10, "M-14-20L-14 19.5L14 19.5") with
            {
                Fill = WithColor(0xFFA9650F),
            },
        ],
        ["connection"] = Connection,
        ["connection lost"] =
        [
            .. Connection,
            Solid(Disc(24, 32, 26)) with
            {
                Fill = WithColor(0xFFC9553A),
            },
            Line(7, "M24 18L40 34M40 18L24 34") with
            {
                Fill = SKColors.White,
            },
        ],
        ["copy"] =
        [
            Line(10, Bar(54, 60, 13, 14, 14)),
            Line(10, "M-28 25L-32 25C-37 25-40 22-40 17L-40-32C-40-40-36-44-28-44L8-44C16-44 20-40 20-34"),
        ],
        ["done"] =
        [
            Solid(Disc(48)) with
            {
                Fill = Palette.Leaf,
            },
            Line(14, "M-22 2L-6 17L23-15") with
            {
                Fill = SKColors.White,
            },
        ],
        ["endless"] =
        [
            Line(
                10,
                "M0 0C-8-10-14-15-22-15A15 15 0 0 0-22 15C-14 15-8 10 0 0C8-10 14-15 22-15A15 15 0 0 1 22 15C14 15 8 10 0 0Z"
            ),
        ],
        ["fault"] =
        [
            Solid(Bar(76, 76, 0, 6, 15)) with
            {
                Fill = Palette.ClaySide,
            },
            Solid(Bar(76, 76, radius: 15)) with
            {
                Fill = Palette.Paper,
            },
            Line(9, "M6-38L-8-14L10-2L-7 14L4 38") with
            {
                Fill = Palette.Gold,
            },
        ],
        ["gear"] = [Solid(Gear())],
        ["gift light"] =
        [
            Line(5, "M0-14L0-26M-13-13L-17-24M13-13L17-24M-25-11L-33-20M25-11L33-20") with
            {
                Fill = WithColor(0xFFF0A63A),
            },
        ],
        ["grain"] =
        [
            Line(6, "M-171-27C-80-40 45-14 171-20M-158-1C-68 16 34-20 162 5M-170 27C-68 10 56 34 150 27") with
            {
                Fill = WithColor(0xFFCD9C64),
            },
        ],
        ["haptics"] =
        [
            Line(8, Bar(28, 55, radius: 9)),
            Line(7.5f, "M-28.5-13L-28.5 13M28.5-13L28.5 13M-40-6L-40 6M40-6L40 6"),
        ],
        ["heart"] = [Solid("M0 36C-52 2-42-36-18-34C-8-33-2-26 0-20C2-26 8-33 18-34C42-36 52 2 0 36Z")],
        ["hint medal"] = Medal(ShadePalette.Orchid, 0.62f, Bulb),
        ["home"] =
        [
            Line(11, "M-40 0L0-36L40 0"),
            Solid("M-27 0L0-24L27 0L27 34C27 37 25 39 22 39L9 39L9 16L-9 16L-9 39L-22 39C-25 39-27 37-27 34Z"),
        ],
        ["leaf"] =
        [
            Solid("M41-43C-20-46-44-6-37 32C24 44 43 6 41-43Z"),
            Line(7, "M-41 43C-26 17-10-4 21-21") with
            {
                Fill = WithColor(0xFFFAD7B5),
            },
        ],
        ["lock"] = [Solid(Bar(58, 46, 0, 15, 12)), Line(10, "M-17-8L-17-20C-17-32-9-38 0-38C9-38 17-32 17-20L17-8")],
        ["mail"] = [Line(10, Bar(83, 58, radius: 13)), Line(10, "M-35-22L0 8L35-22")],
        ["minus"] = [Line(12, "M-24 0L24 0")],
        ["moves medal"] = Medal(ShadePalette.Honey, 0.6f, Solid("M8-44L-26 8L-3 8L-9 44L27-11L3-11Z", rounded: 8)),
        ["music"] =
        [
            Line(8.5f, "M-9.5 24L-9.5-23L27.5-31L27.5 16"),
            Solid(Disc(11.5f, -18.5f, 25) + Disc(11.5f, 18.5f, 17)),
        ],
        ["next"] = [Line(12, "M-11-24L13 0L-11 24")],
        ["no advert medal"] = Medal(ShadePalette.Sky, 0.66f, Shield),
        ["pause"] = [Solid(Bar(19, 64, -17.5f, 0, 8) + Bar(19, 64, 17.5f, 0, 8))],
        ["play"] = [Solid("M-20-30L32 0L-20 30Z", rounded: 12)],
        ["plus"] = [Line(12, "M-24 0L24 0M0-24L0 24")],
        ["pointer"] = [Solid("M15-30C7-19-4-9-13-3.5Q-17 0-13 3.5C-4 9 7 19 15 30Z")],
        ["previous"] = [Line(12, "M11-24L-13 0L11 24")],
        ["refused"] =
        [
            Solid(Disc(48)) with
            {
                Fill = WithColor(0xFFC9553A),
            },
            Line(14, "M-17-17L17 17M17-17L-17 17") with
            {
                Fill = SKColors.White,
            },
        ],
        ["restart"] = [Line(11, "M29.1-13.5A33 33 0 1 0 28 19.5M34-39L34-14L9-14")],
        ["screw"] = [Solid(Disc(48, 0, 6)), Solid(Disc(48, 0, 6)) with { Fill = Shade(0.32f) }, Solid(Disc(48, 0, -4))],
        ["screwdriver"] =
        [
            Solid(Bar(96, 14, 0, 5, 5)) with
            {
                Fill = Shade(0.33f),
                Blur = 3,
            },
            Solid("M3-3L38-3L43-5L50-2L50 0L3 0Z") with
            {
                Fill = WithColor(0xFFD8DFE6),
            },
            Solid("M3 0L50 0L50 2L43 5L38 3L3 3Z") with
            {
                Fill = WithColor(0xFF8D9AA5),
            },
            Solid(Bar(9, 14, 0, 0, 2)),
            Solid(Bar(9, 14, 0, 0, 2)) with
            {
                Fill = Shade(0.32f),
            },
            Solid(Bar(50, 20.5f, -25)),
            Solid(Bar(50, 20.5f, -25)) with
            {
                Fill = new Fill(SKColors.White.Fade(0.27f), SKColors.Black.Fade(0.13f)),
            },
            Line(2.7f, "M-24-3.8L-10-3.8M-24 3.8L-10 3.8") with
            {
                Fill = Shade(0.2f),
            },
        ],
        ["shield"] = Shield,
        ["slot 0"] = [Line(16, "M-22-18L22 18M-18 22L18-22")],
        ["slot 1"] = [Line(16, "M-29-8L29 8")],
        ["slot 2"] = [Solid(Bar(44, 44, radius: 5))],
        ["slot 3"] = [Solid("M0-22L22 16L-22 16Z", rounded: 7)],
        ["slot 4"] = [Line(13, Disc(19))],
        ["slot 5"] = [Line(12, "M0-26L0 26M-23-13L23 13M-23 13L23-13")],
        ["sound"] =
        [
            Solid("M-36-9L-22-9L-7-23L-7 23L-22 9L-36 9Z", rounded: 8),
            Line(8.5f, "M11-12A17 17 0 0 1 11 12M27-23A34 34 0 0 1 27 23"),
        ],
        ["hinted 0"] = Hinted(Solid(Disc(46))),
        ["hinted 1"] = Hinted(Solid(Bar(84, 84, radius: 12))),
        ["hinted 2"] = Hinted(Solid("M0-46L46 0L0 46L-46 0Z", rounded: 12)),
        ["hinted 3"] = Hinted(
            Solid("M0 46C-64 8-50-42-22-42C-8-42 0-32 0-28C0-32 8-42 22-42C50-42 64 8 0 46Z", rounded: 4)
        ),
        ["hinted 4"] = Hinted(Solid("M-51-39L51-39L0 50Z", rounded: 14)),
        ["hinted 5"] = Hinted(
            Solid("M0-52L19-32L45-26L37 0L45 26L19 32L0 52L-19 32L-45 26L-37 0L-45-26L-19-32Z", rounded: 4)
        ),
        ["stamp 0"] = [Line(13, "M-26-15L26-15M-26 15L26 15")],
        ["stamp 1"] = [Solid(Disc(30))],
        ["stamp 2"] = [Solid("M0-29L29 22L-29 22Z", rounded: 12)],
        ["stamp 3"] = [Solid(Bar(54, 54, radius: 9))],
        ["stamp 4"] = [Line(19, "M0-27L0 27M-27 0L27 0")],
        ["stamp 5"] = [Line(14, Disc(26))],
        ["stamp 6"] = [Solid("M0-33L9-11L33-9L15 6L21 30L0 17L-21 30L-15 6L-33-9L-9-11Z", rounded: 6)],
        ["stamp 7"] = [Solid("M-32 4A32 32 0 0 1 32 4Z", rounded: 8)],
        ["star"] = [Solid("M0-42L12.3-17L39.9-13L20 6.5L24.7 34L0 21L-24.7 34L-20 6.5L-39.9-13L-12.3-17Z", rounded: 9)],
        ["vase"] = [Clay, .. VaseLight],
        ["vase honey"] = Dipped(ShadePalette.Honey),
        ["vase iris"] = Dipped(ShadePalette.Iris),
        ["vase lagoon"] = Dipped(ShadePalette.Lagoon),
        ["vase rose"] = Dipped(ShadePalette.Rose),
        ["up"] = [Line(14, "M0 40L0-34M-32-4L0-36L32-4")],
        ["tick"] = [Line(13, "M-28 2L-8 22L29-20")],
    };

    static Icons()
    {
        AddGift("gift", ShadePalette.Coral);
        AddGift("gift fern", ShadePalette.Fern);
        AddGift("gift orchid", ShadePalette.Orchid);
        AddGift("gift sky", ShadePalette.Sky);
    }

    public static IEnumerable<string> Names => PartsByName.Keys;

    /// <summary>Registers the icons with the engine when the assembly is loaded.</summary>
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "No game wears the look without its icons.")]
    internal static void Install()
    {
        foreach (var (name, parts) in PartsByName)
        {
            Pictures.Add(name, parts);
        }

        Pictures.IsMirrored = static name => name == "play" && Locally.IsRightToLeft;
    }

    /// <summary>The picture of a closed gift, and its parts when it opens. Each kind of gift has its own color.</summary>
    private static void AddGift(string name, ColorShades shades)
    {
        PartsByName[name] =
        [
            .. GiftBox(shades),
            Solid(Bar(68, 9, 0, 1, 1)) with
            {
                Fill = Shade(0.14f),
            },
            .. GiftLid(shades),
        ];
        PartsByName[name + " box"] = [.. GiftBox(shades), Solid(Bar(64, 10, 0, -3, 5)) with { Fill = shades.Text }];
        PartsByName[name + " lid"] = GiftLid(shades);
    }

    /// <summary>A gift box with a ribbon.</summary>
    private static PicturePart[] GiftBox(ColorShades shades) =>
        [
            Solid(Bar(68, 48, 0, 22, 10)) with
            {
                Fill = shades.Dark,
            },
            Solid(Bar(68, 46, 0, 17, 10)) with
            {
                Fill = new Fill(shades.Medium, shades.Medium.Mix(shades.Dark, 0.2f)),
            },
            Solid(Bar(17, 46, 0, 17, 1)) with
            {
                Fill = new Fill(0xFFFBF3E2, 0xFFEBDFC8),
            },
        ];

    private static PicturePart[] GiftLid(ColorShades shades) =>
        [
            Solid(Bar(82, 21, 0, -8, 8)) with
            {
                Fill = shades.Dark,
            },
            Solid(Bar(82, 19, 0, -11, 8)) with
            {
                Fill = new Fill(shades.Sheen, shades.Medium),
            },
            Solid(Bar(19, 19, 0, -11, 1)) with
            {
                Fill = WithColor(0xFFFBF3E2),
            },
            Solid(
                "M-3-22C-16-20-38-25-37-35C-36-48-10-42-3-22ZM3-22C10-42 36-48 37-35C38-25 16-20 3-22Z",
                rounded: 3
            ) with
            {
                Fill = new Fill(0xFFFFFCF5, 0xFFE6D8BE),
            },
            Solid("M-10-25C-14-33-27-38-28-33C-28-28-18-25-10-25ZM10-25C14-33 27-38 28-33C28-28 18-25 10-25Z") with
            {
                Fill = WithColor(0xFFC9B48E),
            },
            Solid(Bar(15, 13, 0, -23, 6)) with
            {
                Fill = new Fill(0xFFFFFCF5, 0xFFE6D8BE),
            },
        ];

    /// <summary>A light bulb on a badge of the given shape.</summary>
    private static PicturePart[] Hinted(PicturePart badge) =>
        [badge with { Fill = (Fill)Palette.RevealedInk }, Bulb with { Fill = (Fill)Palette.Paper, Scale = 0.66f }];

    /// <summary>A vase whose upper part is glazed.</summary>
    private static PicturePart[] Dipped(ColorShades shades) =>
        [
            Clay,
            Solid(
                "M-11-43L11-43L11-31C11-18 29-10 29 13C25 22 19 10 13 17C9 23 4 31-3 23C-8 15-12 13-16 22C-20 29-27 25-29 13C-29-10-11-18-11-31Z"
            ) with
            {
                Fill = new Fill(shades.Sheen, shades.Medium),
            },
            Solid(Bar(34, 9, 0, -45.5f)) with
            {
                Fill = (Fill)shades.Dark,
            },
            .. VaseLight,
        ];

    /// <summary>A reward's symbol on a colored disc.</summary>
    private static PicturePart[] Medal(ColorShades shades, float scale, params PicturePart[] sign) =>
        [
            Solid(Disc(50, 0, 5)) with
            {
                Fill = shades.Dark,
            },
            Solid(Disc(50)) with
            {
                Fill = new Fill(shades.Sheen, shades.Medium),
            },
            Line(3.5f, Disc(42)) with
            {
                Fill = SKColors.White.Fade(0.35f),
            },
            .. sign.Select(part => part with { Fill = shades.Text, Scale = scale }),
        ];

    private static PicturePart Solid(string path, float rounded = 0) => new(path) { RoundingWidth = rounded };

    private static PicturePart Line(float width, string path) => new(path) { LineWidth = width };

    private static Fill WithColor(uint color) => (SKColor)color;

    /// <summary>
    /// Returns a translucent black fill. It darkens the parts behind it, so that an icon with a single color has
    /// several shades.
    /// </summary>
    private static Fill Shade(float opacity) => SKColors.Black.Fade(opacity);

    private static string Bar(float width, float height, float x = 0, float y = 0, float? radius = null)
    {
        var round = radius ?? height / 2;
        var across = width - 2 * round;
        var down = height - 2 * round;
        string Turn(float right, float below) => Path($"a{round} {round} 0 0 1 {right} {below}");
        return Path($"M{x - across / 2} {y - height / 2}h{across}")
            + Turn(round, round)
            + Path($"v{down}")
            + Turn(-round, round)
            + Path($"h{-across}")
            + Turn(-round, -round)
            + Path($"v{-down}")
            + Turn(round, -round)
            + "Z";
    }

    private static string Disc(float radius, float x = 0, float y = 0) => Bar(2 * radius, 2 * radius, x, y);

    private static string Gear()
    {
        // Draw the hole in the opposite direction. Otherwise the nonzero winding rule would fill it.
        var path = Disc(32) + "M13 0A13 13 0 0 0-13 0A13 13 0 0 0 13 0Z";
        for (var tooth = 0; tooth < 8; tooth++)
        {
            var (sine, cosine) = MathF.SinCos(tooth * MathF.PI / 4);
            string Point(float x, float y) => Path($"{cosine * x - sine * y} {sine * x + cosine * y}");
            path +=
                $"M{Point(-10, -18)}L{Point(-10, -38)}Q{Point(-10, -44)} {Point(-4, -44)}"
                + $"L{Point(4, -44)}Q{Point(10, -44)} {Point(10, -38)}L{Point(10, -18)}Z";
        }
        return path;
    }

    private static string Path(FormattableString path) => path.ToString(CultureInfo.InvariantCulture);
}
