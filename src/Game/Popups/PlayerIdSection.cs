namespace Lexora.Popups;

/// <summary>The number by which support knows the player, to be copied, and the version of the game.</summary>
public sealed class PlayerIdSection : Component
{
    private readonly SceneObject title = Word();
    private readonly SceneObject copyLabel = Word();
    private readonly SceneObject idText = Line();
    private readonly SceneObject versionText = Line();
    private readonly Picture sign = new("copy", Palette.InkSoft);

    private PlayerIdSection() { }

    public static SceneObject Build()
    {
        var section = new PlayerIdSection();
        return new("Player")
        {
            Box.Sized(780, 150),
            new Stack { Vertical = true, Spacing = 6 },
            section,
            new OrreryButton { OnClicked = section.Copy },
            new SceneObject("Id")
            {
                Box.Sized(780, 44),
                new Line { Spacing = 16 },
                section.title,
                section.copyLabel,
                new SceneObject("Sign") { Box.Square(42), section.sign },
            },
            section.idText,
            section.versionText,
        };
    }

    /// <summary>Shows the player's number as it is now; without one, there is nothing to tell support.</summary>
    public void Refresh()
    {
        var id = PlayerSave.Instance.UserId;
        Object.Active = id.Length > 0;
        (title.Get<Caption>()!.Words, idText.Get<Caption>()!.Words) = (LocallyKeys.PLAYER_ID, id);
        copyLabel.Get<Caption>()!.Words = LocallyKeys.TAP_TO_COPY;
        versionText.Get<Caption>()!.Words = $"{Locally.GetLocal(LocallyKeys.VERSION)} {GameVersion.Current}";
        (sign.Name, sign.Tint) = ("copy", Palette.InkSoft);
    }

    private static SceneObject Line() => Caption.Build(Box.Sized(780, 44), "", TextStyles.Small with { Lines = 1 });

    private static SceneObject Word()
    {
        var word = Caption.Build(Box.Sized(0, 44), "", TextStyles.Small with { Lines = 1 });
        word.Add(new VexTextCustomPreferredWidth());
        return word;
    }

    private void Copy()
    {
        Desktop.CopyText(PlayerSave.Instance.UserId);
        copyLabel.Get<Caption>()!.Words = LocallyKeys.COPIED;
        (sign.Name, sign.Tint) = ("tick", Palette.Leaf);
    }
}
