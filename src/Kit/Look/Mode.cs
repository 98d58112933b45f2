namespace Lexora.Kit;

/// <summary>Colors of a level type or the lobby: the landscape from top to bottom, and the board.</summary>
public sealed record Mode(int Seed, SKColor[] Sky, SKColor[] Ridges, SKColor Tray, SKColor Place)
{
    /// <summary>Brightness in percent above which a color is too bright to fill the whole window.</summary>
    private const float MaxBrightness = 80;

    public static readonly Mode Normal = new(
        1,
        [0xFFB9DDE0, 0xFFDDEDE2, 0xFFFBEDD3],
        [0xFFA9CFC8, 0xFF7FB7B1, 0xFF529794, 0xFF317377, 0xFF1F565E],
        0xFF1D525A,
        0xFF163F47
    );
    public static readonly Mode Hard = new(
        2,
        [0xFF141A38, 0xFF2F2B58, 0xFF7A4566],
        [0xFF6A4870, 0xFF4C3B69, 0xFF35305C, 0xFF23254A, 0xFF161937],
        0xFF0F1230,
        0xFF1C2046
    )
    {
        Card = 0xFF262A56,
        Button = new(0xFF3A3F75, 0xFF30346A),
        ButtonSide = 0xFF181B40,
        BarTrack = 0xFF14173A,
        Accent = 0xFFFF9A76,
        Tag = 0xFFFF9A76,
        TagText = 0xFF3A1408,
    };
    public static readonly Mode Emoji = new(
        3,
        [0xFFFFD693, 0xFFFFE6BC, 0xFFFFF5DF],
        [0xFFF6C79A, 0xFFEBA880, 0xFFD4876E, 0xFFAC6460, 0xFF7E474E],
        0xFF7A454D,
        0xFF633640
    );
    public static readonly Mode Color = new(
        4,
        [0xFFBFC4EE, 0xFFDFD2EE, 0xFFFBE3DE],
        [0xFFBFB3E0, 0xFF9B93CF, 0xFF7775B5, 0xFF555A94, 0xFF3C4374],
        0xFF3A4070,
        0xFF2D325B
    );
    public static readonly Mode Daily = new(
        5,
        [0xFF8FCBF0, 0xFFC2E4F5, 0xFFF6F4DF],
        [0xFFB4DBAF, 0xFF88C292, 0xFF5BA27F, 0xFF377B6A, 0xFF235A55],
        0xFF1F5A5B,
        0xFF174748
    );

    /// <summary>Colors of a season event until its art is loaded.</summary>
    public static readonly Mode DefaultSeason = new(
        6,
        [0xFF6E5A8C, 0xFFC97F86, 0xFFF8C48E],
        [0xFFC9776F, 0xFFA25566, 0xFF7A3F5C, 0xFF552D4C, 0xFF391F3B],
        0xFF3F2342,
        SKColors.Transparent
    )
    {
        Card = 0xFF4A2A4E,
        Button = new(0xFF6B4070, 0xFF5B345F),
        ButtonSide = 0xFF2F1833,
        BarTrack = 0xFF2C1630,
        Accent = Palette.Sun,
        Title = 0xFF3F2342,
        Help = Palette.Moonlight,
    };

    public static Mode Season { get; set; } = DefaultSeason;

    /// <summary>The modes in the order of <see cref="LevelModeUI"/>.</summary>
    public static IReadOnlyList<Mode> OfLevels => [Normal, Hard, Emoji, Color, Daily, Season];

    public static Mode Of(LevelModeUI kind) => OfLevels[(int)kind];

    /// <summary>Whether cards and icon buttons are dark with light text.</summary>
    public bool IsDark => Card != Palette.Paper;
    public SKColor Text => IsDark ? Palette.Moonlight : Palette.Ink;

    public SKColor Card { get; init; } = Palette.Paper;
    public Engine.Fill Button { get; init; } = new(0xFFFFFDF8, 0xFFFAF3E6);
    public SKColor ButtonSide { get; init; } = Palette.ClaySide;
    public SKColor BarTrack { get; init; } = 0xFFDCE3DC;

    /// <summary>Color of accents, such as the icon next to the number of found categories.</summary>
    public SKColor Accent { get; init; } = 0xFF1F6F78;
    public SKColor Tag { get; init; } = 0xFFF7F2FF;
    public SKColor TagText { get; init; } = 0xFF3C3470;

    /// <summary>
    /// Color that fills the window during a screen transition, when the nearest ridge (layer of hills) has risen to
    /// cover it. Very bright colors such as snow and sand are darkened.
    /// </summary>
    public SKColor Cover
    {
        get
        {
            Ridges[^1].ToHsv(out _, out _, out var brightness);
            return brightness > MaxBrightness ? Ridges[^1].Mix(Tray, 0.75f) : Ridges[^1];
        }
    }

    /// <summary>Factor for the height of the hills. Values below 1 make them flatter.</summary>
    public float Swell { get; init; } = 1;

    public bool HasGroves { get; init; } = true;

    /// <summary>How much the nearest hill of the background darkens toward the bottom of the screen, 0 to 1.</summary>
    public float SunsetShade { get; init; } = 0.25f;

    /// <summary>
    /// Colors of texts: <see cref="Title"/> for those on the sky, <see cref="Help"/> for those in front of the hills.
    /// </summary>
    public SKColor Title { get; init; } = Palette.Ink;
    public SKColor Help { get; init; } = Palette.Ink;
}
