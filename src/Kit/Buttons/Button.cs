namespace Lexora.Kit;

/// <summary>A button with a raised face that sinks while it is pressed.</summary>
public sealed class Button : OrreryButton
{
    private const float PressTime = 0.06f;
    private const float ReleaseTime = 0.12f;

    private readonly Shape shape = new();
    private readonly Picture icon = new();
    private readonly Label label = new();
    private readonly Caption caption = new();
    private readonly SceneObject face = new("Face");
    private float sunk;

    /// <summary>The label: a text key, or the text itself.</summary>
    public string Text
    {
        get => caption.Words;
        set
        {
            caption.Words = value;
            caption.Object.Active = value.Length > 0;
            icon.Box.Size = new(value.Length > 0 ? 1.1f * label.Style.Size : 0.55f * Box.Size.Y);
            face.Get<Line>()!.Arrange();
        }
    }

    /// <summary>Name of the picture in front of the text.</summary>
    public string Icon
    {
        set => icon.Name = value;
    }

    public SurfaceStyle Style
    {
        get;
        set
        {
            field = value;
            Show(sunk);
        }
    } = SurfaceStyle.Sun;

    /// <summary>Largest corner radius. Small buttons have smaller corners.</summary>
    public float MaxCornerRadius
    {
        get;
        set
        {
            field = value;
            Show(sunk);
        }
    } = 56;

    /// <summary>
    /// Whether a ring marks the button as the next one to press, or as waiting for a second press to confirm.
    /// </summary>
    public bool IsHighlighted
    {
        get;
        set
        {
            field = value;
            Show(sunk);
        }
    }

    /// <summary>Builds a button with a text, an icon or both.</summary>
    /// <param name="isHalf">Whether the button shares its line with another one. Its text is smaller then.</param>
    public static SceneObject Build(
        Box box,
        string text,
        Action? clicked,
        SurfaceStyle? style = null,
        string icon = "",
        bool isHalf = false
    )
    {
        var button = new Button { Style = style ?? SurfaceStyle.Sun, OnClicked = clicked };
        var height = box.Size.Y;
        button.icon.Name = icon;
        button.label.Style = TextStyles.Button(button.Style, height, isHalf);
        var words = new SceneObject("Text") { Box.Square(0), button.label, button.caption };
        button.face.Add(
            new Line
            {
                Text = words,
                Spacing = MathF.Round(0.14f * height),
                Padding = new(0.25f * height, 0, 0.25f * height, 0),
            }
        );
        button.face.Add(new SceneObject("Icon") { Box.Square(0), button.icon });
        button.face.Add(words);
        button.icon.Object.Active = icon.Length > 0;
        var root = button.Build(text.Length > 0 ? text : icon, box);
        button.Text = text;
        return root;
    }

    /// <summary>Builds a button with a price: money, coins or an ad to watch.</summary>
    /// <inheritdoc cref="Build(Box, string, Action?, SurfaceStyle?, string, bool)"/>
    public static SceneObject Price(
        Box box,
        string text,
        Action clicked,
        SurfaceStyle? style = null,
        string icon = "",
        bool isHalf = false
    )
    {
        var price = Build(box, text, clicked, style, icon, isHalf);
        price.Get<Button>()!.HasPrice = true;
        return price;
    }

    /// <summary>Builds a button with any content on its face.</summary>
    public static SceneObject Build(Box box, SurfaceStyle style, Action? clicked, params SceneObject[] content)
    {
        var button = new Button { Style = style, OnClicked = clicked };
        foreach (var part in content)
        {
            button.face.Add(part);
        }

        return button.Build("Button", box);
    }

    protected override void OnCreated() => Show(sunk);

    protected override void ShowEnabled(bool enabled) => Show(sunk);

    protected override void Pressed(bool pressed)
    {
        base.Pressed(pressed);
        Tween.Kill(shape);
        var from = sunk;
        var to = pressed ? 1 : 0;
        var (time, ease) = pressed ? (PressTime, Ease.Out) : (ReleaseTime, Ease.OutBack);
        Tween.Run(shape, time, t => Show(from + (to - from) * t), ease, clock: Time.Unscaled);
    }

    private SceneObject Build(string name, Box box) => new(name) { box, new BitmapCache(), shape, this, face };

    private void Show(float pressed)
    {
        sunk = pressed;
        if (!IsAttached)
        {
            return;
        }

        var style =
            !LooksEnabled ? SurfaceStyle.Disabled
            : IsHighlighted ? SurfaceStyle.Target
            : Style;
        icon.Tint = style.Text;
        label.Style = label.Style with { Fill = style.Text };
        var body = Bodies.Button(style, Box.Height, MaxCornerRadius);
        shape.Body = (IsHighlighted ? body.Highlighted(Palette.Sun) : body).Pressed(pressed);
        face.Box.Size = new(0, -body.Depth);
        face.Box.Position = new(0, body.Depth / 2 - shape.Body.PressOffset);
    }
}
