/*
 * Checks that a scene object keeps a single child active and that a cached component lookup
 * notices when its component has been destroyed.
 */
namespace Lexora.Framework.Tests;

public class SceneObjectTests : StageTest
{
    [Fact]
    public void EnableChild_deactivates_all_other_children()
    {
        var group = new SceneObject { new SceneObject(), new SceneObject(), new SceneObject() };
        group.EnableChild(2);
        // Only index 1 may stay active now. With three children, 3 is the first index out of
        // range.
        group.EnableChild(1);

        Assert.Equal([false, true, false], group.Children.Select(child => child.Active));
        Assert.Throws<ArgumentOutOfRangeException>(() => group.EnableChild(3));
    }

    [Fact]
    public void Component_cache_does_not_return_a_destroyed_component()
    {
        Label? label = null;
        var first = new Label();
        var view = new SceneObject { first };
        Assert.Same(first, view.ComponentNullCheckGetter(ref label));

        first.Destroy();
        // The same variable still refers to the destroyed label here.
        Assert.Null(view.ComponentNullCheckGetter(ref label));

        var second = view.Add(new Label());
        Assert.Same(second, view.ComponentNullCheckGetter(ref label));
    }
}
