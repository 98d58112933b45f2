namespace Vex.Extensions;

/// <summary>Lets a button open another scene, for trying things out.</summary>
public sealed class GoToScene(IReadOnlyDictionary<string, Func<Scene>> scenes) : Component
{
    /// <summary>Leaves the button the time to finish its press.</summary>
    public void OpenScene(string sceneName)
    {
        var build = scenes[sceneName];
        Tween.Delay(0.3f, () => Stage.Current!.Open(build()), clock: Time.Real);
    }
}
