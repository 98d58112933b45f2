namespace Lexora.Kit;

/// <summary>Makes small buttons easier to hit without changing how they look.</summary>
public static class TouchArea
{
    /// <summary>Size in canvas units that a finger needs: 9 mm on a 14-inch screen.</summary>
    public const float MinSize = 122;

    /// <summary>
    /// Lets a small button react in an area of at least <see cref="MinSize"/>, and returns it. This area must not reach
    /// other buttons.
    /// </summary>
    public static SceneObject Enlarge(SceneObject button)
    {
        button.Box.TouchMargin = Vector2.Max(Vector2.Zero, (new Vector2(MinSize) - button.Box.Size) / 2);
        return button;
    }
}
