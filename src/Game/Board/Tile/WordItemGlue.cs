using Lexora.Engine;
using Lexora.Gameplay.Domain;

namespace Lexora.Gameplay;

/// <summary>The gold between a tile and those it is joined to.</summary>
public sealed class WordItemGlue : Component
{
    /// <summary>Joins or parts the tile. Answers whether it now has more joined sides than before.</summary>
    /// <param name="updatedLinks">The sides that changed.</param>
    public bool Link(bool isLinked, List<GluedDirection> directions, out List<GluedDirection> updatedLinks, bool instant) =>
        InitGluedDirections(directions, isLinked, out updatedLinks, instant);

    public bool InitGluedDirections(List<GluedDirection> directions, bool linked, out List<GluedDirection> updatedLinks, bool instant)
    {
        updatedLinks = [];
        return false;
    }

    public void SetDragAnimation(bool isDragging)
    {
    }
}
