namespace Lexora.Engine;

/// <summary>Places the children of its object, or fits its box to them or to its text. It does so before the next picture, or at once when asked.</summary>
public abstract class LayoutGroup : Component
{
    /// <summary>Does so now.</summary>
    public abstract void Arrange();

    protected override void OnEnabled() => Object.Stage?.ArrangeLater(this);

    protected IEnumerable<SceneObject> ArrangedChildren() =>
        Object.Children.Where(static child => child.Active && child.Get<IgnoreLayout>() == null);
}

/// <summary>Keeps an object out of the layout group around it.</summary>
public sealed class IgnoreLayout : Component;
