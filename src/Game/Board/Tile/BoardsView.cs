using Lexora.Engine;

namespace Lexora.Screwdriver;

/// <summary>The planks that cover a tile.</summary>
public sealed class BoardsView : Component
{
    /// <summary>Shows the listed planks. Answers whether there are more than before.</summary>
    /// <param name="updatedPlanks">How many more or fewer there are.</param>
    public bool SetPlanks(bool isBoarded, IReadOnlyList<int> plankIndices, bool init, bool instant, out int updatedPlanks)
    {
        updatedPlanks = 0;
        return false;
    }

    public void Unboard(int index)
    {
    }

    /// <summary>Where a screwdriver meets the plank.</summary>
    public SceneObject? GetPlankTarget(int index) => null;
}
