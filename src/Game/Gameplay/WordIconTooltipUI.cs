using Lexora.Engine;

namespace Lexora.UI;

/// <summary>The bubble that names the picture of a tile.</summary>
public sealed class WordIconTooltipUI : Component
{
    public void Hide()
    {
    }
}
