using Lexora.Engine;
using Lexora.Kit;

namespace Lexora.Gameplay;

/// <summary>The landscape behind everything: that of the lobby, or that of the level.</summary>
public sealed class BackgroundController : Component
{
    public static SceneObject Build() => new("Background") { new BackgroundController(), new Landscape(Mode.Normal, Horizon.Board) };
}
