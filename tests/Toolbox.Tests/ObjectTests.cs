using Vex.Core.Data;
using Vex.Core.ObjectConstraints;

namespace Lexora.Toolbox.Tests;

public sealed class ObjectTests : StageTest
{
    [Fact]
    public void A_copy_has_everything_and_shares_nothing()
    {
        var player = new CrossPromoUserData { LastRequestLevel = 7, AllGifsShownBundleId = ["a"] };
        var copy = player.Clone()!;
        Assert.True(player.Compare(copy));
        Assert.Equal(7, copy.LastRequestLevel);
        copy.AllGifsShownBundleId.Add("b");
        Assert.False(player.Compare(copy));
        Assert.Null(((CrossPromoUserData?)null).Clone());
        Assert.Throws<ArgumentException>(() => ((ObjectTests?)null).Clone());
    }

    [Fact]
    public void An_object_follows_its_source_until_it_is_destroyed()
    {
        var (source, other, constraint) = (new VexConstraintSource(), new VexConstraintSource(), new VexActiveConstraint());
        constraint.Source = source;
        var follower = new SceneObject("Follower") { constraint };
        Stage.Open(new("Scene") { source, other, follower });
        Run();
        source.Enabled = false;
        Assert.False(follower.Active);
        source.Enabled = true;
        Assert.True(follower.Active);

        constraint.SetSource(other);
        source.Enabled = false;
        Assert.True(follower.Active);
        other.Enabled = false;
        Assert.False(follower.Active);

        follower.DestroyNow();
        Assert.Null(other.OnActiveChanged);
    }

    [Fact]
    public void A_jump_ends_at_a_point_of_the_canvas_wherever_the_parent_stands()
    {
        var jumper = new SceneObject("Jumper") { Box.Square(50) };
        Stage.Open(new("Scene") { new SceneObject("Parent") { Box.Sized(400, 400, x: 100, y: 200), jumper } });
        Run();
        jumper.Box.DOVectorJump(new(300, 400), -Vector2.UnitY, 90, 0.2f);
        Run(0.3);
        Assert.Equal(new(300, 400), jumper.Box.CenteredWorldPosition());
    }

    [Fact]
    public void The_edges_of_a_box_move_alone()
    {
        var box = Box.Stretch(10, 20, 30, 40);
        box.SetLeft(50);
        box.SetTop(0);
        var wanted = Box.Stretch(50, 0, 30, 40);
        Assert.Equal((wanted.Size, wanted.Position), (box.Size, box.Position));
    }
}
