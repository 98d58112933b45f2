namespace Vex.Extensions;

/// <summary>Lets a button open another scene. For debugging.</summary>
public sealed class GoToScene(IReadOnlyDictionary<string, Func<Scene>> scenes) : Component
{
    /// <summary>Opens a scene after 0.3 s, so that the button can finish its animation.</summary>
    public void OpenScene(string sceneName)
    {
        var build = scenes[sceneName];
        Tween.Delay(0.3f, () => Stage.Current!.Open(build()), clock: Time.Real);
    }
}
