namespace Lexora.Services;

/// <summary>
/// A full-screen panel with the debug options that are available on the current screen. Three quick clicks in the lower
/// left corner of the window open it.
/// </summary>
public sealed class DebugPanel : Component
{
    private const float Width = 1000;
    private const float RowHeight = 88;
    private const float Gap = 12;

    private static readonly SKColor Field = 0xFFE9E0CF;
    private static readonly TextStyle Heading = TextStyles.Tag with
    {
        Size = 34,
        Fill = Mode.Normal.Accent,
        Align = SKTextAlign.Left,
    };

    private readonly Func<IEnumerable<DebugOption>> options;
    private readonly SceneObject list = new("Options")
    {
        new Stack
        {
            IsVertical = true,
            Spacing = Gap,
            FitsContent = true,
            Align = 0,
        },
    };
    private readonly Label title = new("", TextStyles.Help with { Align = SKTextAlign.Left, MaxLines = 1 });
    private readonly SceneObject toast = ToastMessage.Build(Box.Sized(960, 130, Anchor.Bottom, 0, 60));
    private readonly SceneObject page;

    private DebugPanel(Func<IEnumerable<DebugOption>> options)
    {
        this.options = options;
        page = new("Page")
        {
            new Shape(Bodies.Flat(Palette.Cream, 0)) { BlocksPointer = true },
            new SystemBackHandler { Priority = int.MaxValue, OnSystemBack = Hide },
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                new SceneObject("Title")
                {
                    Box.At(40, 40, 240, 92),
                    new Label("Debug", TextStyles.Title with { Align = SKTextAlign.Left }),
                },
                new SceneObject("Screen") { Box.At(290, 50, 500, 92), title },
                Button.Build(Box.At(948, 40, 92, 92), "", Hide, SurfaceStyle.Porcelain, "close"),
                ScrollList.Build(Box.At(40, 172, Width, 1720), 0, list),
                toast,
            },
        };
        page.Active = false;
    }

    /// <summary>Name of the screen whose options are shown.</summary>
    public string Title
    {
        set => title.Text = value;
    }

    public static SceneObject Build(Func<IEnumerable<DebugOption>> options)
    {
        var panel = new DebugPanel(options);
        return new("Debug panel")
        {
            new Group
            {
                Order = Layers.Debug,
                IgnoresBlocker = true,
                IgnoresRestriction = true,
            },
            panel,
            new SceneObject("Hidden button")
            {
                Box.Sized(160, 56, Anchor.BottomLeft),
                new HiddenDebugButton(panel.Show),
            },
            panel.page,
        };
    }

    public void Show()
    {
        page.Active = true;
        Refresh();
    }

    public void Hide() => page.Active = false;

    /// <summary>Shows the result of an option and updates the displayed values.</summary>
    public void ShowMessage(string message)
    {
        if (page.Active)
        {
            Refresh();
            toast.Get<ToastMessage>()!.Show(message);
        }
    }

    private void Refresh()
    {
        foreach (var previous in list.Children.ToArray())
        {
            previous.Active = false;
            previous.Destroy();
        }

        foreach (var group in options().GroupBy(static option => option.Category))
        {
            list.Add(
                new SceneObject(group.Key)
                {
                    Box.Sized(Width, 60),
                    new Label(group.Key.Replace("/", " / ").ToUpperInvariant(), Heading),
                }
            );
            foreach (var field in group.OfType<DebugField>().OrderBy(static field => field.Sort))
            {
                list.Add(
                    new SceneObject(field.Label)
                    {
                        Box.Sized(Width, RowHeight),
                        new Shape(Bodies.Flat(Field, 32)),
                        ListRow.Content(RowHeight, "", field.Label, field.Build()),
                    }
                );
            }

            var actions = group.OfType<DebugAction>().OrderBy(static action => action.Sort).ToList();
            if (actions.Count > 0)
            {
                // Set the final height now, so that the list doesn't jump after the first layout.
                var rows = (actions.Count + 1) / 2;
                var buttons = new SceneObject("Buttons")
                {
                    Box.Sized(Width, rows * (RowHeight + Gap) - Gap),
                    new Grid
                    {
                        Columns = 2,
                        Spacing = new(Gap),
                        Align = Vector2.Zero,
                    },
                };
                list.Add(buttons);
                actions.ForEach(action =>
                    buttons.Add(
                        Button.Build(
                            Box.Sized((Width - Gap) / 2, RowHeight),
                            action.Label,
                            () => Do(action),
                            SurfaceStyle.Porcelain,
                            isHalf: true
                        )
                    )
                );
            }
        }
    }

    private void Do(DebugAction action)
    {
        action.Act();
        if (action.HidesPanel)
        {
            Hide();
        }
    }
}
