namespace Lexora.Configs;

/// <summary>The timing of everything that moves on the board.</summary>
public sealed class AnimationConfig : AbstractConfig
{
    public AnimationData animationData = new();
    public ColorLevelsAnimationData colorLevelsAnimationData = new();
}
