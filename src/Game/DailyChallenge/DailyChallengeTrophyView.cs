namespace Lexora.DailyChallenge;

/// <summary>The vase of a month: bare clay behind a lock, or dipped in its glaze.</summary>
public sealed class DailyChallengeTrophyView : Component
{
    /// <summary>Each month's vase has the glaze at its number.</summary>
    private static readonly string[] collectibleTrophies = ["vase honey", "vase lagoon", "vase rose", "vase iris"];

    private readonly Picture vase = new("vase");
    private readonly SceneObject lockedTrophySectionGO;

    private DailyChallengeTrophyView(float size) => lockedTrophySectionGO = new("Lock")
    {
        Box.Square(0.3f * size, x: 0.24f * size, y: -0.35f * size),
        new Shape(Bodies.Flat(Palette.Paper)),
        new SceneObject("Sign") { Box.Square(0.19f * size), new Picture("lock", Palette.Ink) },
    };

    public static string PictureOf(int month) => collectibleTrophies[month % collectibleTrophies.Length];

    public static SceneObject Build(Box box)
    {
        var view = new DailyChallengeTrophyView(box.Size.Y);
        return new("Vase") { box, view, view.vase, view.lockedTrophySectionGO };
    }

    public void Initialize(int month, bool isCompleted)
    {
        vase.Name = isCompleted ? PictureOf(month) : "vase";
        lockedTrophySectionGO.Active = !isCompleted;
    }
}
