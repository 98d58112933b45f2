namespace Lexora.Engine;

/// <summary>Limits what can be pressed to a list of objects, so that a lesson can lead the player's hand.</summary>
public sealed class VexInputModule
{
    private readonly List<SceneObject> acceptInputTargets = [];

    internal VexInputModule() { }

    public static VexInputModule Instance => Stage.Current!.InputModule;

    /// <summary>From now on only these and what was named before take a press. What has no click of its own counts to what has.</summary>
    public void RestrictInput(params SceneObject[] targets) =>
        acceptInputTargets.AddRange(targets.Except(acceptInputTargets));

    /// <summary>Everything can be pressed again.</summary>
    public void ResetRestriction() => acceptInputTargets.Clear();

    internal bool Accepts(SceneObject? touched, SceneObject? clicked) =>
        acceptInputTargets.Count == 0
        || acceptInputTargets.Exists(target => target == touched || target == clicked)
        || touched?.SelfAndAncestors.Any(static above => above.Group is { IgnoresRestriction: true }) == true;
}
