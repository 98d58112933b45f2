using System.Numerics;
using Lexora.Engine;

namespace Lexora.Categories;

/// <summary>The strip of the extra category.</summary>
public sealed class ExtraCategory : Component
{
    public static SceneObject Build() => new("Extra category") { Box.Sized(980, 200), new ExtraCategory() };

    public void Initialize(string categoryName, Vector2 position)
    {
    }

    public void Reveal()
    {
    }

    public void Complete()
    {
    }
}
