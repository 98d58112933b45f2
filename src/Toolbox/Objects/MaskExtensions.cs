using System.Runtime.CompilerServices;

namespace OrreryGames.Utils;

/// <summary>Excludes graphics from being clipped by stencil masks.</summary>
public static class MaskExtensions
{
    /// <summary>The stencils that graphics had before they were excluded from masks. Used to restore them.</summary>
    private static readonly ConditionalWeakTable<Graphic, Stencil> OriginalStencils = [];

    /// <summary>Excludes the visible graphics of an object and its children from masks.</summary>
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

    /// <summary>Applies masks again to the graphics of an object and its children, including inactive ones.</summary>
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
