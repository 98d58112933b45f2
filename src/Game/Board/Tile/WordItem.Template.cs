using Lexora.Engine;
using OrreryGames.Utils;

namespace Lexora.Gameplay;

public sealed partial class WordItem
{
    /// <summary>A tile for levels of one kind. Whoever places it gives it its size.</summary>
    public static SceneObject Build(LevelType levelType) => new("Word")
    {
        Box.Sized(236, 200),
        new Group(),
        new KeptPicture(),
        new Animator(Animation),
        new WordItem { levelType = levelType },
    };

    private static readonly AnimationPlan Animation = new() { States = [new State("Idle")] };
}
