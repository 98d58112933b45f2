namespace Lexora.Configs;

/// <summary>Timing of the board's animations.</summary>
public sealed class AnimationConfig : AbstractConfig
{
    public AnimationData animationData = new();
    public ColorLevelsAnimationData colorLevelsAnimationData = new();
}
