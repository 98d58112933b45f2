using static Vex.UI.VexContentSizeFitter;

namespace Lexora.Toolbox.Tests;

public sealed class SizeFitterTests : StageTest
{
    [Fact]
    public void Content_size_fitter_resizes_a_panel_to_its_stacked_children()
    {
        var panel = new SceneObject("Panel")
        {
            Box.Square(10),
            new Stack { Spacing = 10, Padding = new(5, 0, 5, 0) },
            new VexContentSizeFitter { horizontalFit = FitMode.PreferredSize, verticalFit = FitMode.PreferredSize },
            new SceneObject("Wide") { Box.Sized(100, 40) },
            new SceneObject("High") { Box.Sized(50, 60) },
            new SceneObject("Last") { Box.Sized(50, 30) },
            new SceneObject("Hidden") { Box.Sized(500, 500) },
        };
        panel.Children[3].Active = false;
        Stage.Root.Add(panel);
        Run();
        Assert.Equal(new(230, 60), panel.Box.ActualSize);

        panel.Children[0].Box.Size = new(300, 70);
        Run();
        Assert.Equal(new(430, 70), panel.Box.ActualSize);
    }

    [Fact]
    public void Content_size_fitter_resizes_a_panel_to_the_total_size_of_the_given_boxes()
    {
        var first = Box.Sized(100, 10);
        var second = Box.Sized(200, 10);
        var fitter = new VexContentSizeFitter
        {
            horizontalFit = FitMode.PreferredSize,
            useCustomSource = true,
            customSources = [new(first), new(second)],
        };
        Stage.Root.Add(new SceneObject("Panel") { Box.Sized(1, 77), fitter });
        Stage.Root.Add(new SceneObject("First") { first });
        Stage.Root.Add(new SceneObject("Second") { second });
        Run();
        Assert.Equal(new(300, 77), fitter.Box.ActualSize);

        fitter.customSources[0].enabled = false;
        second.Size = new(250, 10);
        Run();
        Assert.Equal(new(250, 77), fitter.Box.ActualSize);
    }
}
