using System.Runtime.CompilerServices;

namespace OrreryGames.Utils;

/// <summary>Graphics that stay whole where masks would cut them.</summary>
public static class MaskExtensions
{
    /// <summary>What masks did to the graphics that no longer heed them.</summary>
    private static readonly ConditionalWeakTable<Graphic, Stencil> OriginalStencils = [];

    /// <summary>The graphics of an object and of all that is seen below it are no longer cut.</summary>
    public static void SetAllUnmaskable(this SceneObject sceneObject)
    {
        foreach (var graphic in sceneObject.FindAll<Graphic>())
        {
            if (graphic.Stencil is { } stencil && (stencil.Within ?? stencil.Outside) != null)
            {
                OriginalStencils.AddOrUpdate(graphic, stencil);
                graphic.Stencil = stencil with { Within = null, Outside = null };
            }
        }
    }

    /// <summary>They are cut again, hidden ones included.</summary>
    public static void SetAllMaskable(this SceneObject sceneObject)
    {
        foreach (var graphic in sceneObject.FindAll<Graphic>(includeInactive: true))
        {
            if (OriginalStencils.Remove(graphic, out var stencil))
            {
                graphic.Stencil = stencil;
            }
        }
    }
}
