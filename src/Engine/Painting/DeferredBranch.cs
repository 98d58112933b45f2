namespace Lexora.Engine;

/// <summary>
/// A branch whose group has a higher order, so that it is drawn later than its place in the scene suggests.
/// </summary>
/// <param name="Fade">Combined opacity of the groups around it.</param>
internal readonly record struct DeferredBranch(SceneObject Root, float Fade);
