namespace Lexora.Engine;

/// <summary>
/// An object that is drawn later than its place in the scene suggests, because its <see cref="Group.Order"/> is higher.
/// Its children are drawn with it.
/// </summary>
/// <param name="Fade">Combined opacity of the groups that contain the object.</param>
internal readonly record struct DeferredBranch(SceneObject Root, float Fade);
