/*
 * Builds a clickable section whose captions start empty, so Refresh has to run before it shows
 * anything useful. A click runs Copy, which puts the ID on the clipboard and switches label and
 * icon to a confirmation. That confirmation stays until the next Refresh restores the prompt.
 */
namespace Lexora.Popups;

/// <summary>The player's ID for support requests, with a button that copies it, and the version of the game.</summary>
public sealed class PlayerIdSection : Component
{
    private readonly SceneObject title = Word();
    private readonly SceneObject idText = Word();
    private readonly SceneObject copyLabel = Word();
    private readonly SceneObject versionText = Word();
    private readonly Picture copyIcon = new("copy", Palette.InkSoft);

    /// <summary>
    /// Private, so that instances come from Build, which also places the captions and the icon in
    /// the tree.
    /// </summary>
    private PlayerIdSection() { }

    public static SceneObject Build()
    {
        var section = new PlayerIdSection();
        return new("Player")
        {
            Box.Sized(780, 112),
            new Stack { IsVertical = true, Spacing = 8 },
            section,
            new OrreryButton { OnClicked = section.Copy },
            new SceneObject("Id")
            {
                Box.Sized(780, 44),
                new Line { Spacing = 16 },
                section.title,
                section.idText,
            },
            new SceneObject("Details")
            {
                Box.Sized(780, 60),
                new Line { Spacing = 24 },
                new SceneObject("Copy")
                {
                    Box.Sized(0, 60),
                    new Shape(Bodies.Flat(Palette.Panel)),
                    new Line
                    {
                        FitsContent = true,
                        Spacing = 12,
                        Padding = new(24, 0, 24, 0),
                    },
                    new SceneObject("Icon") { Box.Square(40), section.copyIcon },
                    section.copyLabel,
                },
                section.versionText,
            },
        };
    }

    /// <summary>Updates the displayed player ID. The section is hidden while the player has none.</summary>
    public void Refresh()
    {
        var id = PlayerSave.Instance.UserId;
        // No ID means an empty string: length 0 hides the section, while null would throw here.
        Object.Active = id.Length > 0;
        title.Get<Caption>()!.Words = LocallyKeys.PLAYER_ID;
        idText.Get<Caption>()!.Words = id;
        // Translated here because the text is embedded in parentheses; the title can pass its key
        // alone.
        copyLabel.Get<Caption>()!.Words = $"({Locally.GetLocal(LocallyKeys.TAP_TO_COPY)})";
        versionText.Get<Caption>()!.Words = $"{Locally.GetLocal(LocallyKeys.VERSION)}: {GameVersion.Current}";
        // Undoes the tick and the green tint that Copy leaves behind.
        copyIcon.Name = "copy";
        copyIcon.Tint = Palette.InkSoft;
    }

    private static SceneObject Word()
    {
        var word = Caption.Build(Box.Sized(0, 44), "", TextStyles.Small with { MaxLines = 1 });
        word.Add(new VexTextCustomPreferredWidth());
        return word;
    }

    private void Copy()
    {
        // Reads the ID from the save again, so the copy doesn't depend on the displayed text.
        Desktop.CopyText(PlayerSave.Instance.UserId);
        copyLabel.Get<Caption>()!.Words = LocallyKeys.COPIED;
        copyIcon.Name = "tick";
        copyIcon.Tint = Palette.Leaf;
    }
}
