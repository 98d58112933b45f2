namespace Lexora.Engine;

/// <summary>A tree whose group has an order of its own, so that it is drawn later than its place in the scene tells.</summary>
/// <param name="Fade">How clear the groups around it leave it.</param>
internal readonly record struct DeferredBranch(SceneObject Root, float Fade);
