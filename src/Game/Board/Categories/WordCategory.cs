using System.Numerics;
using Lexora.Configs;
using Lexora.Engine;
using Lexora.Gameplay;
using OrreryGames.Utils;

namespace Lexora.Categories;

/// <summary>The strip of a finished row: it names the category and carries its words.</summary>
public sealed partial class WordCategory : Component
{
    public Box rectTransform => Box;

    /// <summary>Whether the strip has come to rest on its row.</summary>
    public bool IsCompleted { get; private set; }

    /// <summary>Called when the strip has landed.</summary>
    public Action? OnCategoryRevealed { get; set; }

    /// <summary>A strip for levels of one kind.</summary>
    public static SceneObject Build(LevelType levelType) => new("Category") { Box.Sized(0, 0), new WordCategory() };

    public void Initialize(Vector2 position, Vector2 size)
    {
        (Box.Position, Box.Size) = (position, size);
        IsCompleted = false;
    }

    public void SkipAnimations(bool skip)
    {
    }

    public void UpdateView(string categoryName, CategoryColorInfo categoryColor)
    {
    }

    /// <param name="startWordCompleteAnimation">Called when the tiles are to fold into the strip.</param>
    public void PlayRevealAnimation(WordRevealDirection revealDirection, IReadOnlyList<WordItem> words, Action? startWordCompleteAnimation)
    {
    }
}
