namespace Lexora.Engine;

/// <summary>Restricts input to a list of objects, so that a tutorial can guide the player.</summary>
public sealed class VexInputModule
{
    private readonly List<SceneObject> acceptInputTargets = [];

    internal VexInputModule() { }

    public static VexInputModule Instance => Stage.Current!.InputModule;

    /// <summary>
    /// Allows input for these objects, in addition to those of earlier calls. All other objects ignore presses until
    /// the restriction is reset, except in groups with <see cref="Group.IgnoresRestriction"/>. An object without a
    /// click handler counts as part of the clickable object that contains it.
    /// </summary>
    public void RestrictInput(params SceneObject[] targets) =>
        acceptInputTargets.AddRange(targets.Except(acceptInputTargets));

    /// <summary>Lets all objects accept input again.</summary>
    public void ResetRestriction() => acceptInputTargets.Clear();

    /// <summary>Whether an object accepts input.</summary>
    public bool Accepts(SceneObject touched) => Accepts(touched, touched);

    internal bool Accepts(SceneObject? touched, SceneObject? clicked) =>
        acceptInputTargets.Count == 0
        || acceptInputTargets.Exists(target => target == touched || target == clicked)
        || touched?.SelfAndAncestors.Any(static above => above.Group is { IgnoresRestriction: true }) == true;
}
