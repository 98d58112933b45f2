/*
 * Builds the play button and switches its look between a row with the level number and a row for a
 * bonus level. Build creates the view, puts both rows and the tags on one button and applies the
 * Normal look. Later calls to Apply choose the row and, through ShowArt, the icons and tags, while
 * SetLevelLabel sets the level number separately. The parts are created once and afterwards made
 * active or inactive, with artByState as the table of which parts belong to which state.
 */
namespace Lexora.UI;

/// <summary>
/// The appearance of the play button: the next level's number with the icon of its type, or a bonus level.
/// </summary>
public sealed class PlayButtonView : Component
{
    public const float Height = 196;

    private static readonly TextStyle Words = TextStyles.Button(SurfaceStyle.Sun, Height);

    private readonly LocallyAlphaNumericText levelText = new();
    private readonly SceneObject levelNumberRow;
    private readonly SceneObject bonusRow;
    private readonly SceneObject giftIcon = Icon("gift", 92);

    /// <summary>Tag of a bonus level that names the level after it.</summary>
    private readonly SceneObject levelAfterBonus = Tag("", Mode.Normal);
    private readonly List<StateArt> artByState;

    public PlayButtonView()
    {
        var ring = new SegmentRing
        {
            Width = 11,
            Colors = [.. ShadePalette.MarkerColors.Select(static color => new ColorShades(color).Dark)],
        };
        var play = Icon("play", 76);
        var colors = new SceneObject("Colors") { Box.Square(80), ring };
        var emoji = Icon("🦊", 92);
        // The first part of each entry is an icon that sits in a row, and the parts after it are
        // tags; Build relies on this order. An icon may be shared, as play is by Normal and Hard.
        artByState =
        [
            new(PlayButtonState.Normal, play),
            new(PlayButtonState.Hard, play, Tag(LocallyKeys.HARD, Mode.Hard)),
            new(PlayButtonState.Emoji, emoji),
            new(PlayButtonState.Color, colors, Tag(LocallyKeys.COLOR_LEVELS, Mode.Color)),
            new(PlayButtonState.Bonus, giftIcon, levelAfterBonus),
        ];
        levelNumberRow = Row(
            new SceneObject("Text") { Box.Square(0), new Label("", Words), levelText },
            play,
            colors,
            emoji
        );
        bonusRow = Row(Caption.Build(Box.Square(0), LexoraKeys.BONUS, Words), giftIcon);
    }

    /// <param name="Art">The objects that are visible in this state.</param>
    private sealed record StateArt(PlayButtonState State, params SceneObject[] Art);

    public static SceneObject Build(Box box)
    {
        var view = new PlayButtonView();
        var button = Button.Build(box, SurfaceStyle.Sun, null, view.levelNumberRow, view.bonusRow);
        button.Get<Button>()!.MaxCornerRadius = 70;
        button.Add(view);
        // The icons already hang in their rows, so Skip(1) leaves the tags, which belong to the
        // button itself. Hard, Color and Bonus yield one tag each, Normal and Emoji none.
        foreach (var tag in view.artByState.SelectMany(static art => art.Art.Skip(1)))
        {
            button.Add(tag);
        }

        view.Apply(new(PlayButtonState.Normal, HasGift: false));
        return button;
    }

    public void Apply(PlayButtonContent content)
    {
        ShowArt(content.State);
        levelNumberRow.Active = content.State != PlayButtonState.Bonus;
        bonusRow.Active = content.State == PlayButtonState.Bonus;
        // Has to follow ShowArt, which turns the gift on for every bonus level; this turns it off
        // again when there is no reward.
        giftIcon.Active = content.HasGift;
    }

    public void ShowArt(PlayButtonState state)
    {
        // A state without an entry, such as SuperHard, takes the Normal art, so the Find below
        // cannot return null.
        if (!HasArt(state))
        {
            Log.Error($"[PlayButtonView] No art assigned for {state}. Falling back to {PlayButtonState.Normal}.");
            state = PlayButtonState.Normal;
        }

        var shown = artByState.Find(art => art.State == state)!.Art;
        foreach (var part in artByState.SelectMany(static art => art.Art))
        {
            // A shared icon is visited more than once, but the result is the same each time,
            // because the test is membership in the shown art and not the entry being visited.
            part.Active = shown.Contains(part);
        }
    }

    public bool HasArt(PlayButtonState state) => artByState.Exists(art => art.State == state);

    public void SetLevelLabel(string localizationKey, int level)
    {
        levelText.SetTextByKeyInt(localizationKey, level);
        // The tag gets its number here whatever state is showing, so it is already right when a
        // bonus level is shown next.
        levelAfterBonus.Get<Caption>()!.SetTextByKey(LexoraKeys.BONUS_BEFORE_LEVEL, ("{X}", $"{level}"));
    }

    private static SceneObject Row(SceneObject text, params SceneObject[] icons)
    {
        var row = new SceneObject("Row")
        {
            new Line
            {
                Text = text,
                Spacing = 28,
                Padding = new(44, 0, 44, 0),
            },
        };
        Array.ForEach(icons, row.Add);
        row.Add(text);
        return row;
    }

    private static SceneObject Icon(string name, float size) =>
        new("Icon") { Box.Square(size), new Picture(name, SurfaceStyle.Sun.Text) };

    private static SceneObject Tag(string text, Mode mode) =>
        Pill.Tag(Box.Sized(0, 50, Anchor.Top with { Pivot = new(0.5f) }), text, mode.Tag, mode.TagText);
}
